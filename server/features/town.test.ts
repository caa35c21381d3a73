/*
 * Checks on the server of a test client who is told when players enter and leave the town of an
 * area.
 */
import { expect, it, vi } from 'vitest';
import type { Session } from '../session';
import { startTestClient } from '../test-client';
import { inTown } from './town';

it('players of one area see each other come and go, and nobody is alone', () => {
  const game = startTestClient();
  game.start();
  const { server } = game;
  const player = server.players.list[0]!;
  const enter = () => game.answer('area.areaHandler.waitRoomEnter', {})?.list?.map(({ id }) => id) ?? [];
  expect(enter()).toHaveLength(3);
  game.answer('area.areaHandler.waitRoomQuit', {});

  const friend = server.players.enter(99, player.serverId);
  const stranger = server.players.enter(99, player.serverId - 1);
  // Both stand in the town, but the stranger is of another area and must not show up below.
  for (const other of [friend, stranger]) inTown.add(other);
  const told: unknown[] = [];
  const sessionOf = server.sessionOf.bind(server);
  // Pushes to others are recorded with the receiver's id, while the player keeps his real session.
  vi.spyOn(server, 'sessionOf').mockImplementation(other => {
    const push = (name: string) => told.push([name, other.id]);
    return other === player ? sessionOf(player) : ({ push } as unknown as Session);
  });
  expect(enter().slice(3)).toEqual([friend.id]);
  // Entering again without leaving tells nobody, hence the single enter in `told`.
  enter();
  game.api.gameSocket?.exit();
  game.clock.advance(10);
  expect(told).toEqual([
    ['onWaitRoomEnter', friend.id],
    ['onWaitRoomQuit', friend.id],
  ]);
});
