/*
 * Gathers the requests for bosses behind one class. Most are plain calls built from a route and
 * the names of its parameters. Those whose reply carries changes of items pass through `stored`,
 * which hands the changes to the bag first and then returns the result untouched. Callers
 * therefore only show what came, and must not add it to the bag again.
 */
import { GameRoute } from '#messages/game-route';
import type { ItemChange } from '#messages/records/item-change';
import type { ReplyOf, RouteName } from '#messages/routes';
import { gameApi, type Result, replyOf, requestOnce, requestTo } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';

declare module '#startup/game-api' {
  interface GameApi {
    bossApi: BossApi;
  }
}

/** What a boss that has fallen brings the player. */
export type BossAward = ReplyOf<'connector.copyHandler.wildBossGetReward'>;

/**
 * Picks the lists of changes out of a reply. A list may be undefined and goes to the bag as it is.
 */
type ChangesOf<T> = (reply: T) => readonly (readonly ItemChange[] | undefined)[];

/** What a reply brings is the player's as soon as it comes; its window may wait. */
async function stored<R extends RouteName>(
  asked: Promise<Result<ReplyOf<R>>>,
  changesOf: ChangesOf<ReplyOf<R>>,
): Promise<Result<ReplyOf<R>>> {
  const result = await asked;
  // Without a reply the loop below has nothing to run over, and the caller still gets the result
  // to judge the failure.
  const reply = replyOf(result);
  // Not awaited, so the result does not wait for the bag to finish.
  for (const changes of reply ? changesOf(reply) : []) void playerData.bag.resultData(changes);
  return result;
}

/** Requests of the bosses. */
export class BossApi {
  requestWildBossList = requestTo(GameRoute.cross_wildBossHandler_getList, 'layer');
  crosswildBossHandlerenter = requestOnce(GameRoute.cross_wildBossHandler_enter, 'id', 'type');
  crosswildBossHandlerfightBoss = requestTo(GameRoute.cross_wildBossHandler_fightBoss);
  crosswildBossHandlerfightPlayer = requestTo(GameRoute.cross_wildBossHandler_fightPlayer, 'targetId');

  /**
   * Brings nothing but a cost: the items consumed are booked like any other change.
   */
  crosswildBossHandlerrevive() {
    return stored<'cross.wildBossHandler.revive'>(
      gameApi.request(GameRoute.cross_wildBossHandler_revive, {}),
      ({ consumeItems }) => [consumeItems],
    );
  }

  crosswildBossHandlerquit = requestTo(GameRoute.cross_wildBossHandler_quit);
  crosswildBossHandlerGetLog = requestTo(GameRoute.cross_wildBossHandler_getLog);

  /**
   * The cost and the three kinds of reward are booked one after another, in the order listed.
   */
  crosswildBossHandlerGetReward() {
    return stored<'connector.copyHandler.wildBossGetReward'>(
      gameApi.request(GameRoute.connector_copyHandler_wildBossGetReward, {}),
      ({ consumeItems, firstRewards, rankRewards, killRewards }) => [
        consumeItems,
        firstRewards,
        rankRewards,
        killRewards,
      ],
    );
  }

  /** `isCancel` 1 no longer follows the boss. */
  requestWildBossSubscribe = requestTo(GameRoute.area_areaCopyHandler_wildBossSubscribe, 'id', 'isCancel');

  /** A further ownership for a video. */
  async wildBossAdItem() {
    const result = await stored<'connector.copyHandler.wildBossAdItem'>(
      gameApi.request(GameRoute.connector_copyHandler_wildBossAdItem, {}),
      ({ rewards }) => [rewards],
    );
    const { cycle } = playerData;
    const { Day0_wildBossFirst } = CycleOperType;
    // Counted here on the player's side, and only after a reply, so a failed request uses up
    // nothing. `cycle` is read after the wait, so it is the current one.
    if (replyOf(result)) cycle.countUp(Day0_wildBossFirst);
    return result;
  }

  requestSoloBossFightEnd(id: number) {
    return stored<'connector.copyHandler.soloBossFightEnd'>(
      gameApi.request(GameRoute.connector_copyHandler_soloBossFightEnd, { id }),
      ({ rewards }) => [rewards],
    );
  }

  /**
   * Goes out by `requestOnce`, unlike the other requests that are stored here.
   */
  requestSweepSoloBoss() {
    return stored<'connector.copyHandler.soloBossSweep'>(
      gameApi.requestOnce(GameRoute.connector_copyHandler_soloBossSweep, {}),
      ({ rewards }) => [rewards],
    );
  }
}
