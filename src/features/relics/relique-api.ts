/*
 * Names the server routes for relics and shapes the bodies they get; it changes no player data
 * itself, which is left to the callers. Routes whose arguments go into the body as they are become
 * fields made by askFor or askOnce, with the body keys listed after the route. Methods stand where
 * a body needs more, such as a fixed value or a list turned into text.
 */
import { GameRoute } from '#messages/game-route';
import { askFor, askOnce, type Callback, gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    reliqueApi: ReliqueApi;
  }
}

/** Requests about relics. All give the reply, or nothing when the server refuses or does not answer. */
export class ReliqueApi {
  getRelique = askOnce(GameRoute.connector_reliqueHandler_reliqueGet, 'type');
  /** A draw for points. */
  scoreGet = askOnce(GameRoute.connector_reliqueHandler_scoreGet);
  getReliqueAllGroup = askFor(GameRoute.connector_reliqueHandler_reliqueGetAllGroup);

  /**
   * The ids travel as one JSON text: 5 and 7 are sent as "[5,7]". putOnRelique sends its list in
   * the same form.
   */
  unlock(ids: readonly number[]) {
    return gameApi.ask(GameRoute.connector_reliqueHandler_reliqueUnlock, { idList: JSON.stringify(ids) });
  }

  /** By one level. */
  strengthen(pos: number) {
    return gameApi.askOnce(GameRoute.connector_reliqueHandler_reliquePosLvUp, { pos, upLv: 1 });
  }

  reliqueUpLv = askOnce(GameRoute.connector_reliqueHandler_reliqueLvUp, 'id');
  raiseStar = askOnce(GameRoute.connector_reliqueHandler_reliqueStarUp, 'id');

  putOnRelique(
    groupId: number,
    relics: readonly number[],
    done?: Callback<'connector.reliqueHandler.reliqueGroupSet'>,
  ) {
    const body = { groupId, idList: JSON.stringify(relics) };
    return gameApi.ask(GameRoute.connector_reliqueHandler_reliqueGroupSet, body, false, done);
  }

  setGroupName = askFor(GameRoute.connector_reliqueHandler_reliqueSetGroupName, 'groupId', 'sName');
  ChangeReliqueGroupId = askFor(GameRoute.connector_reliqueHandler_reliqueChangeGroupId, 'groupId');
}
