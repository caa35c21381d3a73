/*
 * Tests the texts, attributes, dots and unlocking of relics. Text and talent functions get their
 * input directly, while tests of the player's state go through own, which starts a player with
 * given stars, bag items and one slot of plan 0, and hands back his ReliqueData. The request to
 * unlock is replaced by a spy, so its arguments can be compared. The last test holds the help text
 * against the tables.
 */
import { expect, test, vi } from 'vitest';
import { tables } from '#server/tables';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { RELIC_DUST } from '#state/public-def/materials';
import { startPlayer } from '#tests/player-stage';
import { guaranteeText } from './draw/relique-lucky-draw-view';
import { relicItemOf } from './items';
import type { RelicStarRow } from './rows';
import { SysRelique } from './sys-relique';
import { highlighted } from './talent-text';
import { talentAttributes } from './values';

// The first number of an effect is not printed: #{1} takes the entry after it, so 1500 gives 1.50%
// and 50 stays 50. The third row shows that another first number changes the form, as 150000
// becomes a plain 1.5.
test.each([
  { effect: [1, 1500, 2000], text: '<b><color=#c7712c>1.50%</color></b> <b><color=#c7712c>2%</color></b>' },
  { effect: [1, 50, -150], text: '<b><color=#c7712c>50</color></b> <b><color=#c7712c>-0.15%</color></b>' },
  { effect: [50_019, 50, 150_000], text: '<b><color=#c7712c>50</color></b> 1.5' },
])('a talent with $effect', ({ effect, text }) => {
  expect(highlighted('#{1} #{2}', effect as [number, ...number[]])).toBe(text);
});

test('a talent raises an attribute where the list of its buff is empty', () => {
  // The copied row is the only star row in the tables of this test and its buff list is empty, so
  // the expected pair can come from extraAttr alone.
  const row = { ...tables.reliqueStarRef[0]!, id: 1, buffEffect: [], extraAttr: [6, 500] };
  const relics = new SysRelique({ ...tables, reliqueStarRef: [row as unknown as RelicStarRow] });
  expect(talentAttributes({ levels: {}, stars: { 1: 1 }, worn: [1] }, relics)).toEqual([[6, 500]]);
});

test('the guarantee tells how many draws are left, until the next one is certain', () => {
  // Takes the colour tags out, so the test compares what the player reads.
  const plain = (left: number) => guaranteeText(left).replace(/<[^>]*>/g, '');
  expect(plain(2)).toBe('再寻找2次,必定出现(史诗)品质以上符文');
  expect(plain(0)).toBe('下次,必定出现(史诗)品质以上符文');
});

/**
 * Slot 1 is open at level 1 and the others are closed. worn is the relic in slot 1 of plan 0,
 * where 0 leaves it empty; the plans are passed as JSON text, as the server sends them.
 */
function own(idStars: Record<number, number>, items: Record<number, number> = {}, worn = 0) {
  startPlayer({
    playerInfo: { playerId: 1, level: 40, roleType: 1 },
    bagItems: Object.entries(items).map(([itemId, amount]) => ({ itemId: Number(itemId), amount })),
    reliqueInfo: { idStars, idLvs: { 1: 1 }, allGroup: JSON.stringify({ 0: [worn, 0, 0, 0, 0, 0, 0] }) },
  });
  return playerData.reliqueData;
}

// The first row is the base. Each further row changes one thing, the slot, the material or the
// spare copy, and must move exactly one of the three results.
test.each([
  { name: 'nothing to do', worn: 1, items: {}, wear: false, strengthen: false, star: 0 },
  { name: 'an empty slot', worn: 0, items: {}, wear: true, strengthen: false, star: 0 },
  { name: 'material', worn: 1, items: { [RELIC_DUST]: 100 }, wear: false, strengthen: true, star: 0 },
  {
    name: 'the same relic again',
    worn: 1,
    items: { [relicItemOf(1)]: 1 },
    wear: false,
    strengthen: false,
    star: 1,
  },
])('what waits in a slot: $name', ({ worn, items, wear, strengthen, star }) => {
  const relics = own({ 1: 1 }, items, worn);
  expect([relics.getEquipFuwenRedByGroup(0, 1), relics.getAllRedByType(1)]).toEqual([wear, strengthen]);
  expect(relics.getCanUpStarReliqueId(1)).toBe(star);
});

test('a new relic among the items is unlocked once, an owned one only counts as an item', async () => {
  const relics = own({ 1: 1 });
  const unlock = vi.spyOn(gameApi.reliqueApi, 'unlock').mockResolvedValue({ consumeItems: [] });
  const won = (...ids: number[]) => ids.map(id => ({ itemId: relicItemOf(id), amount: 1 }));
  // Three steps: an owned relic asks for nothing, a loss of relic 5 asks for nothing, and a gain
  // of 1, 5 and 5 asks for 5 alone, once.
  relics.autoUnLockRelique(won(1));
  relics.autoUnLockRelique([{ itemId: relicItemOf(5), amount: -1 }]);
  relics.autoUnLockRelique(won(1, 5, 5));
  // Stars are set after the awaited reply, so the test has to let pending promises run before it
  // reads them.
  await Promise.resolve();
  expect(unlock.mock.calls).toEqual([[[5]]]);
  // Relic 5 starts with one star, and slot 2, which was closed, is opened by it at level 1.
  expect([relics.getReliqueStarLv(5), relics.getReliqueLV(2)]).toEqual([1, 1]);
});

test('the help names the numbers that count', () => {
  const { HelpTipsRef, reliqueCfgRef } = tables;
  // The help holds the number as written text, so a changed protectNum fails here until the text
  // follows.
  const help = HelpTipsRef.find(({ refId }) => refId === 2035)!;
  expect(help.text).toContain(`每${reliqueCfgRef.protectNum}次寻找`);
});
