/*
 * Sends one request to a `GameServer` that ends in a refusal, a fault or success, and checks that
 * its changes are all undone or all kept. `hasty` touches both players, the shared board and a
 * timer before it calls `end`, and `state` reads those same places before and after.
 */
import { expect, it, vi } from 'vitest';
import { contextOf } from './context';
import { type Feature, refuse, serve } from './feature';
import { features } from './features/index';
import { HandClock } from './hand-clock';
import { giveAll, pay } from './items';
import { GameServer } from './server';
import { everywhere, shared } from './shared';
import { Friend } from './testing/friend';
import { timer } from './timers';

const COIN = 1003;

const board = shared('test board', () => ({ names: [] as string[] }));
/**
 * Counts on from case to case. The last one can expect exactly 2 because the undone ones before it
 * add nothing.
 */
let rings = 0;
const bell = timer('test bell', () => void rings++);

/** Notices what is wrong only when all has been done, if at all. */
const hasty = (end: () => void): Feature => ({
  services: [
    serve('connector.playerHandler.shareFinish', (player, _, context) => {
      pay(player, [COIN, 10]);
      player.gearLooks = { 1: 2 };
      player.info.name = 'somebody else';
      for (const other of context.players.ofArea(player.serverId)) {
        giveAll(other, [[COIN, 1]]);
        contextOf(other).push('onWaitRoomQuit', { id: player.id });
      }
      // Pushes into the array without assigning `names`, so the undo depends on a note taken when
      // the part is read.
      board(context, everywhere).names.push('ann');
      context.after(1, bell, {});
      end();
      return {};
    }),
  ],
});

function fail(): never {
  throw new Error('a fault');
}

it.each([
  ['refused', () => refuse('too late'), true],
  ['broken off by a fault', fail, true],
  ['done', () => {}, false],
])('a request that is %s has changed all or nothing', (_, end, isUndone) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const clock = new HandClock();
  const server = new GameServer({ clock: clock.server, features: [...features, hasty(end)] });
  const [ann, bob] = [new Friend({ server, clock }, 'ann'), new Friend({ server, clock }, 'bob')];
  for (const { player } of [ann, bob]) player.items[COIN] = 100;
  // The names are copied, or a later push would change `before` too.
  const state = () => ({
    coins: [ann.player.items[COIN], bob.player.items[COIN]],
    looks: ann.player.gearLooks,
    name: ann.player.info.name,
    board: [...board(server, everywhere).names],
    told: bob.heard('onWaitRoomQuit').length,
    rings,
  });
  const before = state();

  // Also the second one finds nothing of the first.
  for (let i = 0; i < 2; i++) {
    const { errorCode = 0 } = ann.ask('connector.playerHandler.shareFinish', {});
    expect(errorCode > 0).toBe(isUndone);
  }
  clock.advance(2000);
  // Ann is in the area that gets the coin as well: 100 - 2 × 10 + 2 × 1 = 82. Bob only gains: 100
  // + 2 × 1 = 102.
  const after = { coins: [82, 102], looks: { 1: 2 }, name: 'somebody else', board: ['ann', 'ann'] };
  expect(state()).toEqual(isUndone ? before : { ...after, told: 2, rings: 2 });
});
