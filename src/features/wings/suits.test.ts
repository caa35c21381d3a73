/*
 * Checks suit sets, their texts, summed attributes and decomposing against the server's tables,
 * and that stages give out every piece. Worn pieces are written as suit, position and quality;
 * idOf makes ids of them, and groupingOf builds the shape that suitLines and suitEntries read. A
 * changed table can therefore fail a test as well as changed code.
 */
import { expect, test } from 'vitest';
import { tables } from '#server/tables';
import { contentsOf, stageGifts } from '#tools/tables/gifts';
import type { WingPieceRow } from './rows';
import { suitEntries, suitLines } from './screen/suit-summary';
import { buffsOfSets, plainPiece, totalsOfSchemes, yieldOf } from './values';
import { WingTables } from './wing-lookup';

const sys = new WingTables(tables);
type Piece = [suit: number, position: number, quality: number];
/**
 * Suit 1, position 2, quality 9 gives 190000 + 1000 + 200 + 9 = 191209. A quality of 10 still
 * fits, as two digits are left for it.
 */
const idOf = ([suit, position, quality]: Piece) => 190_000 + suit * 1000 + position * 100 + quality;
const setsOf = (worn: readonly Piece[]) =>
  sys.activeSets(worn.map(idOf)).map(id => {
    const { suitId, number, quality } = sys.getSuitInfoBySetId(id)!;
    return [suitId, number, quality];
  });

const SUN = 1;
const FROST = 2;

// In the second case all four pieces reach 6, so the set of four counts at 6, while the best two
// reach 9, so the pair counts at 9. The order of the sets is checked too.
test.each<[what: string, worn: Piece[], sets: number[][]]>([
  ['one piece does nothing', [[SUN, 1, 8]], []],
  [
    'each number of pieces counts at the quality that all of them reach',
    [
      [SUN, 1, 10],
      [SUN, 2, 9],
      [SUN, 3, 8],
      [SUN, 4, 6],
    ],
    [
      [SUN, 4, 6],
      [SUN, 2, 9],
    ],
  ],
  [
    'a suit without a set of four',
    [1, 2, 3, 4, 5, 6].map((position): Piece => [FROST, position, 7]),
    [
      [FROST, 2, 7],
      [FROST, 6, 7],
    ],
  ],
])('%s', (_, worn, sets) => expect(setsOf(worn)).toEqual(sets));

/** As the holder groups what is worn. */
function groupingOf(worn: readonly Piece[]) {
  // Under each active set stand all worn pieces of its suit by quality, also those that the set
  // doesn't need. Pieces of suits without an active set go into none_suit_list.
  const active = sys.activeSets(worn.map(idOf));
  const suit_equip_list: Record<number, Record<number, number[]>> = {};
  for (const set of active)
    for (const piece of worn)
      if (sys.getSuitInfoBySetId(set)!.suitId === piece[0]) {
        suit_equip_list[set] ??= {};
        suit_equip_list[set][piece[2]] = [...(suit_equip_list[set][piece[2]] ?? []), idOf(piece)];
      }
  const suits = active.map(set => sys.getSuitInfoBySetId(set)!.suitId);
  const none_suit_list = worn
    .filter(([suit]) => !suits.includes(suit))
    .map(piece => ({ equip_id: idOf(piece), quality: piece[2], suitId: piece[0] }));
  return { suit_equip_list, none_suit_list };
}

test('three pieces of mixed qualities lack one for four, at the lowest of their qualities', () => {
  const grouping = groupingOf([
    [SUN, 1, 9],
    [SUN, 2, 8],
    [SUN, 3, 7],
    [FROST, 4, 6],
  ]);
  // The best two of 9, 8 and 7 both reach 8, so the pair is active at 8. A set of four would take
  // in the 7, so it is pending at 7 with three of four. The lone piece of the other suit comes
  // last.
  const [active, pending, single] = suitLines(grouping, sys);
  expect(active).toContain(`【已激活(2/2)】</color>${sys.getSuitInfoById(SUN, 2, 8)!.des2}`);
  expect(pending).toContain(`【未激活(3/4)】</color>${sys.getSuitInfoById(SUN, 4, 7)!.des2}`);
  expect(single).toContain(`【未激活(1/2)】</color>${sys.getSuitInfoById(FROST, 2, 6)!.des2}`);
  expect(suitEntries(grouping, sys).map(({ num, maxNum, setCfg }) => [setCfg.suitId, num, maxNum])).toEqual([
    [SUN, 3, 6],
    [FROST, 1, 6],
  ]);
});

test('who has the set of four with a better piece in it is not told that it lacks one', () => {
  const four = (qualities: number[]) => groupingOf(qualities.map((quality, i) => [SUN, i + 1, quality]));
  // Only one piece reaches 9 here, and the set of four is complete at 8.
  expect(suitLines(four([9, 8, 8, 8]), sys).join()).not.toContain('未激活');
  // Three pieces reach 9, so a set of four at 9 lacks one, although the set at 8 is complete.
  const pending = suitLines(four([8, 9, 9, 9]), sys).at(-1);
  expect(pending).toContain(`【未激活(3/4)】</color>${sys.getSuitInfoById(SUN, 4, 9)!.des2}`);
});

test('a set that two schemes have gives its attributes twice and its buff once', () => {
  const [pair, six] = [2, 6].map(number => sys.getSuitInfoById(SUN, number, 8)!);
  const scheme = { worn: [], suitIdList: [pair!.id, six!.id] };
  const [[id, num]] = pair!.attribute as [[number, number]];
  // The sum holds the pair's attribute twice and nothing from the set of six.
  expect(totalsOfSchemes([scheme, scheme], sys)).toEqual([{ id, num: 2 * num }]);
  expect(buffsOfSets([six!.id, pair!.id, six!.id], sys)).toEqual(six!.buff);
});

test('a piece whose row tells no sub-attributes has none, and room for three', () => {
  // Taking the two fields out leaves a row that lacks them altogether, not one with empty values.
  const [{ subAttri, subAttriNumber, ...row }] = tables.WingWatchRef as [WingPieceRow];
  const plain = new WingTables({ ...tables, WingWatchRef: [row] });
  expect([plain.mostSubs(row), plain.getAllSubAttrByEquips([row.id]), plain.getRarityMaxAttrList()]).toEqual([
    ...[3, {}, []],
  ]);
});

test('decomposing gives back a part of the material, also below a whole piece of it', () => {
  const piece = plainPiece(idOf([SUN, 1, 6]));
  const { DecomposeToObtain: own } = sys.getWingEquipCfg(piece.equip_id)!;
  const spent = sys.getCostNumByUpLevel(5, 6);
  // The share is rounded down before it is added: 7 spent would give 5.6 and so 5.
  expect([yieldOf(piece, sys), yieldOf({ ...piece, level: 5 }, sys)]).toEqual([
    own,
    own + Math.floor(spent * 0.8),
  ]);
});

test('stages give every piece, up to the best', () => {
  const won = contentsOf(stageGifts(tables), tables);
  const lost = tables.WingWatchRef.filter(({ id }) => !won.has(id));
  // Comparing names and not a count makes a failure list the pieces that no stage gives.
  expect(lost.map(({ name, quality }) => `${name} ${quality}`)).toEqual([]);
});
