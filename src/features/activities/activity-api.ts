import { GameRoute } from '#messages/game-route';
import { CCError } from '#startup/cc-log';
import { gameApi } from '#startup/game-api';
import type { RecordOf } from '#state/activities';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';

declare module '#startup/game-api' {
  interface GameApi {
    activityApi: ActivityApi;
  }
}

/** Requests of activities. Each gives nothing when the server refuses or doesn't answer. */
export class ActivityApi {
  // What all kinds share

  /** The player's record of an activity, which is kept in `actAlchemyData`. */
  async requestActivityData<Kind = unknown>(actId: number): Promise<RecordOf<Kind> | undefined> {
    const reply = await gameApi.ask(GameRoute.connector_gActivityHandler_onActivityInfo, { actId });
    const record = parse(reply?.responseContent);
    if (record) {
      playerData.actAlchemyData[actId] = record;
      overallEventTarget.emit('ActivityRecordChange', actId);
    }
    return record as RecordOf<Kind> | undefined;
  }

  /** An operation: the JSON text of its number `opt` and what it needs. One that has no result gives an empty record. */
  async requestActivityOption(
    actId: number,
    requestContent: string,
  ): Promise<Record<string, unknown> | undefined> {
    const body = { actId, requestContent };
    const reply = await gameApi.ask(GameRoute.connector_gActivityHandler_onActivityOption, body);
    return reply && parse(reply.responseContent || '{}');
  }

  requestActivityGetReward(actId: number, operType: number, operValue: number) {
    const body = { actId, operType, operValue };
    return gameApi.ask(GameRoute.connector_gActivityHandler_onGetReward, body);
  }

  // What single kinds have

  requestFundData() {
    return gameApi.ask(GameRoute.connector_shopHandler_fundGetInfo, {});
  }

  /** `id` can hold several, joined by commas. */
  requestFunctionPreviewGetAwrad(id: string) {
    return gameApi.ask(GameRoute.connector_playerHandler_systemForecastGet, { id });
  }

  ttLoginInfo(loginType: number) {
    return gameApi.ask(GameRoute.connector_playerHandler_ttLoginInfo, { loginType });
  }

  ttLoginReward(loginType: number, day: number) {
    return gameApi.ask(GameRoute.connector_playerHandler_ttLoginReward, { loginType, day });
  }

  teamChallengeRecruit(copyLevel: number, activityId: number) {
    return gameApi.ask(GameRoute.area_teamHandler_teamChallengeRecruit, { copyLevel, activityId });
  }

  activityMultiRankGet(activityId: number, startPos: number, endPos: number, rankId: number) {
    const body = { activityId, startPos, endPos, rankId };
    return gameApi.ask(GameRoute.area_areaHandler_activityMultiRankGet, body);
  }

  getPassList(activityId: number) {
    return gameApi.ask(GameRoute.area_areaActivityTeamHandler_getPassList, { activityId });
  }

  onRedisRankGet(activityId: number, startPos: number, endPos: number) {
    return gameApi.ask(GameRoute.area_areaHandler_redisRankGet, { activityId, startPos, endPos });
  }

  onRankGet(activityId: number, startPos: number, endPos: number) {
    return gameApi.ask(GameRoute.area_areaHandler_activityRankGet, { activityId, startPos, endPos });
  }

  lvRewardInfo() {
    return gameApi.ask(GameRoute.connector_playerHandler_lvRewardInfo, {});
  }

  lvRewardGet(id: number) {
    return gameApi.ask(GameRoute.connector_playerHandler_lvRewardGet, { id });
  }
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
