/*
 * Checks how skills grow by level and star and how a player's skills and pieces are ordered. The
 * first two tests run `SkillGrowth` on a small table written here. The others ask
 * `sysData.sysSkill`, whose answers depend on `playerData`, so each calls `startPlayer` before
 * anything else.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { startPlayer } from '#tests/player-stage';
import { SkillGrowth } from './skill-growth';

beforeEach(() => {
  vi.restoreAllMocks();
});

const row = (more: Partial<SkillRow>): SkillRow => ({
  Id: 1,
  name: '剑',
  type: 1,
  equipQualityId: 2,
  star: 3,
  effect: [1, 2000],
  lvEffect: 100_000,
  attackScope: 1,
  skillAction: '',
  skillCd: 1,
  specialEffects: '',
  ...more,
});

/**
 * Level rows go by quality, not by skill: their Id 2 is the `equipQualityId` of both skills. Only
 * levels 1 and 2 have a row.
 */
const growth = new SkillGrowth({
  skillRef: [row({}), row({ Id: 2, effect: [2, 7] })],
  skillStarRef: [
    { Id: 1, star: 2, show: 1, effectstar: 110_000 },
    { Id: 1, star: 3, show: 2, effectstar: 120_000 },
    { Id: 1, star: 4, show: 3, effectstar: 130_000 },
    { Id: 1, star: 5, show: 1, effectstar: 140_000 },
  ],
  skillLvRef: [1, 2].map(level => ({ Id: 2, ComatRef: level * 10, consumption: level * 5, attr: [] })),
} as Partial<Configuration> as Configuration);

// At star 4 the effect is 130000 plus 2000 for each level: 134000 at level 2, 136000 at 3, while
// level 0 counts as 1. Star 1 uses the 120000 of star 3, where the skill begins; star 0 starts
// from 100000. Levels without a row cost 1.
test.each([
  { level: 0, star: 4, effect: 132_000, ComatRef: 0, consume: 1 },
  { level: 2, star: 4, effect: 134_000, ComatRef: 20, consume: 10 },
  { level: 3, star: 4, effect: 136_000, ComatRef: 0, consume: 1 },
  { level: 1, star: 1, effect: 122_000, ComatRef: 10, consume: 5 },
  { level: 1, star: 0, effect: 102_000, ComatRef: 10, consume: 5 },
])('level $level with star $star', ({ level, star, effect, ...rest }) => {
  expect(growth.findByIdSkilllV(1, level, star)).toEqual({
    skillId: 1,
    name: '剑',
    Lv: level,
    effect: [1, effect],
    ...rest,
  });
  expect(growth.findByIdSkilllV(2, level, star)!.effect).toEqual([2, 7]);
});

test('of stars that do the same the highest reached one is listed, then what is still to come', () => {
  const listed = (star: number) => growth.getSkillActivedStarList(1, star).map(({ star }) => star);
  // Stars 2 and 5 share `show` 1, so star 5 takes the place of 2 once it is reached.
  expect([listed(0), listed(4), listed(5)]).toEqual([
    [2, 4],
    [2, 4],
    [5, 4],
  ]);
  expect([2, 3, 4, 5].map(star => growth.isFirstType(1, star))).toEqual([true, true, true, false]);
});

test('skills that can be activated come first, then the deployed ones, then by score', () => {
  startPlayer({ skillInfo: { skillIdLvs: { 1101: 1, 1103: 1 }, allGroup: '{"0":[1101,0,0,0,0]}' } });
  playerData.bag.bagdata[31_105] = 10;
  // 1105 has its pieces, 1101 is deployed, and 1103 is owned, which goes before score.
  const order = sysData.sysSkill.getSkillActive1(1).flat();
  // The best of all are still to come: each way that the career may take has its own, in one place.
  expect(order.slice(0, 6)).toEqual([1105, 1101, 1103, 1113, 1114, 1112]);
  expect([order.length, sysData.sysSkill.isOwnCareer(sysData.sysSkill.findById(2101)!)]).toEqual([14, false]);
  expect([sysData.sysSkill.getSkillItem(21_105), sysData.sysSkill.getSkillItem(22_101)]).toEqual([
    [1105],
    undefined,
  ]);
});

test('the best skills go into the slots that the main line has opened', () => {
  startPlayer({ playerInfo: { playerId: 1, roleType: 1, taskConditions: { 101: 10_005 } } });
  // Three slots are open, so the last of the four in order, 1101, drops out.
  expect(sysData.sysSkill.sortSkill([1101, 1112, 1102, 1105])).toEqual([1112, 1105, 1102]);
  expect([3, 4, 6].map(slot => sysData.sysSkill.unlockSkillPos(slot).type)).toEqual([true, false, false]);
});

test('pieces that stand for any other are spent first, then those of the weakest skills', () => {
  startPlayer();
  const { bagdata } = playerData.bag;
  Object.assign(bagdata, { 31108: 1, 31107: 1, 31109: 1, [ItemIdStatic.ItemIdSkillPiece_4]: 1 });
  // Quality 4 has a universal piece, 1078, while quality 5 has none. 31107 precedes 31108 because
  // its skill has the lower score.
  expect(sysData.sysSkill.getSkillPiecesByQuality(4)).toEqual([1078, 31_107, 31_108]);
  expect(sysData.sysSkill.getSkillPiecesByQuality(5)).toEqual([31_109]);
});
