import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { guideMask, pointAt } from '#features/guide/guide-mask';
import { playerData } from '#state/player-data';
import { GuideTFGameId } from './steps';

/** Explains the first choice of a term. Any of them will do. */
export class GuideTFGameTermSelect extends Component {
  nodeTerm = ref(Node);

  override start(): void {
    this.scheduleOnce(() => this.checkTermGuide());
  }

  checkTermGuide(): void {
    if (playerData.tfGameData.guideStep >= GuideTFGameId.TermSelect) return;
    pointAt(this.nodeTerm, { force: false, desId: 46 });
  }

  /** The player has chosen, here or at another term. */
  exeTermSelect(): void {
    const { tfGameData } = playerData;
    if (!tfGameData.checkIsGuide(GuideTFGameId.TermSelect, 'GuideTFGameTermSelect.exeTermSelect')) return;
    tfGameData.reqRecordGuide(GuideTFGameId.TermSelect);
    guideMask()?.close();
  }
}
