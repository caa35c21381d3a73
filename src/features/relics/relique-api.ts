import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import type { DrawKind } from './rows';

declare module '#startup/game-api' {
  interface GameApi {
    reliqueApi: ReliqueApi;
  }
}

/** Requests about relics. All give the reply, or nothing when the server refuses or does not answer. */
export class ReliqueApi {
  getRelique(type: DrawKind) {
    return gameApi.ask(GameRoute.connector_reliqueHandler_reliqueGet, { type });
  }

  /** A draw for points. */
  scoreGet() {
    return gameApi.ask(GameRoute.connector_reliqueHandler_scoreGet, {});
  }

  getReliqueAllGroup() {
    return gameApi.ask(GameRoute.connector_reliqueHandler_reliqueGetAllGroup, {});
  }

  unlock(ids: readonly number[]) {
    return gameApi.ask(GameRoute.connector_reliqueHandler_reliqueUnlock, { idList: JSON.stringify(ids) });
  }

  /** By one level. */
  strengthen(pos: number) {
    return gameApi.ask(GameRoute.connector_reliqueHandler_reliquePosLvUp, { pos, upLv: 1 });
  }

  raiseStar(id: number) {
    return gameApi.ask(GameRoute.connector_reliqueHandler_reliqueStarUp, { id });
  }

  putOnRelique(groupId: number, relics: readonly number[]) {
    const body = { groupId, idList: JSON.stringify(relics) };
    return gameApi.ask(GameRoute.connector_reliqueHandler_reliqueGroupSet, body);
  }

  setGroupName(groupId: number, sName: string) {
    return gameApi.ask(GameRoute.connector_reliqueHandler_reliqueSetGroupName, { groupId, sName });
  }

  ChangeReliqueGroupId(groupId: number) {
    return gameApi.ask(GameRoute.connector_reliqueHandler_reliqueChangeGroupId, { groupId });
  }
}
