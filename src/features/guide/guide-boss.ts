import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { isSkipGuide } from '#ui/home/info/weak-guides';

/** Its key in the guide state. */
const BOSS = 7;

/** Seconds that the player has to find the way by himself. */
const PATIENCE = 10;

/** On the way to the first boss: a hand that points at it, once. */
export class GuideBoss extends Component {
  shouNode = ref(Node);

  override onEnable(): void {
    this.shouNode.active = false;
    this.unschedule(this.#point);
    if (playerData.guideData[BOSS]) return;
    this.scheduleOnce(this.#point, PATIENCE);
    void this.#remember();
  }

  #point = (): void => {
    this.shouNode.active = !isSkipGuide();
  };

  async #remember(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.connector_playerHandler_guideSetData, { type: BOSS, id: 1 });
    if (reply) playerData.guideData[BOSS] = 1;
  }
}
