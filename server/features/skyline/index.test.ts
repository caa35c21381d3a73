/*
 * Plays the board through the activity request on a server in the same process, then compares the
 * player's items and record. `startBoard` gives a player with chosen items and an `option` that
 * returns the decoded reply, or undefined when the request was refused. The server starts from a
 * fixed seed.
 */
import { expect, it, test } from 'vitest';
import type { SkylineRecord } from '#features/skyline/rows';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { ageArea } from '#tests/play/unlock';

const SKYLINE = 3_400_001;
const DIE = 112_008;
const CHOSEN_DIE = 112_009;

function startBoard(items: Record<number, number>) {
  const process = startServerInProcess({ seed: 7 });
  const friend = new Friend(process, 'ann');
  const { player } = friend;
  player.info.level = 20;
  ageArea(player, 35);
  Object.assign(player.items, items);
  const option = (actId: number, request: object) => {
    const body = { actId, requestContent: JSON.stringify(request) };
    const reply = friend.ask('connector.gActivityHandler.onActivityOption', body);
    return reply.errorCode ? undefined : JSON.parse(reply.responseContent!);
  };
  const recordOf = <Record>(actId: number) => player.activities[actId]!.record as Record;
  return { option, recordOf, player };
}

it.each<[what: string, request: object]>([
  ['a face that no die has', { opt: 2, dot: 7 }],
  ['no face', { opt: 2, dot: 0 }],
  ['a reward that is too far away', { opt: 3, id: 5 }],
  ['a task that is not done', { opt: 4, id: 1 }],
  ['a row that does not exist', { opt: 3, id: 99 }],
])('who asks for %s gets nothing and pays nothing', (_, request) => {
  const { option, player } = startBoard({ [DIE]: 5, [CHOSEN_DIE]: 5 });
  // A deep copy, since a reference to the live items would change along with them and the
  // comparison could not fail.
  const before = structuredClone(player.items);
  expect(option(SKYLINE, request)).toBeUndefined();
  expect(player.items).toEqual(before);
});

test('all faces are equally likely, buildings grow, and each reward is paid once', () => {
  const { option, recordOf, player } = startBoard({ [DIE]: 3000 });
  const dots = Array.from({ length: 3000 }, () => option(SKYLINE, { opt: 1 }).dot as number);
  for (let face = 1; face <= 6; face++) {
    const times = dots.filter(dot => dot === face).length;
    // 3000 rolls over 6 faces make 500 each on average, and up to 99 more or fewer are accepted.
    expect(Math.abs(times - 500)).toBeLessThan(100);
  }
  const record = recordOf<SkylineRecord>(SKYLINE);
  // The piece starts on square 0, so its place is the sum of the dots, wrapped at 24.
  expect(record.pos).toBe(dots.reduce((sum, dot) => sum + dot, 0) % 24);
  // So many rolls bring each of the 24 buildings to its highest level, 4, where growth stops.
  expect(record.buildLv).toBe(24 * 4);
  expect(player.items[DIE]).toBe(0);
  expect(option(SKYLINE, { opt: 3, id: 1 })).toBeTruthy();
  expect(option(SKYLINE, { opt: 3, id: 1 })).toBeUndefined();
});
