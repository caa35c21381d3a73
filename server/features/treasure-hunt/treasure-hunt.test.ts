/*
 * Plays the treasure hunt through a server in the test's own process and checks its odds, its
 * great reward and its refusals. Requests go out through option, which turns an error into
 * undefined, so that tests can compare plain answers. begin throws the old run away and chooses a
 * reward, which has to happen before the first dig. Two of the tests draw many times and leave the
 * judgement to expectFairDraws.
 */
import { expect, test } from 'vitest';
import { blockAt, COLUMNS, type HuntRecord, ROWS } from '#features/treasure-hunt/rows';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { expectFairDraws, oddsIn } from '#tests/fair-draws';

const HUNT = 3_100_001;
const PICK = 112_006;
/**
 * The expected odds come from the activity's own help text, so the test fails when text and draws
 * part ways.
 */
const { text } = tables.HelpTipsRef.find(
  ({ refId }) => refId === tables.activityGenericTreasureHuntRef![0]!.desc,
)!;
const nameOf = (itemId = 0) => tables.itemRef.find(({ id }) => id === itemId)!.name;

/**
 * Cells as [row, column], row after row from 0, so the last COLUMNS entries are the lowest row.
 */
const board = Array.from(
  { length: ROWS * COLUMNS },
  (_, at) => [Math.floor(at / COLUMNS), at % COLUMNS] as const,
);

function start() {
  const ann = new Friend(startServerInProcess({ seed: 5 }), 'ann');
  ann.player.info.level = 20;
  ann.player.items[PICK] = 100_000;
  const option = (request: object) => {
    const requestContent = JSON.stringify(request);
    const reply = ann.ask('connector.gActivityHandler.onActivityOption', { actId: HUNT, requestContent });
    return reply.errorCode ? undefined : JSON.parse(reply.responseContent!);
  };
  const dig = (i: number, j: number) => option({ opt: 2, i, j });
  /** A new run on the first floor, with its great reward chosen. */
  const begin = () => {
    // The next request then starts from a fresh record, with no dug cells and no fixed choice.
    delete ann.player.activities?.[HUNT];
    option({ opt: 1, floor: 1, rewards: [0] });
    return ann.player.activities[HUNT]!.record as HuntRecord;
  };
  return { ...ann, option, dig, begin };
}

test('cells keep what players are told of the odds', () => {
  const { dig, begin } = start();
  let left: (readonly [number, number])[] = [];
  expectFairDraws({
    odds: oddsIn(text),
    draw() {
      // The lowest row, which ends no floor.
      if (left.length === 0) {
        begin();
        left = board.slice(-COLUMNS);
      }
      return nameOf(dig(...left.pop()!).reward[0].itemId);
    },
  });
});

test('the great reward is as likely below each block, shows with its first cell and comes with the last', () => {
  const { dig, begin } = start();
  expectFairDraws({
    odds: Object.fromEntries(Array.from({ length: 9 }, (_, block) => [block, 100 / 9])),
    draw() {
      const record = begin();
      const [place] = record.rewardInfo[1]!.maxRewardPos;
      expect(place).toBe(-1);
      const first = board.filter(([i, j]) => i < ROWS - 1 && i % 2 === 0 && j % 2 === 0);
      // find digs as it goes and stops at the first block whose answer shows a place, so the
      // blocks after it stay untouched.
      const found = first.find(([i, j]) => dig(i, j).data.rewardInfo[1].maxRewardPos[0] >= 0)!;
      const block = blockAt(...found);
      const others = board.filter(([i, j]) => blockAt(i, j) === block && (i !== found[0] || j !== found[1]));
      const won = others.map(([i, j]) => dig(i, j).maxReward.length);
      // Three cells of the block are left, and the reward comes with the third, not before.
      expect(won).toEqual([0, 0, 1]);
      return String(block);
    },
    draws: 500,
  });
});

test('who digs without a choice, twice, elsewhere or too far gets nothing, and a choice is fixed by the first dig', () => {
  const { option, dig, begin, player } = start();
  expect(dig(0, 0)).toBeUndefined();
  // Refused on the first floor: the same reward twice, an index of 5, no reward at all, and two at
  // once, though floor 3 takes two below.
  expect([[0, 0], [5], [], [0, 1]].map(rewards => option({ opt: 1, floor: 1, rewards }))).toEqual(
    Array(4).fill(undefined),
  );
  const record = begin();
  expect(dig(0, 0)).toBeDefined();
  // Read after the first dig, so that only the refused requests could still change it.
  const picks = player.items[PICK];
  const asked = [
    dig(0, 0),
    dig(7, 0),
    dig(0, 6),
    option({ opt: 4 }),
    option({ opt: 1, floor: 1, rewards: [1] }),
  ];
  expect(asked).toEqual(Array(5).fill(undefined));
  expect(player.items[PICK]).toBe(picks);
  // Later floors are still open to choice.
  expect(option({ opt: 1, floor: 3, rewards: [1, 2] })).toBeDefined();
  expect(record.rewardInfo[3]!.selectRewards).toEqual({ 0: 1, 1: 2 });
});
