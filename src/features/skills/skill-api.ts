import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    skillApi: SkillApi;
  }
}

/** Requests about skills. Each `idText` is the JSON text of a list of skill ids. */
export class SkillApi {
  getSkillData(callback?: Callback<'connector.skillHandler.getAllSkillGroup'>) {
    return gameApi.request(GameRoute.connector_skillHandler_getAllSkillGroup, {}, callback);
  }

  getAllSkillLv(callback?: Callback<'connector.skillHandler.getAllSkillLv'>) {
    return gameApi.request(GameRoute.connector_skillHandler_getAllSkillLv, {}, callback);
  }

  setSkillGroup(
    groupId: number,
    idText: string,
    callback?: Callback<'connector.skillHandler.setSkillGroup'>,
  ) {
    const body = { groupId, idList: idText };
    return gameApi.request(GameRoute.connector_skillHandler_setSkillGroup, body, callback);
  }

  /** A change to a group begins with what the last one has left, so the player has to wait for that. */
  setNewSkillGroup(
    groupId: number,
    idText: string,
    callback?: Callback<'connector.skillNewHandler.setSkillGroup'>,
  ) {
    const body = { groupId, idList: idText };
    return gameApi.request(GameRoute.connector_skillNewHandler_setSkillGroup, body, callback, true);
  }

  switchSkillGroup(groupId: number, callback?: Callback<'connector.skillHandler.changeSkillGroupId'>) {
    return gameApi.request(GameRoute.connector_skillHandler_changeSkillGroupId, { groupId }, callback);
  }

  skillUp(idText: string, callback?: Callback<'connector.skillHandler.skillLvUp'>) {
    return gameApi.request(GameRoute.connector_skillHandler_skillLvUp, { idList: idText }, callback);
  }

  setSkillGroupName(
    groupId: number,
    sName: string,
    callback?: Callback<'connector.skillHandler.setSkillGroupName'>,
  ) {
    return gameApi.request(GameRoute.connector_skillHandler_setSkillGroupName, { groupId, sName }, callback);
  }

  skillCompose(idText: string, operType: number, callback?: Callback<'connector.skillHandler.skillCompose'>) {
    const body = { idList: idText, operType };
    return gameApi.request(GameRoute.connector_skillHandler_skillCompose, body, callback);
  }
}
