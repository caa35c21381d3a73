/*
 * Points at the start button as long as the recorded step is not beyond `Enter`. A tap there
 * records `Start`, and from then on the check returns early.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { pointAt } from '#features/guide/guide-mask';
import { playerData } from '#state/player-data';
import { GuideTFGameId } from './steps';

/** Leads who is new to the fairies into the first run. */
export class GuideTFGameEnter extends Component {
  nodeStart = ref(Node);

  override start(): void {
    this.scheduleOnce(() => this.checkEnterGuide());
  }

  checkEnterGuide(): void {
    const { tfGameData } = playerData;
    // `Enter` itself still counts as not done, so a player who left before tapping is led here
    // again.
    if (tfGameData.guideStep > GuideTFGameId.Enter) return;
    pointAt(this.nodeStart, { tapped: () => tfGameData.reqRecordGuide(GuideTFGameId.Start) });
  }
}
