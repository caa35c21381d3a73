/*
 * Sends relic requests through a started test client and looks at what is left on the player. A
 * refused request must change neither his items nor his relics, and an unlock must pass over
 * relics that are owned. Each test writes items, relic state and cycles straight onto the player
 * from `start`, then acts through `ask`.
 */
import { expect, it } from 'vitest';
import { relicItemOf } from '#features/relics/items';
import { startTestClient } from '#server/testing/test-client';
import { CycleOperType } from '#state/public-def/counters';
import { ItemIdStatic } from '#state/public-def/items';
import { RELIC_DUST } from '#state/public-def/materials';
import { ageArea } from '#tests/play/unlock';

const { ItemReliqueCoin: COIN } = ItemIdStatic;

function start(level: number) {
  const game = startTestClient();
  game.start();
  const player = game.server.players.list[0]!;
  player.info.level = level;
  ageArea(player, 5);
  // Yields whether the request was accepted. The casts let one helper send different requests, so
  // the compiler does not check a name against its body.
  const ask = (name: string, body: object = {}) =>
    game.accepts(
      `connector.reliqueHandler.${name}` as 'connector.reliqueHandler.reliqueGet',
      body as { type: number },
    );
  return { player, ask };
}

it('refuses what is closed, foreign, in the wrong slot or not paid for, and takes nothing then', () => {
  const young = start(31);
  young.player.items[COIN] = 5;
  expect(young.ask('reliqueGet', { type: 1 })).toBe(false);

  const { player, ask } = start(60);
  Object.assign(player.items, { [COIN]: 4, [RELIC_DUST]: 1000 });
  Object.assign(player.relics, { stars: { 1: 1, 2: 15 }, levels: { 1: 100 }, score: 1000 });
  player.cycles[CycleOperType.Day0_relique_ad] = 3;
  // A deep copy, because the requests work on the same objects: a plain reference would equal
  // itself whatever had changed.
  const before = structuredClone([player.items, player.relics]);
  const plan = (...relics: number[]) => ({ groupId: 0, idList: JSON.stringify(relics) });
  const refused: [string, object?][] = [
    ['reliqueGet', { type: 2 }],
    ['reliqueGet', { type: 3 }],
    ['reliqueGet', { type: 4 }],
    ['reliqueGet', { type: 5 }],
    ['scoreGet'],
    ['reliqueUnlock', { idList: '[3]' }],
    ['reliqueStarUp', { id: 1 }],
    ['reliqueStarUp', { id: 2 }],
    ['reliqueStarUp', { id: 3 }],
    ['reliquePosLvUp', { pos: 1, upLv: 1 }],
    ['reliquePosLvUp', { pos: 2, upLv: 1 }],
    ['reliqueGroupSet', plan(3, 0, 0, 0, 0, 0, 0)],
    ['reliqueGroupSet', plan(0, 1, 0, 0, 0, 0, 0)],
    ['reliqueGroupSet', plan(1)],
    ['reliqueChangeGroupId', { groupId: 5 }],
    ['reliqueSetGroupName', { groupId: 0, sName: '七个字的方案名' }],
  ];
  // The filter keeps the requests that were accepted, so a failure names the ones that got
  // through.
  expect(refused.filter(([name, body]) => ask(name, body))).toEqual([]);
  expect([player.items, player.relics]).toEqual(before);
});

it('unlocks new relics and leaves those that are owned', () => {
  const { player, ask } = start(60);
  Object.assign(player.items, { [relicItemOf(1)]: 2, [relicItemOf(5)]: 2 });
  player.relics.stars = { 1: 4 };
  // Relic 5 is named twice but paid once: its items go from 2 to 1 and it has one star. Relic 1
  // keeps its four stars and both items.
  expect(ask('reliqueUnlock', { idList: '[1,5,5]' })).toBe(true);
  expect(player.relics).toMatchObject({ stars: { 1: 4, 5: 1 }, levels: { 2: 1 } });
  expect([player.items[relicItemOf(1)], player.items[relicItemOf(5)]]).toEqual([2, 1]);
});
