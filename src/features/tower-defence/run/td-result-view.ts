/*
 * Shows the outcome of a run at once from local data, then reports it and corrects the display by
 * the answer. Figures and rewards are therefore on screen before the report is sent, and only a
 * refusal takes them back. Leaving goes through the run's screen, which closes the views above it
 * as well.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { changeNumToK } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { showRewards } from '../views/show-rewards';
import { earnedIn, prospectOf } from './earned';
import { noteRun, sendReport } from './report';
import { run, TDStatsType } from './td-game-data';
import type { TDMain } from './td-main';

/** How a run has ended, and what it has brought. */
export class TDResultView extends ViewObject {
  won = ref(Node);
  lost = ref(Node);
  chapter = ref(Label);
  wave = ref(Label);
  damage = ref(Label);
  kill = ref(Label);
  rewards = ref(Node);
  propItem = ref(Prefab);
  note = ref(Label);
  _view!: TDMain;

  /**
   * The run is noted before the report is sent. The waves noted are passWaveNum, while the label
   * shows waveNum.
   */
  async init(isWon: boolean, view: TDMain): Promise<void> {
    this._view = view;
    const { chapterConfig, tdGameCtrl } = view;
    const data = run();
    this.won.active = isWon;
    this.lost.active = !isWon;
    this.chapter.text = `第${chapterConfig.id}关`;
    this.wave.text = `${data.waveNum}/${tdGameCtrl.towerDefendWaveConfig.length}`;
    this.damage.text = changeNumToK(tdGameCtrl.damageTotal, 1);
    this.kill.text = changeNumToK(data.countOf(TDStatsType.TOTAL_KILL), 1);
    const earned = earnedIn(chapterConfig, data);
    showRewards(this.rewards, this.propItem, earned);
    this.note.text = earned.length > 0 ? '' : prospectOf(chapterConfig, data);
    noteRun(chapterConfig.id, data.passWaveNum);
    const { outcome } = await sendReport();
    // An earlier run may have been told with it.
    if (!this.valid || earned.length === 0) return;
    if (outcome === 'refused') this.#notCounted();
    else if (outcome === 'unknown') this.note.text = '网络恢复后自动发放奖励';
  }

  /**
   * Even a won run is shown as lost then, and the empty list clears the rewards already on
   * display.
   */
  #notCounted(): void {
    this.won.active = false;
    this.lost.active = true;
    showRewards(this.rewards, this.propItem, []);
    this.note.text = '服务器没有认可这次成绩，不计奖励';
  }

  onclickLeave(): void {
    this._view.closeAllTowerDefendView();
  }
}
