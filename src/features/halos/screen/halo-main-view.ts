/*
 * Holds the four pages of the halo screen and switches between them by tab. `onLoad` opens the
 * page in `initShowIndex`, while `initView` and the tabs change it later, all through
 * `showPagebyIndex`. The red dots follow the bag and the general dot event. On start the halo
 * record is fetched again, and the event sent afterwards brings the dots up to date.
 */
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { OwnLooksPage } from '#features/advanced-looks/own-looks-page';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton, Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { setNodeGray, showRedPoint } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { haloLooks } from '../halo-looks';

/** Pages in the order of their tabs. */
const Page = { upgrade: 0, refine: 1, looks: 2, enhance: 3 } as const;
/**
 * In the order of `Page`, whose numbers index this list.
 */
const titles = ['阵法升级', '阵法炼化', '阵法化形', '阵法强化'];

/** Four ways to grow by halos. */
export class HaloMainView extends FullScreenView {
  btnNode = refs(Toggle);
  looks = ref(OwnLooksPage);
  title = ref(Label);
  #page: number = Page.upgrade;
  /**
   * Read in `onLoad`, so it has to be set before that; afterwards `initView` is the way to change
   * pages.
   */
  initShowIndex: number = Page.upgrade;

  override onLoad(): void {
    // The shared looks page learns here that it deals with halos.
    this.looks.kind = haloLooks;
    const on = overallEventTarget.onFor(this);
    on('UpdateFuncEntranceRed', () => this.updatePageRed());
    on('BagItemChange', () => this.updatePageRed());
    // The tab is only greyed and can still be tapped; `showPagebyIndex` is what refuses the page.
    setNodeGray(this.btnNode[Page.enhance]!.node, !sysData.sysFuncOpen.IsOpenFunction(Functions.ENHANCEMENT));
    this.showPagebyIndex(this.initShowIndex);
    this.updatePageRed();
  }

  /** What the server knows counts, should an answer have been lost. */
  override async start(): Promise<void> {
    const record = await gameApi.haloApi.requestHaloInfo();
    // Without an answer the record at hand stays in use.
    if (!record) return;
    playerData.initHaloData(record);
    overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.Halo);
  }

  initView(index: number): void {
    this.showPagebyIndex(index);
  }

  onclickButton(_event: unknown, index: string): void {
    this.showPagebyIndex(Number(index));
  }

  showPagebyIndex(index: number): void {
    // Only the enhancement page depends on a function being open.
    const isOpen = index !== Page.enhance || sysData.sysFuncOpen.IsOpenFunction(Functions.ENHANCEMENT, true);
    // A refused index leaves `#page` alone, so the tab and title below are those of the old page.
    if (isOpen) this.#page = index;
    // After a refused choice the tab of the page that shows is on again.
    this.btnNode[this.#page]!.checked = true;
    this.title.text = titles[this.#page]!;
  }

  updatePageRed(): void {
    const { haloData } = playerData;
    // The order must match `Page`, as each place in the list is used as the index of a tab.
    const dots = [
      haloData.getUpLvRedPoint(),
      haloData.getRefineRedPoint(),
      haloData.getAllAdvRedPoint(),
      haloData.getAllEnhanceRedPoint(),
    ];
    for (const [i, isRed] of dots.entries()) showRedPoint(this.btnNode[i]?.node, isRed);
  }
}
