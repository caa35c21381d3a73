/*
 * Gives each easing name a function without state; `t` is not clamped, so callers keep it between
 * 0 and 1.
 */
import type { Easing } from '../clip-data';

const { PI, sin, cos } = Math;

/** From 0 to 1 over time from 0 to 1. */
export const easings: Record<Easing, (t: number) => number> = {
  linear: t => t,
  quadIn: t => t * t,
  quadOut: t => t * (2 - t),
  // Both halves give 0.5 at the middle, so there is no jump.
  quadInOut: t => (t < 0.5 ? 2 * t * t : 1 - 2 * (1 - t) ** 2),
  sineIn: t => 1 - cos((t * PI) / 2),
  sineOut: t => sin((t * PI) / 2),
  sineInOut: t => (1 - cos(t * PI)) / 2,
  cubicIn: t => t ** 3,
  cubicOut: t => 1 - (1 - t) ** 3,
  cubicInOut: t => (t < 0.5 ? 4 * t ** 3 : 1 - 4 * (1 - t) ** 3),
};
