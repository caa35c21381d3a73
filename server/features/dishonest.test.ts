import { expect, it } from 'vitest';
import type { RouteName } from '#messages/routes';
import { ItemIdStatic } from '#state/public-def/items';
import { Friend } from '../friend';
import { startServerInProcess } from '../in-process';

const FOX = 11_101;
const [SPIN, FOREIGN] = [1101, 2101];
const BADGE = 8001;

const PET = 'connector.companionNewHandler';
const SKILL = 'connector.skillHandler';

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
  ['to sell what is no list', 'connector.equipHandler.equipSell', { idList: '{"length":1}' }],
  ['a look where another kind belongs', 'connector.equipHandler.skinSortSet', { typeToSort: { 1: BADGE } }],
  ['a kind of look that does not exist', 'connector.equipHandler.skinSortSet', { typeToSort: { 99: 1 } }],
])('who asks for %s gets nothing and pays nothing', (_, route, body) => {
  const { player, ask } = new Friend(startServerInProcess(), 'ann');
  Object.assign(player.items, { [ItemIdStatic.ItemIdSkillLvExp]: 1e6, 31101: 1e3, 32101: 1e3 });
  const before = structuredClone(player);
  expect(ask(route, body as never).errorCode).toBeGreaterThan(0);
  expect(player).toEqual(before);
});
