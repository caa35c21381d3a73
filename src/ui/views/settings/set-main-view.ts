/*
 * Runs a window of pages over the captured background of HalfFullScreenView. At the start it finds
 * out which pages have children, offers tabs for those alone and shows the first of them, then
 * tries the page asked for beforehand. Pages, buttons and titles share one index, so their orders
 * must agree.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { HalfFullScreenView } from '../half-full-screen-view';
import { showChosen } from './switch-looks';

const Page = { role: 0, fashion: 1, system: 2 } as const;

/** The settings window with its pages. A page that nothing fills yet has no tab, and the only one needs none. */
export class SetMainView extends HalfFullScreenView {
  viewNode = refs(Node);
  /** Each with a look for the chosen tab, "yes", and one for the others, "no". */
  btnNode = refs(Node);
  tabs = ref(Node);
  title = ref(Label);
  readonly txt_title = ['角色设置', '时装设置', '系统设置'];
  index = 0;

  /** To be called before the view starts. */
  initOpenInd(index: number): void {
    // Read once, in start; a later call moves nothing. 0 means the first filled page, not
    // necessarily page 0.
    this.index = index;
  }

  override start(): void {
    // With only the system page filled this is false, false, true: the tabs disappear and page 2
    // is shown.
    const isFilled = this.viewNode.map(page => page.children.length > 0);
    this.tabs.active = isFilled.filter(Boolean).length > 1;
    for (const [index, button] of this.btnNode.entries()) button.active = !!isFilled[index];
    this.updateRedPoint();
    watchDots(this, () => this.updateRedPoint());
    this.showPagebyIndex(Math.max(0, isFilled.indexOf(true)));
    // Comes after the default page, so that a refusal in changeInd leaves that one on view.
    if (this.index !== 0) this.changeInd(this.index);
  }

  updateRedPoint(): void {
    const { role } = playerData;
    showRedPoint(this.btnNode[Page.role], role?.getProfileRed() ?? false);
    showRedPoint(this.btnNode[Page.fashion], role?.getfadSkinRed() ?? false);
  }

  onclickButton(_event: unknown, index: string): void {
    this.changeInd(Number(index));
  }

  changeInd(index: number): void {
    const { sysFuncOpen } = sysData;
    if (index === Page.fashion && !sysFuncOpen.IsOpenFunction(Functions.LOOKS)) {
      this.viewManage.showTips(sysFuncOpen.getFuncOpenCfg(Functions.LOOKS)?.openTips ?? '');
      return;
    }
    this.showPagebyIndex(index);
  }

  showPagebyIndex(index: number): void {
    for (const [i, page] of this.viewNode.entries()) page.active = i === index;
    for (const [i, button] of this.btnNode.entries()) showChosen(button, i === index);
    this.title.text = this.txt_title[index] ?? '';
  }

  override hide(): void {
    // The guard in super.hide ends only that method; without this one a second hide would send the
    // event again.
    if (this.node.ending) return;
    super.hide();
    overallEventTarget.emit('SetMainViewCloseEvent');
    const { bag } = playerData;
    if (bag) bag.curSelectUseId = 0;
  }
}
