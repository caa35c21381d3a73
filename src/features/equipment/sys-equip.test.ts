/*
 * Tests the equipment tables against a started player: how many boxes may be opened at a time,
 * when that choice counts as news, and which look a piece gets. A fresh player is set up before
 * each test, and the tests then change the role, the clock or the looks as they need.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { EquipRecord } from '#messages/records/equipment';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import type { DressRow } from '#state/tables/sys-set';
import { NOON } from '#state/testing/stage';
import { setServerOpenTime } from '#state/utils/server-time';
import { startPlayer } from '#tests/player-stage';

let stage: ReturnType<typeof startPlayer>;
beforeEach(() => {
  stage = startPlayer();
  // Vitest runs a function returned from beforeEach after the test, so the spies don't leak into
  // the next one.
  return () => void vi.restoreAllMocks();
});

/** By kind 2, a look of the box lets its owner open so many at a time. */
const look = (id: number, ...privilege: [kind: number, value: number][]) => ({ id, privilege }) as DressRow;

// The third case carries a privilege of another kind with value 9, which must be ignored. In the
// fourth the looks reach only 3, so the 5 comes from box level 12. In the last, look 13001 is
// skipped despite its value of 10.
test.each<[string, boxLevel: number, looks: DressRow[], counts: number[]]>([
  ['a new player', 1, [], [1]],
  ['whoever has reached a level keeps what it opened', 9, [], [1, 2, 3]],
  ['a look opens all counts up to its own', 1, [look(13_005, [1, 9], [2, 3])], [1, 2, 3]],
  ['the better of looks and level holds', 12, [look(13_005, [2, 3]), look(13_006, [2, 2])], [1, 2, 3, 5]],
  ['the look that all have opens nothing', 1, [look(13_001, [2, 10])], [1]],
])('boxes at a time: %s', (_, boxLevel, looks, counts) => {
  const { role } = playerData;
  role._roleData.boxLevel = boxLevel;
  vi.spyOn(sysData.sysSet, 'getDressSum').mockReturnValue(looks);
  // Makes each listed look count as owned, so the cases depend on the privileges alone.
  vi.spyOn(role, 'getIsUnlock').mockReturnValue(true);
  const { sysEquip } = sysData;
  expect(sysEquip.getAutoNumList().filter(count => sysEquip.findByopenNumberBoxRef(count))).toEqual(counts);
  // getOpenBoxCount has to agree with the greatest count in the list.
  expect(role.getOpenBoxCount()).toBe(counts.at(-1));
});

// Follows the flag through its whole cycle: nothing new at the very first start, news once it is
// announced, none after looking, and news again a day later.
test('the choice of counts has news with each box level and each day, until the player has looked', () => {
  const { sysEquip } = sysData;
  const hasNews = () => {
    // As after a restart.
    sysEquip.initAutoNumRed();
    return sysEquip.autonumred?.bool === false;
  };
  setServerOpenTime(NOON);
  expect(hasNews()).toBe(false);
  sysEquip.setAutoNews();
  expect(hasNews()).toBe(true);
  sysEquip.setAutoRedlock();
  // Looking marks just the counts that are open. A new player has only 1, so 2 stays unmarked.
  expect([hasNews(), sysEquip.getAutoRedByNum(1), sysEquip.getAutoRedByNum(2)]).toEqual([false, true, false]);
  // A full day of seconds moves the server on to its next day.
  stage.wait(24 * 3600);
  expect(hasNews()).toBe(true);
});

test('a piece looks as the career wears it; one that nobody knows gets some look', () => {
  const { sysEquip } = sysData;
  const weapon: EquipRecord = { equip_id: 101, skin_sort: 1 };
  // The same piece and look number give a sword for role 1 and a staff for role 11, because the
  // row must also fit the role's series.
  const names = [1, 11].map(role => sysEquip.getOtherAttrSkinData(weapon, role)?.name);
  expect([sysEquip.getAttrSkinData(weapon)?.name, ...names]).toEqual(['朴素短剑', '朴素短剑', '朴素木杖']);
  expect(sysEquip.getOtherAttrSkinData(undefined, 1)).toBeUndefined();
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  // A look number without a row falls back to the first row of the table, and the error is logged
  // once.
  expect(sysEquip.getAttrSkinData({ equip_id: 101, skin_sort: 99 })).toBe(sysEquip.exteriorRef[0]);
  expect(log).toHaveBeenCalledOnce();
  // Nothing chosen, and something that the career cannot wear.
  expect([0, 99].map(sort => sysEquip.getExteriorRefData(1, 1, sort)?.id)).toEqual([1101, 1101]);
});
