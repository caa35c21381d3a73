import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    summonApi: SummonApi;
  }
}

export type SummonInfo = ReplyOf<'connector.summonHandler.onChoukaInfo'>;
export type SummonDrawReply = ReplyOf<'connector.summonHandler.onChouka'>;

/** How a draw is paid. */
export const SummonDrawCode = { ticket: 1, money: 2, free: 3, ad: 4 } as const;
export type SummonDrawCode = (typeof SummonDrawCode)[keyof typeof SummonDrawCode];

/** Requests of summons. Refused ones bring nothing. */
export class SummonApi {
  getSummonInfo(): Promise<SummonInfo | undefined> {
    return gameApi.ask(GameRoute.connector_summonHandler_onChoukaInfo, {});
  }

  async setWish(type: number, idList: number[]): Promise<boolean> {
    return !!(await gameApi.ask(GameRoute.connector_summonHandler_onSetWish, { type, idList }));
  }

  summon(
    type: number,
    times: number,
    autoBuy: number,
    code: SummonDrawCode,
  ): Promise<SummonDrawReply | undefined> {
    return gameApi.ask(GameRoute.connector_summonHandler_onChouka, { type, times, autoBuy, code });
  }

  scoreSummon(type: number, times: number): Promise<SummonDrawReply | undefined> {
    return gameApi.ask(GameRoute.connector_summonHandler_onScoreChouka, { type, times });
  }

  onChoukaGreatReward(type: number, num: number) {
    return gameApi.ask(GameRoute.connector_summonHandler_onChoukaGreatReward, { type, num });
  }
}
