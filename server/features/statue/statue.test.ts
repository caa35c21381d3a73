/*
 * Sends the statue's requests to a server in process and checks which are accepted. First comes a
 * list of requests that must all fail without touching bag or statue, and then one prayer is
 * followed from payment to settling. The steps build on each other: the bag is refilled between
 * prayers, so that a refusal has the intended cause and not an empty bag.
 */
import { expect, it } from 'vitest';
import { lineOf } from '#features/statue/lines';
import type { GameRoute } from '#messages/game-route';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { DAY } from '#startup/game-calendar';
import { ageArea } from '#tests/play/unlock';

type Ask = [method: string, body: object];
/**
 * Method names are put together at run time, so the type of one route stands in for all of them.
 */
type AnyRoute = (typeof GameRoute)['connector_homePrayNewHandler_onPray'];

const line = (index: number, lock: number) =>
  lineOf({ index, attrId: 5, attrVal: index === 1 ? 1e6 : 1, qulity: 2, lock });

it('refuses a fifth lock, closed libraries, and whatever cannot be settled, raised or paid', () => {
  const process = startServerInProcess();
  const { clock } = process;
  const { player, ask } = new Friend(process, 'ann');
  const accepts = ([method, body]: Ask) =>
    !ask(`connector.homePrayNewHandler.${method}` as AnyRoute, body as never).errorCode;
  player.info.level = 60;
  ageArea(player, 4);
  // One short of the 50 that the prayer below is accepted with.
  player.items[60_101] = 49;
  player.statue.lv = 10;
  player.statue.schemeInfo = [{ id: 1, type: 0, detail: [1, 2, 3, 4, 5].map(i => line(i, Number(i < 5))) }];
  // Copied in depth, because the server changes these same objects.
  const before = structuredClone([player.items, player.statue]);
  const refused: Ask[] = [
    ['onChangeItemStatus', { id: 1, index: 5, iStatus: 1 }],
    ['onChangeItemStatus', { id: 1, index: 1, iStatus: 2 }],
    ['onChangeItemStatus', { id: 2, index: 1, iStatus: 1 }],
    ['onPray', { id: 1, type: 1 }],
    ['onPray', { id: 1, type: 3 }],
    ['onPray', { id: 2, type: 1 }],
    ['onPray', { id: 9, type: 1 }],
    ['onPrayConfirm', { id: 1, code: 1 }],
    ['onPrayRefine', { id: 1, index: 1 }],
    ['onPrayLevelUp', { num: 0 }],
    ['onPrayLevelUp', { num: 1 }],
  ];
  // Lists the requests that were wrongly accepted, so a failure names them.
  expect(refused.filter(accepts)).toEqual([]);
  expect([player.items, player.statue]).toEqual(before);

  player.items[60_101] = 50;
  expect(accepts(['onPray', { id: 1, type: 1 }])).toBe(true);
  // Only the unlocked place was rolled.
  expect(player.statue.newSchemeInfo.map(({ detail }) => detail.map(({ index }) => index))).toEqual([[5]]);
  // Refilled, so the refusal that follows comes from the waiting lines; code 1 then gets past it.
  player.items[60_101] = 50;
  expect(accepts(['onPray', { id: 1, type: 1 }])).toBe(false);
  expect(accepts(['onPray', { id: 1, type: 1, code: 1 }])).toBe(true);
  // Nobody picks single lines once he has seen the new ones.
  expect(accepts(['onChangeItemStatus', { id: 1, index: 1, iStatus: 0 }])).toBe(false);
  expect(accepts(['onPrayConfirm', { id: 1, code: 2 }])).toBe(true);
  expect(accepts(['onChangeItemStatus', { id: 1, index: 1, iStatus: 0 }])).toBe(true);

  // The statue is high enough for all libraries, but the second one opens on the second day.
  player.items[60_101] = 1000;
  player.statue.lv = 30;
  expect(accepts(['onPray', { id: 2, type: 1 }])).toBe(false);
  // DAY is in seconds, the clock in milliseconds.
  clock.advance(DAY * 1000);
  expect(accepts(['onPray', { id: 2, type: 1 }])).toBe(true);
});
