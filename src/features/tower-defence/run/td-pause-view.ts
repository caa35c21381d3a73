/*
 * Holds the run while its menu is open and shows what has been achieved so far. The figures are
 * read once in init, which also takes the 'menu' hold; close gives it back, so the two belong
 * together.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { changeNumToK } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { openInRun } from '../views/open';
import { showRewards } from '../views/show-rewards';
import { earnedIn, prospectOf } from './earned';
import { run, TDStatsType } from './td-game-data';
import type { TDMain } from './td-main';

export class TDPauseView extends ViewObject {
  damage = ref(Label);
  kill = ref(Label);
  rewardContent = ref(Node);
  propItem = ref(Prefab);
  nothing = ref(Label);
  _view!: TDMain;

  init(view: TDMain): void {
    this._view = view;
    const { damageTotal } = view.tdGameCtrl;
    this.damage.text = changeNumToK(damageTotal, 1);
    this.kill.text = changeNumToK(run().countOf(TDStatsType.TOTAL_KILL), 1);
    const rewards = earnedIn(view.chapterConfig, run());
    // Shown in place of rewards as long as nothing has been earned.
    this.nothing.text = rewards.length > 0 ? '' : prospectOf(view.chapterConfig, run());
    showRewards(this.rewardContent, this.propItem, rewards);
    view.tdGameCtrl.holds.hold('menu');
  }

  /** However it closes, the run goes on, unless it has been decided. */
  override close(): void {
    // There is no view yet if it is closed before init.
    this._view?.tdGameCtrl.holds.release('menu');
    super.close();
  }

  onclickContinue(): void {
    this.close();
  }

  onclickExit(): void {
    const { _view } = this;
    // Closing comes first, so the menu and its hold are gone before the result is shown as a lost
    // run.
    this.close();
    _view.tdGameUICtrl.showTDGameResult(false);
  }

  onclickDamageDetail(): void {
    // The menu stays open beneath the details, and the run stays held.
    openInRun('towerDefendInjuryStatsView', view => {
      view.show();
      view.init();
    });
  }
}
