/*
 * Shows how far a lost run came and offers two ways on. Closing emits TFExitFight, which also
 * closes the screen of the run; trying again keeps that screen.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { changeNumToK } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { currentFight } from '../fight/current-fight';
import type { RunInfo } from '../state/run-info';

/** All fairies have fallen. */
export class TFResultFail extends ViewObject {
  txtWave = ref(Label);
  txtDamage = ref(Label);
  btnAgain = ref(Node);

  setData({ chapter, wave, maxWave, damage }: RunInfo): void {
    this.txtWave.text = `第${chapter}章 ${wave}/${maxWave}波`;
    this.txtDamage.text = changeNumToK(Math.round(damage), 1);
  }

  override start(): void {
    this.btnAgain.active = !playerData.tfGameData.isPaymentOpen;
  }

  /** The screen of the run goes with it. */
  override close(): void {
    super.close();
    overallEventTarget.emit('TFExitFight');
  }

  /** The same chapter from its first wave on. */
  onclickAgain(): void {
    // Goes past this class's own close on purpose: that one would emit TFExitFight and end the
    // screen in which the run is about to start again.
    super.close();
    currentFight()?.end.again();
  }
}
