import { GameRoute } from '#messages/game-route';
import { CCError, CCLog } from '#startup/cc-log';
import { askFor, gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { FetchesAtHome } from '#state/slots/at-home';

declare module '#startup/game-api' {
  interface GameApi {
    loginRequestApi: LoginRequestApi;
  }
}

export class LoginRequestApi {
  #fetches: FetchesAtHome | undefined;

  /**
   * What the buttons and red points of the home screen have to know, fetched in one go once that screen stands. It
   * reaches its end, whatever the server answers.
   */
  request(): Promise<void> {
    this.#fetches = new FetchesAtHome();
    return this.requestOpened();
  }

  /** The same for functions that have opened since then. */
  async requestOpened(): Promise<void> {
    const player = playerData;
    for (const fetch of this.#fetches?.ofOpened() ?? []) {
      // A restart has begun: the next home screen asks for itself.
      if (player !== playerData || player.isRestarting) return;
      try {
        await fetch();
      } catch (error) {
        CCError('loginRequestApi:', error);
      }
    }
  }

  // Payments on several days, for the features that reward them

  monthSignInfo() {
    return logged('monthSignInfo', gameApi.ask(GameRoute.connector_sevenSignHandler_monthSignInfo, {}));
  }

  /** Signs in for today. */
  monthSign = askFor(GameRoute.connector_sevenSignHandler_monthSign);

  getContinuousPay() {
    return logged('continuousPay', gameApi.ask(GameRoute.connector_playerHandler_getRechargeInfo, {}));
  }

  /** Claims the reward of a day. */
  continuousPay = askFor(GameRoute.connector_playerHandler_getRechargeReward, 'day');
}

async function logged<Reply>(name: string, answer: Promise<Reply>): Promise<Reply> {
  const reply = await answer;
  if (reply) CCLog(name, reply);
  return reply;
}
