import { GameRoute } from '#messages/game-route';
import { CCError } from '#startup/cc-log';
import { askFor, askOnce, gameApi } from '#startup/game-api';
import type { RecordOf } from '#state/activities';
import { once } from '#state/one-at-a-time';
import { playerData } from '#state/player-data';
import { keepRecord } from './records';

declare module '#startup/game-api' {
  interface GameApi {
    activityApi: ActivityApi;
  }
}

/** Requests of activities. Each gives nothing when the server refuses or doesn't answer. */
export class ActivityApi {
  // What all kinds share

  /** The records that are on their way after operations and claims, by activity. */
  readonly newRecords = new Map<number, Promise<unknown>>();

  /** The player's record of an activity, which is kept in `actAlchemyData`. */
  async requestActivityData<Kind = unknown>(actId: number): Promise<RecordOf<Kind> | undefined> {
    const reply = await gameApi.ask(GameRoute.connector_gActivityHandler_onActivityInfo, { actId });
    const record = parse(reply?.responseContent);
    if (!record) return undefined;
    keepRecord(actId, record);
    return playerData.actAlchemyData[actId] as RecordOf<Kind>;
  }

  /**
   * An operation: the JSON text of its number `opt` and what it needs. One that has no result gives an empty record. Some
   * bring the new record of the player as `data`; after all others it comes a moment later.
   */
  async requestActivityOption(
    actId: number,
    requestContent: string,
  ): Promise<Record<string, unknown> | undefined> {
    const body = { actId, requestContent };
    const reply = await gameApi.ask(GameRoute.connector_gActivityHandler_onActivityOption, body);
    const result = reply && parse(reply.responseContent || '{}');
    if (typeof result?.data === 'object' && result.data) keepRecord(actId, result.data);
    else if (result) this.newRecords.set(actId, this.requestActivityData(actId));
    return result;
  }

  /** The same for what costs or brings something: a second call before the answer does nothing. */
  requestOptionOnce(actId: number, requestContent: string): Promise<Record<string, unknown> | undefined> {
    return once(`option ${actId} ${requestContent}`, () => this.requestActivityOption(actId, requestContent));
  }

  /** Some activities leave one of the two out. The new record of the player comes a moment later. */
  async requestActivityGetReward(actId: number, operType?: number, operValue?: number) {
    const body = { actId, operType, operValue };
    const reply = await gameApi.ask(GameRoute.connector_gActivityHandler_onGetReward, body);
    if (reply) this.newRecords.set(actId, this.requestActivityData(actId));
    return reply;
  }

  // What single kinds have

  requestFundData = askFor(GameRoute.connector_shopHandler_fundGetInfo);
  /** `id` can hold several, joined by commas. */
  requestFunctionPreviewGetAwrad = askOnce(GameRoute.connector_playerHandler_systemForecastGet, 'id');
  ttLoginInfo = askFor(GameRoute.connector_playerHandler_ttLoginInfo, 'loginType');
  ttLoginReward = askOnce(GameRoute.connector_playerHandler_ttLoginReward, 'loginType', 'day');
  teamChallengeRecruit = askFor(GameRoute.area_teamHandler_teamChallengeRecruit, 'copyLevel', 'activityId');
  activityMultiRankGet = askFor(
    GameRoute.area_areaHandler_activityMultiRankGet,
    'activityId',
    'startPos',
    'endPos',
    'rankId',
  );
  getPassList = askFor(GameRoute.area_areaActivityTeamHandler_getPassList, 'activityId');
  onRedisRankGet = askFor(GameRoute.area_areaHandler_redisRankGet, 'activityId', 'startPos', 'endPos');
  onRankGet = askFor(GameRoute.area_areaHandler_activityRankGet, 'activityId', 'startPos', 'endPos');
  lvRewardInfo = askFor(GameRoute.connector_playerHandler_lvRewardInfo);
  lvRewardGet = askOnce(GameRoute.connector_playerHandler_lvRewardGet, 'id');
}

/** The record in a reply or push, if there is one. */
export function parse(text = ''): Record<string, unknown> | undefined {
  if (!text) return undefined;
  try {
    return JSON.parse(text);
  } catch (error) {
    CCError('activity:', error);
    return undefined;
  }
}
