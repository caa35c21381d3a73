/*
 * Tests EquipUpgrades on a player with one upgraded part, a helmet at level 8 with a level 1 gem
 * in its first socket. Spies put a table of three small gems in place of the real one, so the
 * expected answers follow from the data here. The first test runs several bags through the hints
 * for sockets and composing; the second checks what is read from a part's record, and from a part
 * without one.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { playerData } from '#state/player-data';
import { AttrNames } from '#state/public-def/attributes';
import { sysData } from '#state/sys-data';
import { startPlayer } from '#tests/player-stage';
import type { GemRow } from './rows';

const HELMET = 1;
/**
 * The attack grows with the level: 10 at level 1, 20 at level 2.
 */
const gem = (refId: number, type: number, lv: number): GemRow => ({
  refId,
  type,
  lv,
  attr: [AttrNames.atk, 10 * lv],
  name: '',
  icon: '',
  quality: 1,
});
/** Two levels for helmets, and one for something else. */
const gems = [gem(1, HELMET, 1), gem(2, HELMET, 2), gem(3, 2, 1)];

beforeEach(() => {
  // The first two sockets are open.
  startPlayer({ equipUpgrades: [{ type: HELMET, lv: 8, rare: [0, 999], gems: [1, 0, 0] }] });
  // EquipUpgrades looks gems up through these methods at each call, so the spies have to be in
  // place before a test asks for anything.
  const { sysEquip } = sysData;
  vi.spyOn(sysEquip, 'getGemCfgById').mockImplementation(id => gems.find(({ refId }) => refId === id));
  vi.spyOn(sysEquip, 'gemsOfType').mockImplementation(part => gems.filter(({ type }) => type === part));
  vi.spyOn(sysEquip, 'getGemMaxLvByType').mockReturnValue(2);
  // Vitest runs a function returned from beforeEach as the cleanup after each test, so no spy
  // reaches the next one.
  return () => void vi.restoreAllMocks();
});

// The lists hold one answer for each of the first three sockets. With two gems of id 1, socket 0
// is full and its gem is no worse, socket 1 is open and empty, socket 2 is closed, and two gems
// are too few to compose. Three of id 2 cannot be composed either, since level 2 is the highest.
test.each<[string, held: Record<number, number>, take: boolean[], replace: boolean[], compose: boolean]>([
  ['nothing', {}, [false, false, false], [false, false, false], false],
  ['a gem for another part', { 3: 1 }, [false, false, false], [false, false, false], false],
  ['one like the one inlaid', { 1: 2 }, [false, true, false], [false, false, false], false],
  ['a better one', { 2: 1 }, [false, true, false], [true, false, false], false],
  ['three that make a better one', { 3: 3 }, [false, false, false], [false, false, false], true],
  ['three of the best', { 2: 3 }, [false, true, false], [true, false, false], false],
])('sockets wait for gems; the bag holds %s', (_, held, take, replace, compose) => {
  const { bag, equipUpgrades } = playerData;
  const heldGems = gems.filter(({ refId }) => held[refId]);
  vi.spyOn(bag, 'getAllEquipGemList').mockReturnValue(heldGems);
  vi.spyOn(bag, 'getAmount').mockImplementation(id => held[id] ?? 0);
  const sockets = [0, 1, 2];
  expect(sockets.map(socket => equipUpgrades.getEquipGemCanTakeRed(HELMET, socket))).toEqual(take);
  expect(sockets.map(socket => equipUpgrades.getEquipGemCanReplaceRed(HELMET, socket))).toEqual(replace);
  // The answer for the whole part has to agree with those for its sockets.
  expect(equipUpgrades.getEquipAllGemCanTakeRed(HELMET)).toBe(take.includes(true));
  expect(equipUpgrades.getEquipAllGemCanReplaceRed(HELMET)).toBe(replace.includes(true));
  expect(equipUpgrades.getCanComposeStoneRed()).toBe(compose);
  // Once the part has lost its levels, nothing can be put in any more.
  equipUpgrades.updateEquipUpgradeInfo(HELMET, { type: HELMET, lv: 4, gems: [1, 0, 0] });
  expect(equipUpgrades.getEquipAllGemCanReplaceRed(HELMET)).toBe(false);
});

test('a part keeps what it has, whatever is worn on it; others have nothing', () => {
  const { equipUpgrades } = playerData;
  const { sysEquip } = sysData;
  // An entry that the table does not know adds nothing.
  expect(equipUpgrades.getRareAttrsByPos(HELMET)).toEqual([sysEquip.rareEntries[0]]);
  // The one inlaid gem is of level 1, hence 10 attack; the zeros in the other sockets count as
  // empty.
  expect([equipUpgrades.getEquipedGemNum(HELMET), equipUpgrades.getShowAttrs()]).toEqual([1, { atk: 10 }]);
  const before = equipUpgrades.getEquipUpgradeFight(HELMET);
  // The record is stored whole, not merged with the old one, so the part also loses its gem here
  // and must still be worth more.
  equipUpgrades.updateEquipUpgradeInfo(HELMET, { type: HELMET, lv: 9, rare: [0] });
  expect(equipUpgrades.getEquipUpgradeFight(HELMET)).toBeGreaterThan(before);
  expect(equipUpgrades.getUpgradeLvByType(2)).toBeUndefined();
  expect([equipUpgrades.getRareAttrsByPos(2), equipUpgrades.getEquipUpgradeFight(2)]).toEqual([[], 0]);
});
