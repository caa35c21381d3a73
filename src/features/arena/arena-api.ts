import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { gameApi, MsgCode, type Result, requestTo } from '#startup/game-api';
import { playerData } from '#state/player-data';

declare module '#startup/game-api' {
  interface GameApi {
    arenaApi: ArenaApi;
  }
}

export type ArenaPage = ReplyOf<'area.arenaHandler.arenaToplist'>;
export type CrossArenaInfo = ReplyOf<'cross.crossArenaHandler.getInfo'>;
export type CrossFight = Result<ReplyOf<'cross.crossArenaHandler.fight'>>;
export type CrossFightEnd = ReplyOf<'cross.crossArenaHandler.fightEnd'>;

/** What both arenas ask the servers. Whatever an answer gives or takes is stored at once. */
export class ArenaApi {
  /** Places count from 1. */
  getlist = requestTo(GameRoute.area_arenaHandler_arenaToplist, 'startPos', 'endPos');

  /** Null when there is no answer. */
  async getCrossArenaInfo(startPos: number, endPos: number): Promise<CrossArenaInfo | null> {
    const reply = await gameApi.ask(GameRoute.cross_crossArenaHandler_getInfo, { startPos, endPos });
    if (!reply) return null;
    void playerData.bag.resultData(reply.tickets);
    return reply;
  }

  /** 0 leaves the choice of the opponent to the server. Null when there is no fight. */
  async crossArenaFight(targetId: number): Promise<CrossFight | null> {
    const result = await gameApi.request(GameRoute.cross_crossArenaHandler_fight, { targetId });
    return result.code === MsgCode.OK ? result : null;
  }

  /** `isWin` is 1 for a victory; `robotId` only after a fight against a robot. */
  async crossAreanFightEnd(isWin: number, robotId?: number): Promise<CrossFightEnd | null> {
    const reply = await gameApi.ask(GameRoute.cross_crossArenaHandler_fightEnd, { isWin, robotId });
    if (!reply) return null;
    void playerData.bag.resultData(reply.consumeItems);
    void playerData.bag.resultData(reply.rewards);
    return reply;
  }

  async crossArenaStageInitEnd(
    isWin: number,
  ): Promise<ReplyOf<'cross.crossArenaHandler.stageInitEnd'> | null> {
    const reply = await gameApi.ask(GameRoute.cross_crossArenaHandler_stageInitEnd, { isWin });
    if (!reply) return null;
    void playerData.bag.resultData(reply.rewards);
    return reply;
  }

  async joinCrossArena(): Promise<boolean> {
    return (await gameApi.ask(GameRoute.cross_crossArenaHandler_join, {})) !== undefined;
  }

  async crossArenaTopList(startPos: number, endPos: number) {
    const result = await gameApi.request(GameRoute.cross_crossArenaHandler_getToplist, { startPos, endPos });
    return result.code === MsgCode.OK && result;
  }
}
