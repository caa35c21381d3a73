/*
 * Sends artifact requests through a test friend to a server in the same process and looks only at
 * whether the answers carry an error code. One long list of requests has to be refused without any
 * change to items or artifacts. Then the missing items are supplied and a few requests succeed, in
 * an order where some answers depend on the ones before.
 */
import { expect, it } from 'vitest';
import { ARTIFACT_DUST, soulItemOf } from '#features/artifacts/items';
import type { GameRoute } from '#messages/game-route';
import { giveAll } from '#server/items';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { ageArea } from '#tests/play/unlock';

type Ask = [method: string, body?: object];
type AnyRoute = (typeof GameRoute)['connector_godEquipHandler_onGodEquipUnlock'];

function start(level: number) {
  const { player, ask } = new Friend(startServerInProcess(), 'ann');
  player.info.level = level;
  ageArea(player, 13);
  // True when the answer has no errorCode. The methods are plain strings here, so one route type
  // stands in for all of them.
  const accepts = ([method, body = {}]: Ask) =>
    !ask(`connector.godEquipHandler.${method}` as AnyRoute, body as never).errorCode;
  return { player, accepts };
}

const CROWN = 101;
const CROWN_CORE = 25_011;

it('refuses what is closed, locked, unknown or not paid for, and takes nothing then', () => {
  const young = start(27);
  young.player.items[ARTIFACT_DUST] = 99;
  expect(young.accepts(['onGodEquipUpgrade', { iType: 1 }])).toBe(false);

  const { player, accepts } = start(60);
  player.items[CROWN_CORE] = 9;
  giveAll(player, [[soulItemOf(1, 2), 1]]);
  // The first request brings what the level has opened elsewhere.
  accepts(['onGodEquipUpgrade', { iType: 1 }]);
  // The handlers change these objects in place, so a deep copy is needed for the comparison after
  // the refusals.
  const before = structuredClone([player.items, player.artifacts]);
  const refused: Ask[] = [
    ['onGodEquipUpgrade', { iType: 1 }],
    ['onGodEquipUpgrade', { iType: 2 }],
    ['onGodEquipUpgrade', { iType: 3 }],
    ['onGodEquipUnlock', { id: CROWN }],
    ['onGodEquipUnlock', { id: 1 }],
    ['onGodEquipUpStar', { id: CROWN }],
    ['onGodEquipSwitch', { id: CROWN }],
    ['onGodEquipSwitch', { id: 2 }],
    ['onGodEquipBuffer', { id: CROWN }],
    ['onSkillLevelUp'],
    ['replaceSoulRef', { type: 1, lv: 1 }],
    ['replaceSoulRef', { type: 7, lv: 1 }],
    ['upgradeSoulRef', { type: 1 }],
    ['mergeSoulRef', { type: 1 }],
  ];
  expect(refused.filter(accepts)).toEqual([]);
  expect([player.items, player.artifacts]).toEqual(before);

  player.items[CROWN_CORE] = 30;
  expect(accepts(['onGodEquipUnlock', { id: CROWN }])).toBe(true);
  // c_buff was still 0, so the first artifact unlocked goes into use by itself.
  expect(player.artifacts.c_buff).toBe(CROWN);
  // The artifact now stands at star 1, while an unlock expects star 0.
  expect(accepts(['onGodEquipUnlock', { id: CROWN }])).toBe(false);
  // One stone of type 1 and level 2 was given above, so it can be worn. Upgrading it would need a
  // second one of the same level.
  expect(accepts(['replaceSoulRef', { type: 1, lv: 2 }])).toBe(true);
  expect(accepts(['upgradeSoulRef', { type: 1 }])).toBe(false);
});
