/*
 * Plugs small features of its own into a real server and checks that each kind of hook is called,
 * and how often. `sample` and `rival` are added to the real features by `start`, which also gives
 * the server a hand-moved clock and a storage of JSON text. `Friend` logs a player in, sends his
 * requests and collects the pushes he hears. A restart closes the server and loads a new one from
 * the text, so whatever was not saved is gone, and `player` objects taken before belong to the old
 * server.
 */
import { expect, it } from 'vitest';
import { orderPaid } from '#server/features/payments/index';
import { DAY, dayNumber, dayStart } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { ToplistType } from '#state/public-def/ranks';
import { rechargeType } from '#state/public-def/recharge';
import { TaskConditionType } from '#state/public-def/tasks';
import { unlock } from '#tests/play/unlock';
import { contextOf } from './context';
import { type Feature, serve } from './feature';
import { features } from './features/index';
import { HandClock } from './hand-clock';
import { giveAll, newPieceKey, pieceCame } from './items';
import { RESIDENTS } from './people/residents';
import { GameServer } from './server';
import { everywhere, shared } from './shared';
import type { Storage } from './storage';
import { beginTasks, forgetTasks } from './tasks';
import { Friend } from './testing/friend';
import { timer } from './timers';

const { ItemIdBox, ItemIdCoin, ItemIdGoldEx, ItemIdGoldExLimit } = ItemIdStatic;
const PIECE = 4101;
const BUY = { type: rechargeType.fund, typeId: 7, typeIdEx: 0 };
/**
 * Two opened boxes finish it: the tests open 2 at once and then expect status 2.
 */
const BOXES = {
  taskid: 900,
  type: 2,
  name: '开箱',
  eventConfig: [301, 2],
  rewards: [[ItemIdCoin, 5]],
} as const;

/**
 * Made once for the whole module, as `shared` throws when a name is taken twice. The words
 * themselves lie in `world.shared`, so servers do not mix them.
 */
const words = shared('test words', () => ({ said: [] as string[] }));
/**
 * Its data is an id and a word, not a player: it has to survive JSON, and after a restart the
 * player is another object, found again by id.
 */
const echo = timer('test echo', (world, { id, word }: { id: number; word: string }) => {
  const player = world.players.find(id)!;
  words(world, player).said.push(word);
  contextOf(player).push('onWaitRoomQuit', { id });
});
/**
 * Never emptied between tests, so just one of them may finish the task.
 */
const done: number[] = [];

/** Sells the same kind of goods, but another thing. */
const rival: Feature = {
  goods: {
    [rechargeType.fund]: {
      // Refuses exactly what `BUY` asks for. A price of 6 and not 1 therefore shows that the order
      // went past this feature to `sample`.
      sells: ({ typeId }) => typeId !== BUY.typeId,
      price: () => ({ id: 4, price: 1 }),
      deliver: () => [],
    },
  },
};

/** Uses every slot once. */
const sample: Feature = {
  entered: (_player, { push }) => push('onDailyClear', {}),
  tasks: () => [BOXES],
  taskDone: (_player, { taskid }) => void done.push(taskid),
  keeps: {
    // Makes one change with a key of its own for each piece, so an amount of 2 gives two changes
    // and no entry in `items`.
    [ItemType.ItemTypePiece]: (player, itemId, amount) =>
      Array.from({ length: amount }, () => pieceCame(itemId, { id: newPieceKey(player) })),
  },
  goods: {
    [rechargeType.fund]: {
      price: () => ({ id: 3, price: 6, voucher: 1 }),
      deliver: player => giveAll(player, [[ItemIdBox, 60]]),
    },
  },
  services: [
    serve('connector.playerHandler.shareFinish', (player, _, context) => {
      context.after(5, echo, { id: player.id, word: player.info.name! });
      return {};
    }),
  ],
};

/** A server whose restarts lose nothing but the connections. */
function start(options: ConstructorParameters<typeof GameServer>[0] = {}) {
  // Lives outside the server, so time goes on across restarts.
  const clock = new HandClock();
  let text = '';
  const storage: Storage = {
    // Empty text means a first start: the server then takes its defaults. Parsing gives fresh
    // objects at each load, so nothing passes from server to server by reference.
    load: () => (text ? JSON.parse(text) : undefined),
    save: saved => {
      text = JSON.stringify(saved);
    },
  };
  // `options` come last, so a test that passes `features` replaces the whole list, `rival` and
  // `sample` included.
  const open = () =>
    new GameServer({ clock: clock.server, storage, features: [...features, rival, sample], ...options });
  const game = { clock, server: open(), restart: () => {} };
  // Closing comes first because it writes a save that is still waiting; a server opened before
  // that would load older text. Tests must read `game.server` anew afterwards.
  game.restart = () => {
    game.server.close();
    game.server = open();
  };
  return game;
}

it('what players share and what is to happen later outlives the server', () => {
  const game = start();
  const [ann, bob, far] = [new Friend(game, 'ann'), new Friend(game, 'bob'), new Friend(game, 'far', 20)];
  game.clock.advance(0);
  // Earlier pushes would have come before the login reply.
  expect(ann.heard('onDailyClear')).toHaveLength(1);
  for (const { ask } of [ann, bob, far]) ask('connector.playerHandler.shareFinish', {});
  game.clock.advance(3000);
  game.restart();
  const again = new Friend(game, 'ann');
  // Of an old `player` just the area number is used, so friends from before the restart still
  // serve to look into the new server.
  const saidBy = ({ player }: Friend) => words(game.server, player).said.length;
  expect(saidBy(ann)).toBe(0);
  game.clock.advance(1900);
  expect(saidBy(ann)).toBe(0);
  game.clock.advance(200);
  // The timers were set for 5 s: nothing at 3000 + 1900 = 4900 ms, all three at 5100. Ann and bob
  // share an area and both see 2 words, far sees his own.
  expect([saidBy(ann), saidBy(bob), saidBy(far)]).toEqual([2, 2, 1]);
  expect(words(game.server, everywhere).said).toEqual([]);
  const { totalLen } = again.ask('area.areaHandler.getToplist', { type: ToplistType.stage, endPos: 9 });
  expect(totalLen).toBe(RESIDENTS + game.server.players.ofArea(ann.player.serverId).length);
  // Bob's timer ran too, but its push went to bob, who has not come back.
  expect(again.heard('onWaitRoomQuit')).toEqual([{ id: ann.player.id }]);
  game.restart();
  game.clock.advance(60_000);
  // A timer that has run must not be saved as waiting, or this restart would add words.
  expect(saidBy(ann)).toBe(2);
});

it('pays for each day on which there was no server, as of that day', () => {
  const game = start();
  const ann = new Friend(game, 'ann');
  unlock(ann.player, Functions.ARENA);
  ann.ask('area.arenaHandler.arenaEnemyList', {});
  game.server.close();
  game.clock.advance(3 * DAY * 1000);
  game.restart();
  const { mails = [] } = new Friend(game, 'ann').player;
  const days = mails.filter(({ cfg_id: id }) => id === 110_001).map(({ dt }) => dt);
  // The clock is three days on, so today's start less 2 days is the first midnight after the
  // closing. One mail is due for that midnight and for each of the next two, dated then and not at
  // the restart.
  const tomorrow = dayStart(dayNumber(game.server.now)) - 2 * DAY;
  expect(days).toEqual([tomorrow, tomorrow + DAY, tomorrow + 2 * DAY]);
});

it('players give each other things, there or not', () => {
  const game = start();
  const [ann, bob] = [new Friend(game, 'ann'), new Friend(game, 'bob')];
  bob.leave();
  giveAll(bob.player, [[ItemIdCoin, 5]]);
  // Without a session the push of the progress goes nowhere, but the count itself is kept for his
  // next login.
  contextOf(bob.player).count(TaskConditionType.alone_openBox, 2);
  expect([game.server.isHere(ann.player), game.server.isHere(bob.player)]).toEqual([true, false]);
  const { items, info } = new Friend(game, 'bob').player;
  // 1000 coins from the start and the 5 given while he was away.
  expect([items[ItemIdCoin], info.taskStatus?.[BOXES.taskid]]).toEqual([1005, 2]);
});

it('a won item that is no number goes to the feature that keeps it, one change for each piece', () => {
  const { player } = new Friend(start(), 'ann');
  const rewards = giveAll(player, [[PIECE, 2]]);
  expect(player.items[PIECE]).toBeUndefined();
  const keys = rewards.map(({ primaryKey }) => Number(primaryKey));
  expect(rewards).toMatchObject(keys.map(id => ({ status: 1, context: JSON.stringify({ id }) })));
  // Keys above 2 ** 32 do not fit 32-bit operations, which would cut them.
  expect([new Set(keys).size, Math.min(...keys) > 2 ** 32]).toEqual([2, true]);
});

it('tasks of any feature are counted, rewarded once, and told', () => {
  const { player, ask, heard } = new Friend(start(), 'ann');
  const finish = () => ask('connector.playerHandler.taskFinish', { taskId: BOXES.taskid }).errorCode ?? 0;
  expect(finish()).not.toBe(0);
  ask('connector.equipHandler.openBox', { amount: 2 });
  expect(heard('onTaskUpdate').map(({ taskStatus }) => taskStatus?.[BOXES.taskid])).toContain(2);
  expect(finish()).toBe(0);
  ask('connector.equipHandler.openBox', { amount: 2 });
  // The second round of boxes must not make the reward due again: `done` still holds a single
  // entry.
  expect([finish() > 0, done]).toEqual([true, [BOXES.taskid]]);
  // Once forgotten, the task can begin anew, and it does so at 0 in spite of the four boxes opened
  // before.
  forgetTasks(player, [BOXES]);
  beginTasks(player);
  expect(player.info.taskStatus?.[BOXES.taskid]).toBe(0);
  // The value comes before the key in the call, but the record holds the key first: [1101, 3].
  contextOf(player).reach(TaskConditionType.other_has_skill, 3, 1101);
  expect(heard('onTaskUpdate').at(-1)?.type2Record).toMatchObject([{ records: [1101, 3] }]);
});

it('what was paid for is delivered once, also after a restart', () => {
  const game = start();
  const ann = new Friend(game, 'ann');
  // Looks the player up at each call, as the restart replaces him.
  const boxes = () => game.server.players.list[0]!.items[ItemIdBox];
  const { id = 0, price } = ann.ask('connector.shopHandler.rechargeCreate', BUY);
  const get = (friend: Friend) => friend.ask('connector.shopHandler.rechargeGet', { id }).errorCode ?? 0;
  // Members are worked out from left to right, so the 100 boxes are counted after the refused
  // attempt to fetch an unpaid order.
  expect([price, get(ann) > 0, boxes()]).toEqual([6, true, 100]);
  game.clock.advance(1000);
  expect(ann.heard('onRechargeUnGet')).toEqual([{ ids: [`${id}`] }]);
  expect(ann.ask('connector.shopHandler.rechargeCreate', BUY).errorCode).toBeGreaterThan(0);
  game.restart();
  const [again, bob] = [new Friend(game, 'ann'), new Friend(game, 'bob')];
  game.clock.advance(0);
  expect([again.heard('onRechargeUnGet'), bob.heard('onRechargeUnGet')]).toEqual([[{ ids: [`${id}`] }], []]);
  // Bob cannot fetch ann's order. She can, once: 100 + 60 = 160, and the second try adds nothing.
  expect([get(bob) > 0, get(again), get(again) > 0, boxes()]).toEqual([true, 0, true, 160]);
});

it('where a platform takes the money its word counts, once; vouchers need none', () => {
  const game = start({ hasPlatform: true });
  const { player, ask, heard } = new Friend(game, 'ann');
  const { id = 0 } = ask('connector.shopHandler.rechargeCreate', BUY);
  game.clock.advance(60_000);
  expect(heard('onRechargeUnGet')).toEqual([]);
  // The second word for the same order changes nothing: one push, and a total of 6 instead of 12.
  for (let i = 0; i < 2; i++) orderPaid(game.server, id);
  expect(heard('onRechargeUnGet')).toHaveLength(1);
  expect(player.info.taskConditions?.[TaskConditionType.value_rechargeTotal]).toBe(6);

  const vouchers = () => ask('connector.shopHandler.buyByGoldEx', { ...BUY, typeIdEx: 3 });
  // Both kinds count together against the price of 6: 3 + 2 is too little, and nothing is taken.
  // Later 5 + 2 = 7 is enough and leaves 1.
  Object.assign(player.items, { [ItemIdGoldEx]: 3, [ItemIdGoldExLimit]: 2 });
  expect([vouchers().errorCode! > 0, player.items[ItemIdGoldEx]]).toEqual([true, 3]);
  player.items[ItemIdGoldEx] = 5;
  expect(vouchers().consumeItems).toMatchObject([{ newAmount: 0 }, { newAmount: 1 }]);
  // The 60 boxes are those of the vouchers; the order paid through the platform was never fetched.
  expect(player.items[ItemIdBox]).toBe(160);
});

it('a closed function does nothing and sells nothing, but may tell how things stand', () => {
  // `null` in `otherNeeds` lifts the need for that route, whereas a route left out falls back to
  // `needs`.
  const wings: Feature = {
    needs: Functions.WINGS,
    otherNeeds: { 'connector.playerHandler.lvRewardInfo': null },
    goods: { [rechargeType.fund]: { price: () => ({ id: 3, price: 6 }), deliver: () => [] } },
    services: [
      serve('connector.playerHandler.shareFinish', () => ({})),
      serve('connector.playerHandler.lvRewardInfo', () => ({})),
    ],
  };
  // Those that serve the same.
  const others = features.filter(
    ({ goods, services = [] }) =>
      !goods?.[rechargeType.fund] &&
      !services.some(({ route }) => wings.services!.some(each => each.route === route)),
  );
  const { ask, player } = new Friend(start({ features: [...others, wings] }), 'ann');
  const refused = () =>
    [
      ask('connector.playerHandler.shareFinish', {}),
      ask('connector.shopHandler.rechargeCreate', BUY),
      ask('connector.playerHandler.lvRewardInfo', {}),
    ].map(({ errorCode }) => errorCode !== undefined);
  // The third request is answered even while the function is closed.
  expect(refused()).toEqual([true, true, false]);
  unlock(player, Functions.WINGS);
  expect(refused()).toEqual([false, false, false]);
});

it('two features cannot serve one route', () => {
  const twice = { services: [serve('connector.playerHandler.shareFinish', () => ({}))] };
  // The routes are gathered in the constructor, so the clash shows at the start and not at the
  // first request.
  expect(() => start({ features: [sample, twice] })).toThrow('two features serve');
});
