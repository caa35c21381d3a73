/*
 * Plays skill requests against a test server and checks the reply codes along with the items,
 * levels, stars and groups the player is left with. `start` takes the starting items and hands
 * back the player and `ask`, whose result is 0 when a request went through and something else when
 * it was refused. The requests in a test build on one another, so their order matters. Late stages
 * are reached by writing levels and stars straight into the player, without paying for them.
 */
import { expect, it } from 'vitest';
import { held, startAsking as start } from '#server/testing/asking';
import { refusesAll } from '#server/testing/dishonest';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { unlock } from '#tests/play/unlock';

const { ItemIdGold, ItemIdSkillLvExp, ItemIdSkillPiece_4 } = ItemIdStatic;
const [SPIN, FOREIGN] = [1101, 2101];
const SKILL = 'connector.skillHandler';
/**
 * Stars of SPIN are paid with this piece.
 */
const PIECE = 31_101;
const MAGE = 11;
const LEVEL_UP = 'connector.skillNewHandler.levelUp';
const STAR_UP = 'connector.skillNewHandler.starUp';

it('levels and stars of a skill are paid for, and come back with a reset', () => {
  // Enough for three stars of SPIN: 130 of the 135 pieces go, and so do the 9 universal ones and
  // the single 31107.
  const { player, ask } = start({
    [ItemIdSkillLvExp]: 10_000,
    [PIECE]: 135,
    [ItemIdSkillPiece_4]: 9,
    31107: 1,
  });
  // 19 requests, which take the skill from level 1 to level 20.
  for (let level = 1; level < 20; level++) expect(ask(LEVEL_UP, { id: SPIN })).toBe(0);
  // So far the first star allows it.
  expect(ask(LEVEL_UP, { id: SPIN })).not.toBe(0);
  // The second star lifts the limit, so the level that was refused a moment ago now goes through.
  expect(ask(STAR_UP, { id: SPIN })).toBe(0);
  expect(ask(LEVEL_UP, { id: SPIN })).toBe(0);
  expect(ask(STAR_UP, { id: SPIN })).toBe(0);
  const universal = { [ItemIdSkillPiece_4]: 9 };
  // The third of these stars also needs items that the request has to name itself, and naming a
  // part of them is not enough.
  expect(ask(STAR_UP, { id: SPIN, extendItems: universal })).not.toBe(0);
  // Neither more than it costs, nor anything else.
  expect(ask(STAR_UP, { id: SPIN, extendItems: { ...universal, 31107: 1, [PIECE]: 1 } })).not.toBe(0);
  expect(ask(STAR_UP, { id: SPIN, extendItems: { ...universal, 31107: 1 } })).toBe(0);
  // Level 21 is 1 + 19 + 1, and star 4 is the first one with three bought.
  expect([player.skills.levels[SPIN], player.skills.stars[SPIN]]).toEqual([21, 4]);
  expect(held(player, PIECE, ItemIdSkillPiece_4, 31_107)).toEqual([5, 0, 0]);

  const RESET = 'connector.skillNewHandler.starReset';
  expect(ask(RESET, { id: SPIN })).toBe(0);
  expect([player.skills.levels[SPIN], player.skills.stars[SPIN]]).toEqual([1, 1]);
  // These are the starting amounts again: the reset gives back the levels' cost as well as the
  // stars', each in the item it was paid with.
  expect(held(player, PIECE, ItemIdSkillLvExp, ItemIdSkillPiece_4, 31_107)).toEqual([135, 10_000, 9, 1]);
  // The second one of the day has a price.
  expect(ask(RESET, { id: SPIN })).not.toBe(0);
  // 60 gold with 10 left over means a price of 50.
  player.items[ItemIdGold] = 60;
  expect([ask(RESET, { id: SPIN }), held(player, ItemIdGold)]).toEqual([0, [10]]);
});

it('copies of a skill without a step left make new ones, and those of others its pieces', () => {
  const COMPOSE = 'connector.skillHandler.skillCompose';
  const { player, ask } = start({ 21101: 3, 21102: 1 });
  // Written directly, so that SPIN has nothing left to raise while 1102 stays a skill the player
  // has no such progress in.
  Object.assign(player.skills.levels, { [SPIN]: 60 });
  Object.assign(player.skills.stars, { [SPIN]: 5 });
  expect(ask('connector.skillNewHandler.active', {})).toBe(0);
  // The one copy of 1102 has become 10 pieces, while the three of SPIN are kept for composing.
  expect(held(player, 21_101, 21_102, 31_102)).toEqual([3, 0, 10]);
  expect(ask(COMPOSE, { idList: '[1102]', operType: 0 })).not.toBe(0);
  expect(ask(COMPOSE, { idList: `[${SPIN}]`, operType: 0 })).toBe(0);
  // One of the two of the next quality.
  const [copies = 0, ...won] = held(player, 21_101, 21_103, 21_104);
  // Three copies are used up for one new item. Which of the two it is depends on luck, so the test
  // looks at their sum.
  expect([copies, won.reduce((sum, count) => sum + count, 0)]).toEqual([0, 1]);
});

it('copies of the best skill, of which nothing better comes, are as good as its pieces', () => {
  const BEST = 1113;
  const { player, ask } = start({ 21113: 3 });
  player.info.roleType = 3;
  Object.assign(player.skills.levels, { [BEST]: 99 });
  Object.assign(player.skills.stars, { [BEST]: 99 });
  // Three copies were enough for SPIN in the test before, so the refusal here is not about their
  // number.
  expect(ask('connector.skillHandler.skillCompose', { idList: `[${BEST}]`, operType: 0 })).not.toBe(0);
  expect(ask('connector.skillNewHandler.active', {})).toBe(0);
  // 3 copies at 10 pieces each, the same rate as for 1102 above.
  expect(held(player, 21_113, 31_113)).toEqual([0, 30]);
});

it('a recommended set pays once for so many skills', () => {
  const CLAIM = 'connector.skillNewHandler.getCollectReward';
  const { player, ask } = start({});
  expect(ask(CLAIM, { id: 11 })).not.toBe(0);
  // One more skill completes set 11, which was refused just before.
  Object.assign(player.skills.levels, { 1105: 1 });
  expect([ask(CLAIM, { id: 11 }), held(player, ItemIdSkillLvExp)]).toEqual([0, [300]]);
  expect(ask(CLAIM, { id: 11 })).not.toBe(0);
  // That of another family, also once he belongs to it.
  expect(ask(CLAIM, { id: 21 })).not.toBe(0);
  player.info.level = 80;
  unlock(player, Functions.CAREER);
  expect(ask('connector.roleHandler.onCareerAdvance', { iCareer: MAGE })).toBe(0);
  expect(ask(CLAIM, { id: 21 })).not.toBe(0);
});

it('with another career, pieces become those of the like that he can use then', () => {
  // Pieces of two careers at once, to show that exchanged ones are added to those already held.
  const { player, ask } = start({ 31101: 30, 31114: 5, 32101: 4 });
  player.info.level = 80;
  unlock(player, Functions.CAREER);
  const careers = (...ids: number[]) => {
    // The changes are asked for one by one, in the order given, and each has to succeed before the
    // next.
    for (const iCareer of ids) expect(ask('connector.roleHandler.onCareerAdvance', { iCareer })).toBe(0);
  };
  // As a mage without a branch he can still go for any of the best skills.
  careers(MAGE);
  // The 30 of 31101 turn into 32101 and join the 4 held: 34.
  expect(held(player, 31_101, 32_101, 31_114)).toEqual([0, 34, 5]);
  careers(12);
  // With the branch chosen, 31114 is out of reach, and its 5 pieces become 32113.
  expect(held(player, 31_114, 32_113)).toEqual([0, 5]);
  expect(ask('connector.roleHandler.onCareerReset', {})).toBe(0);
  careers(2, 7);
  // The way back moves all 34, including the 4 that began as 32101, since an exchange goes by what
  // is held and keeps no record of where it came from.
  expect(held(player, 31_101, 32_101, 32_113, 31_114)).toEqual([34, 0, 0, 5]);
});

// The list is read slot by slot, so [0, 0, SPIN] asks for the third one.
it.each([
  ['of a skill that the player lacks', [1112]],
  ['of one skill twice', [SPIN, SPIN]],
  ['in a slot that is closed', [0, 0, SPIN]],
])('a group %s is refused', (_, slots) => {
  const { player, ask } = start({});
  const body = { groupId: 0, idList: JSON.stringify(slots) };
  expect(ask('connector.skillNewHandler.setSkillGroup', body)).not.toBe(0);
  // A refused group must leave no trace, not even its valid slots.
  expect(player.skills.groups).toEqual({});
});

// Each row holds a description, a route and a body. A plain object answers to the key
// "constructor" through its prototype, so a lookup by key alone would find something for that
// name. Where one id of a list is wrong, the whole request is refused.
refusesAll([
  ['a group of skills that does not exist', `${SKILL}.setSkillGroup`, { groupId: 5, idList: `[${SPIN}]` }],
  ['to change to such a group', `${SKILL}.changeSkillGroupId`, { groupId: 5 }],
  [
    'a skill as one that a change of career has set aside',
    `${SKILL}.setSkillGroup`,
    { groupId: 0, idList: '[-1113]' },
  ],
  ['a name in place of a skill', `${SKILL}.setSkillGroup`, { groupId: 0, idList: '["constructor"]' }],
  ['a level for a name', `${SKILL}.skillLvUp`, { idList: '["constructor"]' }],
  [
    'a level for one skill that he has and one that he lacks',
    `${SKILL}.skillLvUp`,
    { idList: `[${SPIN},1112]` },
  ],
  ['a level of one skill twice', `${SKILL}.skillLvUp`, { idList: `[${SPIN},${SPIN}]` }],
  ['to learn a skill of another career', 'connector.skillNewHandler.activeByPiece', { id: FOREIGN }],
]);

it.each([
  ['as they are', []],
  ['with another family', ['onCareerAdvance']],
  ['after a way back from there', ['onCareerAdvance', 'onCareerReset']],
] as const)('skills that have taken over levels give back what those have cost, %s', (_, changes) => {
  const { player, ask } = start({ [ItemIdSkillLvExp]: 100_000 });
  const better = 1106;
  Object.assign(player.skills.levels, { [better]: 1 });
  Object.assign(player.skills.stars, { [SPIN]: 5, [better]: 5 });
  for (let level = 1; level < 20; level++) expect(ask(LEVEL_UP, { id: SPIN })).toBe(0);
  player.skills.groups[0] = [SPIN];
  // The two skills trade places: `better` takes over the 20 levels, and SPIN falls back to 1.
  expect(ask('connector.skillNewHandler.replace', { id: better, pos: 1, isExtend: 1 })).toBe(0);
  expect([player.skills.levels[SPIN], player.skills.levels[better]]).toEqual([1, 20]);
  // A further level has its own price, and comes back as well.
  expect(ask(LEVEL_UP, { id: better })).toBe(0);
  player.info.level = 80;
  unlock(player, Functions.CAREER);
  for (const change of changes) {
    expect(ask(`connector.roleHandler.${change}`, { iCareer: MAGE })).toBe(0);
  }
  // Read after the changes of career, because those can put other skill ids in place of the ones
  // used above.
  const raised = Object.keys(player.skills.levels).map(Number);
  for (const id of raised) {
    // Without this, a later reset would count as a further one of the same day, which has a price.
    player.cycles = {};
    expect(ask('connector.skillNewHandler.starReset', { id })).toBe(0);
  }
  // The full starting amount, although one skill paid for the levels and another held them at the
  // end.
  expect(held(player, ItemIdSkillLvExp)).toEqual([100_000]);
});
