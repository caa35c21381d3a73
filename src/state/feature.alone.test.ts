/*
 * Checks that what a feature declares reaches its place: the component registry, the request
 * layer, the player's state and the push listeners. The stage is started afresh before each test,
 * and `gameApi.onPush` is replaced so that `push` can play the server. Features therefore have to
 * be plugged in before a push is sent.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Component } from '#engine/component';
import { componentClass } from '#engine/registry';
import { gameApi } from '#startup/game-api';
import { core } from './core';
import { feature, plugIn } from './feature';
import { overallEventTarget } from './overall-event-target';
import { RedPointData } from './player/red-point-data';
import { dropPlayerData, playerData } from './player-data';
import { startStage } from './testing/stage';

/** What the server pushes, by name. */
const listeners = new Map<string, (body: object) => void>();
const push = (name: string, body: object) => listeners.get(name)!(body);

let stage: ReturnType<typeof startStage>;

beforeEach(() => {
  stage = startStage();
  // Makes pushes wait, as they do before the home screen stands.
  playerData.pendingPushEnable = true;
  vi.spyOn(gameApi, 'onPush').mockImplementation((name, listener) => {
    listeners.set(name, listener as (body: object) => void);
  });
});
afterEach(() => vi.restoreAllMocks());

// The type checker does the work here: an expected error that no longer occurs is itself an error.
// At run time `feature` merely returns its argument.
it('checks that each part is of the class that the feature declares', () => {
  // @ts-expect-error: `cycle` is declared as something else.
  feature({ player: { cycle: RedPointData } });
  // @ts-expect-error: nobody declares this holder.
  feature({ player: { minigameSkylineData: RedPointData } });
});

it('plugs in components by name and wrappers on the request layer', () => {
  class Wrapper {}
  class FeatureView extends Component {}
  // `other` is a plain number among the exports, which registration has to put up with.
  plugIn({ components: { './view.ts': { FeatureView, other: 5 } }, requests: { testApi: Wrapper } } as never);
  expect(componentClass('FeatureView')).toBe(FeatureView);
  expect(gameApi).toMatchObject({ testApi: expect.any(Wrapper) });
});

it('lets the state and its holders answer for features, also after a restart', () => {
  const cycle = { hasTicket: () => true };
  plugIn(core, { lends: { hasGift: () => true, cycle } } as never);
  // Dropping the state before the login shows that lent functions are put on newly built holders
  // too.
  dropPlayerData();
  stage.login();
  expect(playerData).toMatchObject({ hasGift: expect.any(Function), cycle });
});

it('hands pushes on once the home screen stands', () => {
  const shop = vi.fn();
  const pass = vi.fn();
  overallEventTarget.on('ShopIdsUpdate', shop);
  overallEventTarget.on('onStageOfflinePass', pass);
  plugIn(core);
  stage.login();
  push('onRechargeUnGet', { ids: ['5', '1204'] });
  // The push is held back, so neither the value nor the event has arrived; both follow once the
  // waiting ones are handled.
  expect([playerData.payIds, shop.mock.calls.length]).toEqual([null, 0]);
  playerData.pendingPushEnable = false;
  playerData.handlePendingPush();
  expect([playerData.payIds, shop.mock.calls.length]).toEqual([[5, 1204], 1]);
  push('onStageOfflinePass', { newStageId: 10_005 });
  expect(playerData.ionStageOfflinePass).toEqual({ newStageId: 10_005 });
  expect(pass).toHaveBeenCalledOnce();
  push('onRedPoint', { typeToVal: { 1: 3 } });
  expect(playerData.redData.getRedDataByType(1)).toBe(3);
});
