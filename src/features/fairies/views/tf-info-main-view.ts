/*
 * Hosts the chapter tab and the fairy book tab, and keeps their red dots up to date. Enabling the
 * view, leaving a fight and the day alarm all lead to refresh, which asks the server and then
 * redraws the current tab through setTab. TFUpdateRed takes a shorter way and redraws the dots
 * alone.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Toggle } from '#engine/ui/toggle';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { openHelpWindow } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { BUNDLE } from '../board/grid-place-helper';
import { TFBookView } from './tf-book-view';
import { TFChapterView } from './tf-chapter-view';

const Tab = { chapter: 0, book: 1 } as const;

/** The way into the game: its chapters, and the fairies. */
export class TFInfoMainView extends ViewObject {
  tabs = refs(Toggle);
  comChapter = ref(TFChapterView);
  comBook = ref(TFBookView);
  chapterRed = ref(Node);
  bookRed = ref(Node);
  index = 0;

  override onLoad(): void {
    overallEventTarget.on('TFExitFight', this.refresh, this);
    overallEventTarget.on('updateDayAlarmClock', this.refresh, this);
    overallEventTarget.on('TFUpdateRed', this.updateRed, this);
  }

  override onDestroy(): void {
    playerData.tfGameData.settingBattle = false;
  }

  override start(): void {
    playerData.tfGameData.setLoginFirstRed();
    // This view listens to the event itself, so the dots are redrawn here as well.
    overallEventTarget.emit('TFUpdateRed');
    this.setTab(this.index);
  }

  override onEnable(): void {
    void this.refresh();
  }

  /** What the server says now. Without an answer everything stays as it is. */
  override async refresh(): Promise<void> {
    const { tfGameData } = playerData;
    // The second request goes out only if the first has succeeded, and both must succeed before
    // anything is redrawn.
    const isKnown = (await tfGameData.requestBasicCopyInfo()) && (await tfGameData.requestFightList());
    if (isKnown && this.valid) this.setTab(this.index);
  }

  /**
   * Redraws the tab even if it is already the current one, which refresh relies on. For the
   * chapter tab this also returns to the highest open chapter.
   */
  setTab(tab: number): void {
    this.index = tab;
    this.tabs[tab]!.checked = true;
    if (tab === Tab.chapter) this.comChapter.updateUI();
    else this.comBook.setData();
    this.updateRed();
  }

  updateRed(): void {
    this.chapterRed.active = playerData.tfGameData.getChapterRed();
    this.bookRed.active = playerData.tfGameData.getBookRed();
  }

  toggleClick(_toggle: Toggle, tab: string): void {
    // A tap on the current tab is dropped; otherwise it would throw the player back from the
    // chapter being looked at.
    if (Number(tab) !== this.index) this.setTab(Number(tab));
  }

  onClickPreView(): void {
    viewManage.loadWithin(BUNDLE, DRD.viewObject.tfRewardPreview, (view: ViewObject) => view.show());
  }

  btnTipsClick(): void {
    openHelpWindow(HELP_VIEW_ID.tacticalFairies);
  }
}
