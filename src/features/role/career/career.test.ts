/*
 * Checks the career tables and the rules built on them: the ways through the careers, the price of
 * raising stamps, the red point for the next career and the attributes of stamps. Each test starts
 * from a fresh player with every function open, then sets level, career and stamps by hand.
 */
import { beforeEach, expect, test } from 'vitest';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { startPlayer } from '#tests/player-stage';
import { nextCareers } from '../sys-hero';
import { SysCareer } from './sys-career';

const [FIRST, SWORDSMAN, GENERAL, KNIGHT, AWAKENED] = [1, 2, 9, 7, 10];

beforeEach(() => {
  startPlayer();
  sysData.sysFuncOpen.IsOpenFunction = () => true;
});

test('every way through the careers begins with the first one and ends with an awakening', () => {
  const { sysHero } = sysData;
  // Follows each branch down and returns the careers that lead no further. A career reached by two
  // ways would be listed twice.
  const endsOf = (id: number): number[] => {
    const next = nextCareers(sysHero.findByIdList(id));
    return next.length > 0 ? next.flatMap(endsOf) : [id];
  };
  const ends = endsOf(FIRST).map(id => sysHero.findByIdList(id)!);
  // Six ends are expected, two for each of the three families, each of them awakened.
  expect(ends.map(({ awakening, roleCareerRfid }) => [awakening, roleCareerRfid])).toEqual([
    ...[1, 1, 2, 2, 3, 3].map(family => [1, family]),
  ]);
  expect(sysHero.list.length).toBe(28);
});

test('a stamp rises as far as its dust goes', () => {
  const { sysCareer } = sysData;
  // The dust that lifts stamp 1 from the given level to the next.
  const price = (level: number) => sysCareer.getStampLvCfg(1, level)!.consume![1];
  const two = price(3) + price(4);
  // One short of the first price buys nothing. The exact sum for levels 3 and 4 buys two steps,
  // and one more piece of dust does not buy a third.
  expect([price(3) - 1, two, two + 1].map(held => sysCareer.getCanUpLv(1, 3, held))).toEqual([0, 2, 2]);
  expect(sysCareer.priceOf(1, 3, 2)).toBe(two);
  expect(sysCareer.getCanUpLv(1, 1, 1e9)).toBe(sysCareer.getStampMaxLv(1) - 1);
  const last = sysCareer.getStampLvCfg(1, 20)!.ComatRef;
  // From level 19 only one step is left, so asking for 99 must give the same as the row of level
  // 20. An unknown stamp has -1 as its highest level.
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
  const { stampList, stampLv, roleCfgRef } = sysData.sysCareer;
  // A stamp of family 2 that borrows the level rows of stamp 1, so it would add the same
  // attributes if it were counted.
  const theirs = { ...stampList[0]!, refId: 9, roleCareerRfid: 2 };
  const tables = {
    roleStampRef: [...stampList, theirs],
    roleStampLevelRef: [
      ...stampLv,
      ...stampLv.filter(row => row.stampId === 1).map(row => ({ ...row, stampId: 9 })),
    ],
    roleConfigRef: roleCfgRef,
  };
  sysData.sysCareer = new SysCareer(tables as Configuration);
  playerData.role._roleData.roleType = KNIGHT;
  playerData.initAwakenData({ infos: [1, 9].map(id => ({ id, iLv: 2 })) });
  // Both stamps are at level 2, yet the sum holds the share of stamp 1 alone.
  expect(playerData.awakenData.getAllOwnAttr()).toEqual([{ id: 6, num: 900 }]);
  playerData.awakenData.updateStampLv([
    { id: 1, iLv: 3 },
    { id: 2, iLv: 1 },
  ]);
  // Stamp 1 is replaced, 2 is added, 3 was never held and 9 stays untouched by the update.
  expect([1, 2, 3, 9].map(id => playerData.awakenData.findStampLv(id))).toEqual([3, 1, 0, 2]);
});
