import { GameRoute } from '#messages/game-route';
import { type Callback, gameApi, requestOnce, requestTo } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    skillApi: SkillApi;
  }
}

/** Requests about skills. Each `idList` is the JSON text of a list of skill ids. */
export class SkillApi {
  getSkillData = requestTo(GameRoute.connector_skillHandler_getAllSkillGroup);
  getAllSkillLv = requestTo(GameRoute.connector_skillHandler_getAllSkillLv);
  setSkillGroup = requestTo(GameRoute.connector_skillHandler_setSkillGroup, 'groupId', 'idList');

  /** A change to a group begins with what the last one has left, so the player has to wait for that. */
  setNewSkillGroup(
    groupId: number,
    idList: string,
    callback?: Callback<'connector.skillNewHandler.setSkillGroup'>,
  ) {
    const body = { groupId, idList };
    return gameApi.request(GameRoute.connector_skillNewHandler_setSkillGroup, body, callback, true);
  }

  switchSkillGroup = requestTo(GameRoute.connector_skillHandler_changeSkillGroupId, 'groupId');
  skillUp = requestOnce(GameRoute.connector_skillHandler_skillLvUp, 'idList');
  setSkillGroupName = requestTo(GameRoute.connector_skillHandler_setSkillGroupName, 'groupId', 'sName');
  skillCompose = requestTo(GameRoute.connector_skillHandler_skillCompose, 'idList', 'operType');
}
