/*
 * Plays the mine through requests to a server in the same process and looks straight at the player
 * it keeps. The tests cover refusals, the making of pickaxes, tools and automatic digging, the
 * report of boxes, and treasures that span two rows. The ground comes from luck, so they check
 * rules that hold for any ground, or write the cells themselves. The mine is empty until it is
 * first looked at, which is why onResInfo is asked before the cells are used.
 */
import { expect, it } from 'vitest';
import { BombId, DrillId, HammerId } from '#features/mine/items';
import { canClickMine, indexAt, isTreasure, lightFromAbove, MineType } from '#features/mine/rules';
import type { RouteName } from '#messages/routes';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { TaskConditionType } from '#state/public-def/tasks';
import { ageArea } from '#tests/play/unlock';

function start() {
  const process = startServerInProcess();
  const friend = new Friend(process, 'ann');
  const { player, ask } = friend;
  // Set before any request, because the server makes no ground for a player to whom the mine is
  // closed.
  player.info.level = 30;
  ageArea(player, 6);
  const accepts = (method: string, body: object = {}) =>
    !ask(`connector.homeResHandler.${method}` as RouteName, body as never).errorCode;
  /** Cells that a pickaxe reaches. */
  const open = () => {
    // Read anew at each call, since the server puts another array in place when the grid moves.
    const { cells, depth } = player.mine;
    const lit = lightFromAbove(cells, depth);
    return cells.filter((cell, i) => lit[i] && canClickMine(cell));
  };
  return { ...process, player, ask, heard: friend.heard, accepts, open };
}

it('the player digs as long as there are pickaxes; these come back with time', () => {
  const { player, ask, accepts, open, clock } = start();
  expect(ask('connector.homeResHandler.onResInfo', {})).toMatchObject({ gaoziMax: 30, time: 0 });
  expect(player.items[HammerId]).toBe(30);
  // A deep copy, as the server changes these objects in place and a mere reference would always
  // look equal.
  const before = structuredClone([player.items, player.mine]);
  // In order: two columns outside the grid, a tool the player does not hold, an unknown tool,
  // digging without the card, a video beyond the three, a record that is too short, and one that
  // cannot be read.
  const refused: [string, object][] = [
    ['onClick', { x: 7, y: 1 }],
    ['onClick', { x: 0, y: 1 }],
    ['onUseTool', { x: 1, y: 1, item: 1 }],
    ['onUseTool', { x: 1, y: 1, item: 3 }],
    ['onAuto', {}],
    ['onAdReward', { type: 4 }],
    ['onCellRecord', { allstate: '[1,1]' }],
    ['onCellRecord', { allstate: '[' }],
  ];
  // Comparing the list with an empty one shows in a failure which requests were wrongly accepted.
  expect(refused.filter(([method, body]) => accepts(method, body))).toEqual([]);
  expect([player.items, player.mine]).toEqual(before);

  while (player.items[HammerId]! > 0) {
    // Treasures are passed over because they cost no pickaxe; the last open cell leads downwards
    // fastest.
    const { x, y } = open().findLast(({ type }) => !isTreasure(type))!;
    expect(accepts('onClick', { x, y })).toBe(true);
  }
  expect(player.mine.depth).toBeGreaterThan(10);
  expect(player.info.taskConditions?.[TaskConditionType.value_homeResLevel]).toBe(player.mine.depth);
  const { x, y } = open().find(({ type }) => !isTreasure(type))!;
  expect(accepts('onClick', { x, y })).toBe(false);
  clock.advance(3600 * 1000);
  ask('connector.homeResHandler.onResInfo', {});
  // One pickaxe takes ten minutes, so an hour makes 6. Nine more hours would make 54, but the
  // making stops at 30 and the time goes back to 0.
  expect(player.items[HammerId]).toBe(6);
  clock.advance(9 * 3600 * 1000);
  expect(ask('connector.homeResHandler.onResInfo', {})).toMatchObject({ time: 0 });
  expect(player.items[HammerId]).toBe(30);
});

it('tools clear what they strike, and the card digs by itself', () => {
  const { player, ask, accepts, open } = start();
  ask('connector.homeResHandler.onResInfo', {});
  Object.assign(player.items, { [DrillId]: 1, [BombId]: 1 });
  const { changeList = [], newRow = [] } = ask('connector.homeResHandler.onUseTool', { x: 2, y: 3, item: 2 });
  expect(new Set(changeList.map(({ col }) => col))).toEqual(new Set([2]));
  // Rows come only once the depth is past 4, and they come whole, six cells each.
  expect([player.mine.depth > 4, newRow.length % 6]).toEqual([true, 0]);
  const { cells } = player.mine;
  const lit = lightFromAbove(cells, player.mine.depth);
  // Tools also work on cells that no light has reached.
  const dark = cells.find((_, i) => !lit[i]);
  expect(dark).toBeDefined();
  expect(accepts('onUseTool', { x: dark!.x, y: dark!.y, item: 1 })).toBe(true);
  expect(open().length).toBeGreaterThan(0);
  // The bomb is spent, but another may have been dug up meanwhile, so one may be left.
  expect([player.items[DrillId], player.items[BombId]! <= 1]).toEqual([0, true]);
  expect(player.mine.cells).toHaveLength(48);
  // After the grid has moved, the coordinates must still fit the place in the array.
  for (const [i, { x, y }] of player.mine.cells.entries()) expect(indexAt(x!, y!)).toBe(i);

  // The time of buying is in seconds, while loginTime is in milliseconds.
  player.privileges = {
    [PRIVILEGE_CARD_ID.RES_CARD]: { buyTime: Math.floor(player.loginTime / 1000), buyReward: 0, buyCount: 1 },
  };
  player.items[HammerId] = 20;
  const { depth } = player.mine;
  expect(accepts('onAuto', { type: 1 })).toBe(true);
  expect(player.mine.depth).toBeGreaterThan(depth);
});

it('boxes of an event that are opened together are told of once', () => {
  const { player, ask, heard } = start();
  ageArea(player, 12);
  ask('connector.homeResHandler.onResInfo', {});
  for (const cell of player.mine.cells) {
    const box = { type: MineType.Mine_Normal, reward: 1, count: 1 };
    // Only the first row holds boxes and the rest is empty, so whatever is counted comes from that
    // row.
    Object.assign(cell, cell.y === 1 ? box : { reward: 0, count: 0 });
  }
  player.items[BombId] = 1;
  ask('connector.homeResHandler.onUseTool', { x: 3, y: 1, item: 1 });
  // The bomb reaches five of the six boxes, and they arrive as a single message with a count of 5.
  expect(heard('onSystemActiveEvent')).toMatchObject([{ count: 5 }]);
});

it('treasures come whole', () => {
  const { player, ask, accepts, open } = start();
  ask('connector.homeResHandler.onResInfo', {});
  // For each treasure, the pieces seen so far, with one bit for each chunk number.
  const seen = new Map<string, number>();
  // More than the 300 rounds can use, as a click costs one pickaxe at most.
  player.items[HammerId] = 400;
  for (let i = 0; i < 300; i++) {
    for (const { type, chunk, x, y } of player.mine.cells)
      if (isTreasure(type)) {
        const row = type === MineType.Mine_Speical_1 ? Math.ceil(chunk! / 3) : Math.ceil(chunk! / 4);
        // Both rows give the same key: an upper row at depth 7 gives 7 - 1 = 6, and the lower one
        // at depth 8 gives 8 - 2 = 6.
        const key = `${type} ${player.mine.gone + y! - row}`;
        seen.set(key, (seen.get(key) ?? 0) | (1 << chunk!));
        expect(x).toBeLessThanOrEqual(6);
      }
    const { x, y } = open().at(-1)!;
    accepts('onClick', { x, y });
  }
  // Bit 0 stays empty because chunks count from 1: the masks are those of the chunks 1 to 6 and 1
  // to 8.
  const [whole3, whole4] = [0b1111110, 0b111111110];
  // Without some treasures the check below would hold for an empty list.
  expect(seen.size).toBeGreaterThan(2);
  // Of the last one only the upper half may have come.
  expect([...seen.values()].slice(0, -1).every(mask => mask === whole3 || mask === whole4)).toBe(true);
});
