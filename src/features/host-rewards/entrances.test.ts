/*
 * Checks on which hosts the entrance to the side bar reward shows, and that it goes once the
 * reward is taken. Each case lays a few fields over a browser host.
 */
import { afterEach, expect, it } from 'vitest';
import { browserHost } from '#host/browser';
import { useHost } from '#host/current';
import { Functions } from '#state/public-def/functions';
import { isEntranceShown } from '#state/testing/entrance';
import { put, startStage } from '#state/testing/stage';

afterEach(() => useHost(browserHost()));

it('rewards of a host show only there, until they are taken', () => {
  startStage().login();
  let isTaken = false;
  // Reads the variable at each call, so setting isTaken later is enough to finish the reward.
  put({ tiktokData: { sideFinish: () => isTaken } });
  const shownOn = (more: object) => {
    useHost({ ...browserHost(), ...more });
    return isEntranceShown(Functions.SIDE_BAR);
  };
  const openScene = async () => ({ ok: true as const, value: {} });
  expect(shownOn({ kind: 'wechat' })).toBe(true);
  expect(shownOn({ kind: 'bytedance', programs: { openScene } })).toBe(true);
  // Without openScene this kind of host has no places to start from.
  expect(shownOn({ kind: 'bytedance' })).toBe(false);
  expect(shownOn({})).toBe(false);
  isTaken = true;
  expect(shownOn({ kind: 'wechat' })).toBe(false);
});
