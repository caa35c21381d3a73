/*
 * Lets three friends, one of them from another area, enter the town, and compares the lists and
 * pushes that they get.
 */
import { expect, it } from 'vitest';
import { townsfolkOf } from '#server/people/townsfolk';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';

it('players of one area see each other come and go, and nobody is alone', () => {
  const game = startServerInProcess();
  const [me, friend] = [new Friend(game, 'me'), new Friend(game, 'friend')];
  const stranger = new Friend(game, 'stranger', me.player.serverId - 1);
  const enter = ({ ask }: Friend) =>
    ask('area.areaHandler.waitRoomEnter', {}).list?.map(({ id }) => id) ?? [];
  expect(enter(me)).toHaveLength(3);
  const { server, clock } = game;
  const townsfolk = townsfolkOf(server, me.player);
  expect(enter(me)).toEqual(townsfolk.filter(server.isHere).map(({ id }) => id));
  // Each of them has been away for so many minutes, 0 for who is there.
  const away = townsfolk.map(({ leftTime }) => Math.floor((clock.server.now() - leftTime) / 600_000));
  // 600_000 ms are ten minutes, so 0 also stands for somebody who left less than ten minutes ago:
  // four zeros, though three are listed as here.
  expect(away.sort()).toEqual([0, 0, 0, 0, 1, 2]);
  me.ask('area.areaHandler.waitRoomQuit', {});

  for (const other of [friend, stranger]) enter(other);
  // The first three are townsfolk; after them come the real players of the area.
  expect(enter(me).slice(3)).toEqual([friend.player.id]);
  // Entering twice is announced once: the friend hears of a single arrival.
  enter(me);
  me.leave();
  const told = ({ heard }: Friend) => [
    heard('onWaitRoomEnter').map(({ info }) => info?.id),
    heard('onWaitRoomQuit').map(({ id }) => id),
  ];
  expect([friend, stranger].map(told)).toEqual([
    [[me.player.id], [me.player.id]],
    [[], []],
  ]);
});
