/*
 * Sets up a run and tears it down again. Setting up creates the run's data, links the controllers
 * found on the same node to it and to each other, and then waits for the monsters before the run
 * may start. Every way out passes through close, which notes the run if its result has not been
 * shown yet.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playAgain } from '#ui/home/town/music';
import { FullScreenView } from '#ui/views/full-screen-view';
import { ViewObject } from '#ui/views/view-object';
import type { TDChapterRow } from '../rows';
import { TDSummonCtrl } from '../summon/td-summon-ctrl';
import { progress } from './progress';
import { noteRun, sendLateReport } from './report';
import { TDGameCtrl } from './td-game-ctrl';
import { run, TDGameData } from './td-game-data';
import { TDGameUICtrl } from './td-game-ui-ctrl';
import { TDNoticeText } from './td-notice-text';

/** Seconds before the run begins. */
const READY = 1;

/** The screen of a run. */
export class TDMain extends FullScreenView {
  tdGameCtrl!: TDGameCtrl;
  tdSummonCtrl!: TDSummonCtrl;
  tdGameUICtrl!: TDGameUICtrl;
  tdNotice!: TDNoticeText;
  countdown = ref(Label);
  _chapterConfig!: TDChapterRow;
  /** The entrance opens again after it. */
  leadsBack = false;

  get chapterConfig(): TDChapterRow {
    return this._chapterConfig;
  }

  /**
   * Has to run before the other methods here, since they use the controllers that it looks up.
   */
  init(chapter: TDChapterRow, extraSummonCount: number): void {
    this._chapterConfig = chapter;
    const data = new TDGameData(extraSummonCount);
    data.alreadPassWave = progress.wavesOf(chapter.id);
    // The data is in place before any controller is set up, so that they can already reach it.
    TDGameData.instance = data;
    this.tdGameCtrl = this.getComponent(TDGameCtrl)!;
    this.tdSummonCtrl = this.getComponent(TDSummonCtrl)!;
    this.tdGameUICtrl = this.getComponent(TDGameUICtrl)!;
    this.tdNotice = this.getComponent(TDNoticeText)!;
    data.tdGameCtrl = this.tdGameCtrl;
    data.tdNotice = this.tdNotice;
    this.tdGameCtrl.tdMain = this;
    this.tdSummonCtrl.init(chapter, this.tdGameCtrl);
    this.tdGameUICtrl.init(chapter.id, this);
    this.tdGameCtrl.setLevel(chapter);
    void this.#begin();
  }

  /** A boss who did not come could never be beaten: all monsters are there before the first one comes. */
  async #begin(): Promise<void> {
    const isWhole = await this.tdGameCtrl.loadMonsters();
    // The screen may have been closed while the monsters were loading.
    if (!this.valid) return;
    if (isWhole) this.scheduleOnce(() => this.tdGameCtrl.holds.release('start'), READY);
    else {
      this.viewManage.showTips('怪物没有加载成功，请稍后再来');
      this.closeAllTowerDefendView();
    }
  }

  /** The way back leads over the entrance. */
  closeAllTowerDefendView(): void {
    this.leadsBack = true;
    const { layer0, layer1 } = this.viewManage;
    // What lies above this screen is copied into a new array, because closing views may change the
    // children, and is closed from the top down.
    const shown = [...layer0.children.slice(this.node.siblingIndex + 1), ...layer1.children];
    for (const node of shown.reverse()) node.getComponent(ViewObject)?.close();
    this.close();
  }

  /** What has been won counts however the run ends. */
  override close(): void {
    // A second call while the node is already ending must not note the run twice.
    if (this.node.ending) return;
    // Without init there is no controller to ask and no chapter to note, so this counts as told.
    const isTold = this.tdGameUICtrl?._showTDGameResult ?? true;
    if (!isTold) noteRun(this._chapterConfig.id, run().passWaveNum);
    void sendLateReport();
    super.close();
    if (this.tdGameCtrl) playAgain(this.tdGameCtrl.currentSound);
  }

  override getViewName(): string {
    return 'TDMain';
  }
}
