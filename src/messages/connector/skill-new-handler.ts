import { list, map, record, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';
import { SkillInfo } from '#messages/records/skill';

/** Skills with stars. */
export const skillNewHandler = handler('connector.skillNewHandler', {
  // As the login brings them.
  getInfo: route({}, { skillInfo: record(1, SkillInfo) }),
  // Activates the skills whose items the bag has received.
  active: route(
    {},
    {
      skillIdLvs: map(1),
      skillIdStar: map(2),
      consumeItems: list(3, ItemChange),
      rewards: list(4, ItemChange),
    },
  ),
  activeByPiece: route(
    { id: uint32(1) },
    { skillIdLvs: map(1), skillIdStar: map(2), consumeItems: list(3, ItemChange) },
  ),
  // `extendItems` maps the pieces offered to their amounts; left out when the star costs none.
  starUp: route(
    { id: uint32(1), extendItems: map(2) },
    { skillIdStar: map(1), consumeItems: list(2, ItemChange) },
  ),
  levelUp: route({ id: uint32(1) }, { skillIdLvs: map(1), consumeItems: list(2, ItemChange) }),
  levelReset: route(
    { id: uint32(1) },
    { skillIdLvs: map(1), consumeItems: list(2, ItemChange), rewards: list(3, ItemChange) },
  ),
  // `pos` counts from 1; `isExtend` 1 hands on the level of the skill that leaves.
  replace: route(
    { id: uint32(1), pos: uint32(2), isExtend: uint32(3) },
    { skillIdLvs: map(1), rewards: list(2, ItemChange) },
  ),
  getCollectReward: route({ id: uint32(1) }, { rewards: list(1, ItemChange) }),
  setSkillGroup: route({ groupId: uint32(1), idList: string(2) }),
  starReset: route(
    { id: uint32(1) },
    {
      skillIdLvs: map(1),
      skillIdStar: map(2),
      consumeItems: list(3, ItemChange),
      rewards: list(4, ItemChange),
    },
  ),
});
