import { parse } from '#features/activities/activity-api';
import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    teamChallengeApi: TeamChallengeApi;
  }
}

export type CrossBasicInfo = ReplyOf<'cross.crossTeamChallengeHandler.getBasicInfo'>;

/** Requests of the challenge across servers. Each gives nothing when the server refuses or doesn't answer. */
export class TeamChallengeApi {
  getBasicInfo() {
    return gameApi.ask(GameRoute.cross_crossTeamChallengeHandler_getBasicInfo, {});
  }

  getPassList() {
    return gameApi.ask(GameRoute.cross_crossTeamChallengeHandler_getPassList, {});
  }

  /** An operation, as JSON text. */
  async onOptions(requestContent: string): Promise<Record<string, unknown> | undefined> {
    const reply = await gameApi.ask(GameRoute.cross_crossTeamChallengeHandler_onOptions, { requestContent });
    return reply && parse(reply.responseContent || '{}');
  }

  teamChallengeRecruit(copyLevel: number) {
    return gameApi.ask(GameRoute.cross_crossteamHandler_teamChallengeRecruit, { copyLevel });
  }

  RankGetList(rankType: number, startPos: number, endPos: number, rankGroup: number) {
    const body = { rankType, startPos, endPos, rankGroup };
    return gameApi.ask(GameRoute.cross_crossRankHandler_RankGetList, body);
  }
}
