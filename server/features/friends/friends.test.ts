/*
 * Tests friendship through requests to a server that runs in the process: who can be added, how
 * coins are sent and collected, and what townsfolk do by themselves. Ann and Bob act as two
 * clients, and the clock is moved by hand so that timers and new days come when a test wants them.
 */
import { beforeEach, expect, test } from 'vitest';
import { Relation } from '#features/friends/relation';
import { held } from '#server/items';
import { befriend, relationOf } from '#server/people/friends';
import { townsfolkOf } from '#server/people/townsfolk';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { type InProcess, startServerInProcess } from '#server/testing/in-process';
import { ErrorCodes } from '#startup/error-utils';

const [COIN] = tables.friendRef.friendCoin;

let game: InProcess;
let ann: Friend;
let bob: Friend;

// A new server for each test, so friendships, coins and the clock do not carry over.
beforeEach(() => {
  game = startServerInProcess();
  [ann, bob] = [new Friend(game, 'ann'), new Friend(game, 'bob')];
});

const idOf = ({ player }: Friend) => player.id;
/**
 * Gives 0 when the answer has no error code, so results can be compared as plain numbers.
 */
const add = (asks: Friend, ...ids: number[]) =>
  asks.ask('area.friendHandler.addFriend', { idList: JSON.stringify(ids) }).errorCode ?? 0;

test('nobody becomes a friend who cannot be one', () => {
  const far = new Friend(game, 'far', 20);
  const { invalid_input, friend_applied, friends_full, other_friends_full, blocked } = ErrorCodes;
  // Herself, far, an id that belongs to nobody and an empty list all end the same way.
  expect([add(ann, idOf(ann)), add(ann, idOf(far)), add(ann, 7), add(ann)]).toEqual(
    Array(4).fill(invalid_input),
  );
  // One good id is enough: the repeated id and the unknown 7 do not spoil the request.
  expect([add(ann, idOf(bob), idOf(bob), 7), add(ann, idOf(bob))]).toEqual([0, friend_applied]);
  expect(bob.player.suitors).toEqual([idOf(ann)]);
  expect(bob.heard('onRedPoint').at(-1)?.typeToVal).toMatchObject({ 6: 1 });
  const full = Array.from({ length: tables.friendRef.friendLimit }, (_, i) => 900_000 + i);
  bob.player.friends = full;
  // The same full list gives different errors, depending on who asks.
  expect([add(bob, idOf(ann)), add(ann, idOf(bob))]).toEqual([friends_full, other_friends_full]);
  bob.player.friends = [];
  // Ann's application still waits, so Bob's own request makes them friends at once.
  expect([add(bob, idOf(ann)), relationOf(ann.player, bob.player)]).toEqual([0, Relation.friend]);

  bob.ask('area.friendHandler.addBlack', { targetId: idOf(ann) });
  expect([relationOf(ann.player, bob.player), add(ann, idOf(bob)), add(bob, idOf(ann))]).toEqual([
    ...[Relation.stranger, blocked, invalid_input],
  ]);
});

test('coins are for friends, and each can be sent and collected once a day', () => {
  const send = (friend: Friend, ...ids: number[]) =>
    friend.ask('area.friendHandler.sendCoin', { idList: JSON.stringify(ids) }).errorCode ?? 0;
  const collect = (friend: Friend, ...ids: number[]) => {
    // The difference is measured, so coins held before do not matter.
    const before = held(friend.player, COIN);
    friend.ask('area.friendHandler.getCoin', { idList: JSON.stringify(ids) });
    return held(friend.player, COIN) - before;
  };
  expect(send(ann, idOf(bob))).toBeGreaterThan(0);
  befriend(ann.player, bob.player);
  befriend(bob.player, ann.player);
  // Naming someone twice sends and collects once, hence 10 and not 20, and the second collection
  // finds nothing.
  expect([
    send(ann, idOf(bob), idOf(bob)),
    collect(bob, idOf(ann), idOf(ann)),
    collect(bob, idOf(ann)),
  ]).toEqual([0, 10, 0]);
  expect(send(ann, idOf(bob))).toBeGreaterThan(0);
  // Old friends have not been there for days.
  const { list = [] } = ann.ask('area.friendHandler.getFriends', { startPos: 1, endPos: 100 });
  const away = list.map(({ offlineDt = 0 }) => offlineDt);
  // Bob is here, so he leads with 0; after him offlineDt falls from row to row.
  expect([list[0]!.showInfo?.id, away]).toEqual([idOf(bob), [0, ...away.slice(1).sort((a, b) => b - a)]]);
  expect(away.length).toBeGreaterThan(1);
  game.clock.advance(86_400_000);
  ann = new Friend(game, 'ann');
  bob = new Friend(game, 'bob');
  expect([send(ann, idOf(bob)), collect(bob, idOf(ann))]).toEqual([0, 10]);
});

test('townsfolk who are friends send coins every day, also to who stays overnight', () => {
  const townsman = townsfolkOf(game.server, ann.player)[1]!;
  befriend(ann.player, townsman);
  befriend(townsman, ann.player);
  const collect = () => {
    // A minute is more than the 15 seconds after which townsfolk send their coins.
    game.clock.advance(60_000);
    return ann.ask('area.friendHandler.getCoin', { idList: `[${townsman.id}]` }).errorCode ?? 0;
  };
  expect(collect()).toBe(0);
  // Ann does not log in again; the new day alone must bring the coins.
  game.clock.advance(86_400_000);
  expect(collect()).toBe(0);
});
