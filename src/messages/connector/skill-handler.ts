import { list, map, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';

/** The first skill system: its groups and its one-tap buttons. */
export const skillHandler = handler('connector.skillHandler', {
  // Every `idList` is the JSON text of a list of skill ids; a group has 0 for an empty slot.
  skillLvUp: route({ idList: string(1) }, { upIdLvs: map(1), consumeItems: list(2, ItemChange) }),
  // Groups count from 0.
  changeSkillGroupId: route({ groupId: uint32(1) }),
  setSkillGroup: route({ groupId: uint32(1), idList: string(2) }),
  getAllSkillGroup: route(),
  skillCompose: route(
    { idList: string(1), operType: uint32(2) },
    { consumeItems: list(1, ItemChange), rewardItems: list(2, ItemChange) },
  ),
  setSkillGroupName: route({ groupId: uint32(1), sName: string(2) }),
  getAllSkillLv: route(),
});
