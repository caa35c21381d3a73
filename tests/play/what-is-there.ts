/*
 * Counts what is alive at the moment, so that two calls can be compared; nodes are found by
 * walking the whole scene, the rest by sizes already kept.
 */
import { game } from '#engine/game';
import { life } from '#engine/life';
import { tweens } from '#engine/motion/tween';
import { scheduler } from '#engine/scheduler';
import { overallEventTarget } from '#state/overall-event-target';

/** What grows when something is left behind. */
export function whatIsThere() {
  let nodes = 0;
  game.scene.walk(() => nodes++);
  return {
    nodes,
    timers: scheduler.size,
    tweens: tweens.size,
    updates: life.updatingCount,
    listeners: overallEventTarget.size,
  };
}
