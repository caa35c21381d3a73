import { beforeEach, expect, test } from 'vitest';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { startPlayer } from '#tests/player-stage';
import { nextCareers } from '../sys-hero';
import { Heritage } from './heritage';

const [FIRST, SWORDSMAN, GENERAL, KNIGHT, AWAKENED, MAGE, FIRE] = [1, 2, 9, 7, 10, 11, 12];

beforeEach(() => {
  startPlayer();
  sysData.sysFuncOpen.IsOpenFunction = () => true;
});

test('every way through the careers begins with the first one and ends with an awakening', () => {
  const { sysHero } = sysData;
  const endsOf = (id: number): number[] => {
    const next = nextCareers(sysHero.findByIdList(id));
    return next.length > 0 ? next.flatMap(endsOf) : [id];
  };
  const ends = endsOf(FIRST).map(id => sysHero.findByIdList(id)!);
  expect(ends.map(({ awakening, roleCareerRfid }) => [awakening, roleCareerRfid])).toEqual([
    ...[1, 1, 2, 2, 3, 3].map(family => [1, family]),
  ]);
  expect(sysHero.list.length).toBe(28);
});

test('a stamp rises as far as its dust goes', () => {
  const { sysCareer } = sysData;
  const price = (level: number) => sysCareer.getStampLvCfg(1, level)!.consume![1];
  const two = price(3) + price(4);
  expect([price(3) - 1, two, two + 1].map(held => sysCareer.getCanUpLv(1, 3, held))).toEqual([0, 2, 2]);
  expect(sysCareer.priceOf(1, 3, 2)).toBe(two);
  expect(sysCareer.getCanUpLv(1, 1, 1e9)).toBe(sysCareer.getStampMaxLv(1) - 1);
  const last = sysCareer.getStampLvCfg(1, 20)!.ComatRef;
  expect([sysCareer.addUpLvTotalFight(1, 19, 99), sysCareer.getStampMaxLv(999)]).toEqual([last, -1]);
});

test.each([
  ['too young', GENERAL, 79, 8, false],
  ['stamps are missing for the awakening', GENERAL, 80, 7, false],
  ['all is there for the awakening', GENERAL, 80, 8, true],
  ['the awakened one is the last', AWAKENED, 100, 8, false],
  ['others need no stamps', SWORDSMAN, 35, 0, true],
])('the next career waits: %s', (_, career, level, stamps, isRed) => {
  Object.assign(playerData.role._roleData, { level, roleType: career });
  const infos = Array.from({ length: stamps }, (_, i) => ({ id: i + 1, iLv: 1 }));
  playerData.initAwakenData({ infos });
  expect(playerData.awakenData.getCareerEvolveRedPoint()).toBe(isRed);
});

test('only stamps of the own family add attributes; others still count as active', () => {
  playerData.role._roleData.roleType = KNIGHT;
  playerData.initAwakenData({ infos: [1, 9].map(id => ({ id, iLv: 2 })) });
  expect(playerData.awakenData.getAllOwnAttr()).toEqual([{ id: 6, num: 900 }]);
  playerData.awakenData.updateStampLv([
    { id: 1, iLv: 3 },
    { id: 2, iLv: 1 },
  ]);
  expect([1, 2, 3, 9].map(id => playerData.awakenData.findStampLv(id))).toEqual([3, 1, 0, 2]);
});

test('with another family, skills and stamps change places with their like, and back again', () => {
  const { sysHero, sysSkill, sysCareer } = sysData;
  const tables = { roleRef: sysHero.list, skillRef: sysSkill.skilllist, roleStampRef: sysCareer.stampList };
  const before = { levels: { 1101: 7, 1102: 3 }, stars: { 1101: 2 }, groups: { 0: [1102, 0, 1101] } };
  const there = new Heritage(tables, FIRST, MAGE);
  const after = there.skills(before);
  expect(after).toEqual({
    levels: { 2101: 7, 2102: 3 },
    stars: { 2101: 2 },
    groups: { 0: [2102, 0, 2101] },
  });
  expect([there.stamp(1), there.stamp(9), there.stamp(17)]).toEqual([9, 1, 17]);
  expect(new Heritage(tables, MAGE, FIRST).skills(after)).toEqual(before);
  // Within a family nothing changes.
  expect(new Heritage(tables, SWORDSMAN, KNIGHT).skills(before)).toEqual(before);
});

test('the best skill, of which each branch has its own, rests in its slot until a career can use it', () => {
  const { sysHero, sysSkill, sysCareer } = sysData;
  const tables = { roleRef: sysHero.list, skillRef: sysSkill.skilllist, roleStampRef: sysCareer.stampList };
  let skills = { levels: { 1101: 7, 1114: 5 }, stars: { 1114: 2 }, groups: { 0: [1114, 0, 1101] } };
  const become = (from: number, to: number) => {
    skills = new Heritage(tables, from, to, skills.levels).skills(skills) as typeof skills;
    return skills.groups[0];
  };
  expect(become(KNIGHT, FIRST)).toEqual([-1114, 0, 1101]);
  expect(become(FIRST, MAGE)).toEqual([-2114, 0, 2101]);
  expect(become(MAGE, FIRE)).toEqual([2113, 0, 2101]);
  expect(skills).toMatchObject({ levels: { 2101: 7, 2113: 5 }, stars: { 2113: 2 } });
  expect([become(FIRE, FIRST), become(FIRST, SWORDSMAN), become(SWORDSMAN, KNIGHT)].at(-1)).toEqual([
    1114, 0, 1101,
  ]);
});
