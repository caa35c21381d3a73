/*
 * Checks which requests about careers, talents, stamps and looks are refused, and how `Heritage`
 * renames skills between careers. The refusals are a table given to `refusesAll`, while the other
 * tests call `Heritage` directly with the server's tables and need no player.
 */
import { expect, test } from 'vitest';
import { tables } from '#server/tables';
import { refusesAll } from '#server/testing/dishonest';
import { Heritage } from './heritage';

const BADGE = 8001;
const ROLE = 'connector.roleHandler';
/**
 * Career ids. The tests rely on the first three sharing one family and the last two another.
 */
const [FIRST, SWORDSMAN, KNIGHT, MAGE, FIRE] = [1, 2, 7, 11, 12];

refusesAll([
  ['a career before its time', `${ROLE}.onCareerAdvance`, { iCareer: 13 }],
  ['a career that does not exist', `${ROLE}.onCareerAdvance`, { iCareer: 99 }],
  ['a way back to where he is', `${ROLE}.onCareerReset`, {}],
  ['a talent of another career', `${ROLE}.onTalantAllot`, { iTalentType: 3, iTalentPos: 1 }],
  ['a talent that is still closed', `${ROLE}.onTalantAllot`, { iTalentType: 1, iTalentPos: 6 }],
  ['levels of a stamp that he lacks', `${ROLE}.onAwakenUpgrade`, { iStampId: 2, iLv: 1 }],
  ['more levels than a stamp has', `${ROLE}.onAwakenUpgrade`, { iStampId: 1, iLv: 99 }],
  ['no levels at all', `${ROLE}.onAwakenUpgrade`, { iStampId: 1, iLv: 0 }],
  ['a look where another kind belongs', 'connector.equipHandler.skinSortSet', { typeToSort: { 1: BADGE } }],
  ['a kind of look that does not exist', 'connector.equipHandler.skinSortSet', { typeToSort: { 99: 1 } }],
  [
    'equipment that he never held as a look',
    'connector.equipHandler.skinSortSet',
    { typeToSort: { 1: 106 } },
  ],
  ['the look of a later career', 'connector.equipHandler.skinSortSet', { typeToSort: { 12: 9 } }],
]);

test('with another family, skills change places with their like, and back again', () => {
  // The 0 in the group is an empty slot and must stay 0 while the ids around it change.
  const before = { levels: { 1101: 7, 1102: 3 }, stars: { 1101: 2 }, groups: { 0: [1102, 0, 1101] } };
  const there = new Heritage(tables, FIRST, MAGE);
  const after = there.skills(before);
  expect(after).toEqual({
    levels: { 2101: 7, 2102: 3 },
    stars: { 2101: 2 },
    groups: { 0: [2102, 0, 2101] },
  });
  // Pairs are kept in both directions, so the way back needs no memory of the first move: 2101
  // leads to 1101 again.
  expect(new Heritage(tables, MAGE, FIRST).skills(after)).toEqual(before);
  // Within a family nothing changes.
  expect(new Heritage(tables, SWORDSMAN, KNIGHT).skills(before)).toEqual(before);
});

test('the best skill, of which each branch has its own, rests in its slot until a career can use it', () => {
  let skills = { levels: { 1101: 7, 1114: 5 }, stars: { 1114: 2 }, groups: { 0: [1114, 0, 1101] } };
  const become = (from: number, to: number) => {
    // The current levels go in too, because the swap between branches depends on the skills owned
    // at that moment. Each move starts from the result of the one before.
    skills = new Heritage(tables, from, to, skills.levels).skills(skills) as typeof skills;
    return skills.groups[0];
  };
  // FIRST cannot use 1114, so it stays in its slot with a minus, while 1101 remains usable.
  expect(become(KNIGHT, FIRST)).toEqual([-1114, 0, 1101]);
  // The minus is dropped for the lookup, 1114 becomes 2114, and the minus returns because MAGE
  // cannot use that one either.
  expect(become(FIRST, MAGE)).toEqual([-2114, 0, 2101]);
  // FIRE has 2113 at the same place as 2114, so the id changes once more and turns positive.
  expect(become(MAGE, FIRE)).toEqual([2113, 0, 2101]);
  expect(skills).toMatchObject({ levels: { 2101: 7, 2113: 5 }, stars: { 2113: 2 } });
  // The calls run from left to right and only the last result is compared: back at KNIGHT, 2113
  // and 2101 are 1114 and 1101 again.
  expect([become(FIRE, FIRST), become(FIRST, SWORDSMAN), become(SWORDSMAN, KNIGHT)].at(-1)).toEqual([
    1114, 0, 1101,
  ]);
});
