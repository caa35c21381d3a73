/*
 * Sends the requests about summons to the server and hands the typed replies back. The methods of
 * the class build a body, ask through `gameApi` and pass the pending answer to `noted`, which logs
 * what arrives. Nothing is stored here: whoever asks must write the new counters or wishes into
 * the player's data.
 */
import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { CCDebug } from '#startup/cc-log';
import { gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    summonApi: SummonApi;
  }
}

export type SummonInfo = ReplyOf<'connector.summonHandler.onChoukaInfo'>;
export type SummonDrawReply = ReplyOf<'connector.summonHandler.onChouka'>;
type Reward = ReplyOf<'connector.summonHandler.onChoukaGreatReward'>;

/** How a draw is paid. */
export const SummonDrawCode = { ticket: 1, money: 2, free: 3, ad: 4 } as const;
export type SummonDrawCode = (typeof SummonDrawCode)[keyof typeof SummonDrawCode];

/**
 * Waits for the answer and logs it only if there is one. A rejected promise is not caught here, so
 * it reaches the caller as a rejection.
 */
async function noted<T>(what: string, asked: Promise<T | undefined>): Promise<T | undefined> {
  const reply = await asked;
  if (reply) CCDebug(what, reply);
  return reply;
}

/** Requests of summons. Refused ones bring nothing. */
export class SummonApi {
  getSummonInfo(): Promise<SummonInfo | undefined> {
    return noted('获取召唤信息', gameApi.ask(GameRoute.connector_summonHandler_onChoukaInfo, {}));
  }

  /**
   * Reduces the reply to whether one came: even an empty object counts as success, and only a
   * missing reply gives false.
   */
  async setWish(type: number, idList: number[]): Promise<boolean> {
    const asked = gameApi.ask(GameRoute.connector_summonHandler_onSetWish, { type, idList });
    return !!(await noted('设置心愿', asked));
  }

  summon(
    type: number,
    times: number,
    autoBuy: number,
    code: SummonDrawCode,
  ): Promise<SummonDrawReply | undefined> {
    const body = { type, times, autoBuy, code };
    return noted('召唤抽卡', gameApi.ask(GameRoute.connector_summonHandler_onChouka, body));
  }

  scoreSummon(type: number, times: number): Promise<SummonDrawReply | undefined> {
    return noted(
      '积分召唤抽卡',
      gameApi.ask(GameRoute.connector_summonHandler_onScoreChouka, { type, times }),
    );
  }

  onChoukaGreatReward(type: number, num: number): Promise<Reward | undefined> {
    const asked = gameApi.askOnce(GameRoute.connector_summonHandler_onChoukaGreatReward, { type, num });
    return noted('领取累抽奖励', asked);
  }
}
