/*
 * Shows the suits of one page at a time, with a bar for complete suits and a red dot on each page
 * that has something to activate. On opening, the page is chosen first, then `changeView` builds a
 * block for each suit and updates the bar. After an activation only the bar and dots are renewed
 * here, since the blocks listen for themselves. `_toggleId` is the page shown and drives both the
 * rows and the layout.
 */
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { DressBookContent } from './dress-book-content';
import type { SuitRow } from './rows';

const FASHIONS = 1;

/** Suits of looks, in which the player activates what he has won. */
export class DressBookView extends HalfFullScreenView {
  bar = ref(ProgressBar);
  bar_txt = ref(Label);
  scroll = ref(ScrollView);
  content = ref(Node);
  toggle_list = refs(Toggle);
  content_three = ref(Prefab);
  content_four = ref(Prefab);
  content_cloth = ref(Prefab);
  /**
   * Below 0 until a page is chosen; after that it outlasts closing, so the same view object opens
   * again where it was.
   */
  _toggleId = -1;

  override onEnable(): void {
    overallEventTarget.on('DressBookAct', this.setPro, this);
    // Must come before `changeView`, which reads the page chosen here.
    this.setDefaultToggleInd(true);
    this.changeView();
  }

  override onDisable(): void {
    overallEventTarget.offOwner(this);
  }

  override hide(): void {
    super.hide();
    overallEventTarget.emit('RED_HOMEVIEW_OTHER', { id: Functions.DRESS_BOOK, red: false });
  }

  /** Shows which pages have something new; the first of them is the one to open. */
  setDefaultToggleInd(isSelecting: boolean): void {
    const news = playerData.dressBookData.getDefaultIndByToggleInd(this.toggle_list.length);
    // News of [0, 1] picks page 1. Without news `indexOf` gives -1, which becomes page 0 below
    // when selecting.
    if (this._toggleId < 0) this._toggleId = news.indexOf(1);
    for (const [i, toggle] of this.toggle_list.entries()) showRedPoint(toggle.node, news[i] === 1);
    // `setPro` stops here, so an activation renews the dots without moving the player to another
    // page.
    if (!isSelecting) return;
    this._toggleId = Math.max(0, this._toggleId);
    for (const [i, toggle] of this.toggle_list.entries()) toggle.checked = i === this._toggleId;
  }

  changeView(): void {
    this.setData();
    this.setPro();
  }

  setData(): void {
    this.content.destroyAllChildren();
    for (const suit of sysData.sysDress.getDressConfsByViewToggleId(this._toggleId)) {
      const block = instantiate(this.#blockFor(suit));
      this.content.addChild(block);
      // Asked for by the base class, so a block may carry any of its subclasses, each with its own
      // shelf width.
      block.getComponent(DressBookContent)!.setData(suit);
    }
  }

  #blockFor({ packageContent: { length } }: SuitRow): Prefab {
    if (this._toggleId === FASHIONS) return this.content_cloth;
    // Four pieces fill one shelf of four; 5 or 6 take two shelves of three; from 7 on the wider
    // shelves keep the block lower.
    return length === 4 || length > 6 ? this.content_four : this.content_three;
  }

  setPro = (): void => {
    const complete = playerData.dressBookData.areadyActTao();
    const { length } = sysData.sysDress.dressConf;
    // One complete suit of nine fills a ninth of the bar.
    this.bar.progress = complete / length;
    this.bar_txt.text = `${complete}/${length}`;
    this.setDefaultToggleInd(false);
  };

  onClickToggle(_event: unknown, toggle: string): void {
    // The number arrives as text, and `setData` compares it strictly with `FASHIONS`.
    this._toggleId = Number(toggle);
    this.changeView();
    this.scroll.scrollToTop();
  }
}
