/*
 * Sends requests that the game's own rules forbid and checks that the server answers with an error
 * and leaves the player exactly as he was. Each row of the table is one test with its own server,
 * so the cases cannot influence each other. The player is made rich first, so that a refusal comes
 * from the rule in question and not from an empty purse.
 */
import { expect, it } from 'vitest';
import type { RouteName } from '#messages/routes';
import { ItemIdStatic } from '#state/public-def/items';
import { Friend } from '../testing/friend';
import { startServerInProcess } from '../testing/in-process';

const FOX = 11_101;
/**
 * Two skills: the rows use the first as one that the player has, the second as one of another
 * career.
 */
const [SPIN, FOREIGN] = [1101, 2101];
const BADGE = 8001;

/**
 * Beginnings of route names. As constants they keep their literal types, so the compiler still
 * checks the joined names against `RouteName`.
 */
const PET = 'connector.companionNewHandler';
const SKILL = 'connector.skillHandler';
const EQUIP = 'connector.equipHandler';
const ROLE = 'connector.roleHandler';

// A row gives the words for the title, the route and the body. Some bodies are right in one half
// and wrong in the other, such as a skill he has beside one he lacks; they show that the server
// checks the whole list before it changes anything.
it.each<[what: string, route: RouteName, body: object]>([
  [
    'one pet on two positions',
    `${PET}.onCompanionRulerShangZhen`,
    { iScheme: 1, infos: [{ id: FOX }, { id: FOX }] },
  ],
  ['coins as a pet', `${PET}.onCompanionShangZhen`, { id: ItemIdStatic.ItemIdCoin, iPos: 1, iScheme: 1 }],
  ['a line-up of pets that does not exist', `${PET}.onCompanionShangZhen`, { id: FOX, iPos: 1, iScheme: 6 }],
  ['to change to such a line-up', `${PET}.onCompanionTrans`, { iScheme: 0 }],
  ['a name for such a line-up', `${PET}.onCompanionSchemeName`, { iScheme: 99, sName: '一' }],
  [
    'a name longer than the dialog allows',
    `${PET}.onCompanionSchemeName`,
    { iScheme: 1, sName: '一二三四五六七' },
  ],
  ['a group of skills that does not exist', `${SKILL}.setSkillGroup`, { groupId: 5, idList: `[${SPIN}]` }],
  ['to change to such a group', `${SKILL}.changeSkillGroupId`, { groupId: 5 }],
  ['a name in place of a skill', `${SKILL}.setSkillGroup`, { groupId: 0, idList: '["constructor"]' }],
  ['a level for a name', `${SKILL}.skillLvUp`, { idList: '["constructor"]' }],
  [
    'a level for one skill that he has and one that he lacks',
    `${SKILL}.skillLvUp`,
    { idList: `[${SPIN},1112]` },
  ],
  ['a level of one skill twice', `${SKILL}.skillLvUp`, { idList: `[${SPIN},${SPIN}]` }],
  ['to learn a skill of another career', 'connector.skillNewHandler.activeByPiece', { id: FOREIGN }],
  ['a career before its time', `${ROLE}.onCareerAdvance`, { iCareer: 11 }],
  ['a career that does not exist', `${ROLE}.onCareerAdvance`, { iCareer: 99 }],
  ['a way back to where he is', `${ROLE}.onCareerReset`, {}],
  ['a talent of another career', `${ROLE}.onTalantAllot`, { iTalentType: 3, iTalentPos: 1 }],
  ['a talent that is still closed', `${ROLE}.onTalantAllot`, { iTalentType: 1, iTalentPos: 6 }],
  ['levels of a stamp that he lacks', `${ROLE}.onAwakenUpgrade`, { iStampId: 2, iLv: 1 }],
  ['more levels than a stamp has', `${ROLE}.onAwakenUpgrade`, { iStampId: 1, iLv: 99 }],
  ['no levels at all', `${ROLE}.onAwakenUpgrade`, { iStampId: 1, iLv: 0 }],
  ['to sell what is no list', 'connector.equipHandler.equipSell', { idList: '{"length":1}' }],
  ['a look where another kind belongs', 'connector.equipHandler.skinSortSet', { typeToSort: { 1: BADGE } }],
  ['a gem for another part', `${EQUIP}.gemSlot`, { equipType: 1, pos: 0, itemId: 50_201 }],
  ['a gem in a closed socket', `${EQUIP}.gemSlot`, { equipType: 1, pos: 4, itemId: 50_101 }],
  ['a gem in a socket that does not exist', `${EQUIP}.gemSlot`, { equipType: 1, pos: 9, itemId: 50_101 }],
  ['to combine the same gems twice', `${EQUIP}.gemCompose`, { idList: [50_101, 50_101] }],
  ['to combine the best gems', `${EQUIP}.gemCompose`, { idList: [50_108] }],
  ['a protection for other levels', `${EQUIP}.equipUpgrade`, { equipType: 1, useProtect: 1092 }],
  ['the same entry kept twice', `${EQUIP}.equipRefresh`, { equipType: 1, lockPos: [1, 1] }],
  ['to keep all entries', `${EQUIP}.equipRefresh`, { equipType: 1, lockPos: [1, 2, 3] }],
  ['less than one protection', `${EQUIP}.protectItemCompose`, { count: 0, composeId: 1049 }],
  ['a lucky bag that never came', `${EQUIP}.openBoxMulti`, { type: 2 }],
  ['a trial of the look that all have', `${EQUIP}.skinTry`, { skinId: 13_001 }],
  ['a kind of look that does not exist', 'connector.equipHandler.skinSortSet', { typeToSort: { 99: 1 } }],
  [
    'equipment that he never held as a look',
    'connector.equipHandler.skinSortSet',
    { typeToSort: { 1: 106 } },
  ],
  ['the look of a later career', 'connector.equipHandler.skinSortSet', { typeToSort: { 12: 9 } }],
])('who asks for %s gets nothing and pays nothing', (_, route, body) => {
  const { player, ask } = new Friend(startServerInProcess(), 'ann');
  // Plenty of everything that the requests could cost.
  Object.assign(player.items, {
    [ItemIdStatic.ItemIdSkillLvExp]: 1e6,
    31101: 1e3,
    32101: 1e3,
    10001: 1e3,
    10003: 1e6,
  });
  // He holds stamp 1 at level 1 and no other. The rows on too many levels and on none need a stamp
  // that he has, the one on stamp 2 needs one that he lacks.
  player.career.stamps = { 1: 1 };
  // Parts can be raised, the first one has open sockets.
  player.info.boxLevel = 3;
  player.upgrades[0]!.lv = 8;
  // The gems and protections named in the rows are really in his bag. With nine gems of a kind,
  // combining the same one twice is not refused for want of gems.
  Object.assign(player.items, { 50101: 9, 50108: 9, 50201: 9, 1048: 9, 1050: 999, 1092: 9 });
  // A deep copy, made after the setup and before the request. A mere reference would change along
  // with the player and the last check could not fail.
  const before = structuredClone(player);
  // The route is one of many here, so no single body type fits; `as never` lets the wrong bodies
  // through the type check.
  expect(ask(route, body as never).errorCode).toBeGreaterThan(0);
  // Compares the whole player in depth, so a cost taken before the refusal is noticed too.
  // `toEqual` passes over keys whose value is `undefined`.
  expect(player).toEqual(before);
});
