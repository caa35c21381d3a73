/*
 * Checks which drops automatic opening keeps and which it sells, for a player who wears one piece
 * and holds five arena tickets. Before each test the player is set up anew with two drops; the
 * tests then write into the live settings and compare the whole judgement. The second test covers
 * the stop at full tickets, which overrides the other wishes.
 */
import { beforeEach, expect, test } from 'vitest';
import type { EquipRecord } from '#messages/records/equipment';
import { playerData } from '#state/player-data';
import { AttrNames } from '#state/public-def/attributes';
import { put } from '#state/testing/stage';
import { startPlayer } from '#tests/player-stage';
import { equipJudgment, equipJudgmentNew } from './judgement';
import type { AutoSettings } from './settings';

const { atk, cri, doe } = AttrNames;
const WORN: EquipRecord = { id: 1, equip_id: 101, quality: 3, slot: 1, attr: { [atk]: 100 } };
const weak: EquipRecord = { id: 2, equip_id: 101, quality: 4, attr: { [atk]: 50, [cri]: 10 } };
const strong: EquipRecord = { id: 3, equip_id: 101, quality: 2, attr: { [atk]: 500, [cri]: 10, [doe]: 10 } };

beforeEach(() => {
  startPlayer({ equips: [WORN], bagItems: [{ itemId: 1004, amount: 5 }] });
  // The judgement hands combatCompare nothing but an id, so the drops go into the player's data
  // before they are judged.
  playerData.equip.drawEquip([weak, strong]);
  put({ arenaData: undefined });
});

const anyOf = (id1: number, id2 = -1) => ({ id1, id2 });

// A group that does not take part becomes an empty list, which holds for every drop. With and_or
// false that alone is enough, so the last row sells nothing although weak lacks doe.
test.each<[string, Partial<AutoSettings>, sold: number[]]>([
  ['all is kept', { CP: false }, []],
  ['a quality', { CP: false, quality: 3 }, [3]],
  ['only what is better', {}, [2]],
  ['better, and of a quality', { quality: 3 }, [2, 3]],
  ['one attribute', { CP: false, stats1: anyOf(doe), stats1Type: true }, [2]],
  ['two attributes', { CP: false, stats1: anyOf(cri, doe), stats1Type: true }, [2]],
  ['a group that does not take part', { CP: false, stats1: anyOf(doe) }, []],
  [
    'one of two groups',
    { CP: false, and_or: false, stats1: anyOf(doe), stats2: anyOf(cri), stats1Type: true, stats2Type: true },
    [],
  ],
  [
    'a group or one that does not take part',
    { CP: false, and_or: false, stats1: anyOf(doe), stats1Type: true },
    [],
  ],
])('keeps: %s', (_, settings, sold) => {
  Object.assign(playerData.role.getAutoData(), settings);
  expect(equipJudgment([weak, strong])).toEqual({ bool: sold.length < 2, idlist: sold, type5: true });
});

test('with full arena tickets everything is kept, if the player wants to stop then', () => {
  put({ arenaData: { maxTickets: 5 } });
  const settings = playerData.role.getAutoData();
  // Quality 9 rejects weak, whose quality is 4, so only the full tickets, 5 of 5, can keep it.
  Object.assign(settings, { quality: 9, scroll: true });
  expect(equipJudgment([weak])).toEqual({ bool: true, idlist: [], type5: true });
  expect(equipJudgmentNew([weak])).toEqual({ bool: true, idlist: [], type5: true });
  put({ arenaData: { maxTickets: 6 } });
  expect(equipJudgment([weak])).toEqual({ bool: false, idlist: [2], type5: false });
  settings.scroll = false;
  expect(equipJudgment([weak])).toEqual({ bool: false, idlist: [2], type5: true });
});
