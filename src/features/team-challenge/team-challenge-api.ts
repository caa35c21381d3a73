/*
 * Sends the requests of the challenge across servers and hands back their replies. The plain ones
 * are built by askFor from a route; onOptions is written out because its answer carries text that
 * must be parsed before a caller can use it.
 */
import { parse } from '#features/activities/activity-api';
import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { askFor, gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    teamChallengeApi: TeamChallengeApi;
  }
}

export type CrossBasicInfo = ReplyOf<'cross.crossTeamChallengeHandler.getBasicInfo'>;

/** Requests of the challenge across servers. Each gives nothing when the server refuses or doesn't answer. */
export class TeamChallengeApi {
  getBasicInfo = askFor(GameRoute.cross_crossTeamChallengeHandler_getBasicInfo);
  getPassList = askFor(GameRoute.cross_crossTeamChallengeHandler_getPassList);

  /** An operation, as JSON text. */
  async onOptions(requestContent: string): Promise<Record<string, unknown> | undefined> {
    const reply = await gameApi.askOnce(GameRoute.cross_crossTeamChallengeHandler_onOptions, {
      requestContent,
    });
    // A missing reply passes through as undefined, while an empty text is read as '{}', so callers
    // can tell a refusal from an answer without content.
    return reply && parse(reply.responseContent || '{}');
  }

  teamChallengeRecruit = askFor(GameRoute.cross_crossteamHandler_teamChallengeRecruit, 'copyLevel');
  RankGetList = askFor(
    GameRoute.cross_crossRankHandler_RankGetList,
    'rankType',
    'startPos',
    'endPos',
    'rankGroup',
  );
}
