import type { ClipData, ClipKey, ClipProperty } from '../clip-data';
import { easings } from './easing';

/** A clip at a moment. The weights of clips that fade into each other add up to 1. */
export interface PoseLayer {
  clip: ClipData;
  time: number;
  weight: number;
}

/** How far a part is from its rest: x, y and angle are added, the others are factors. */
export type Offsets = Record<ClipProperty, number>;

export const REST: Readonly<Offsets> = { x: 0, y: 0, angle: 0, scaleX: 1, scaleY: 1, opacity: 1 };

const offsets: Offsets = { ...REST };

/** The result is good until the next call. */
export function offsetsOf(part: string, layers: readonly PoseLayer[]): Readonly<Offsets> {
  let result: Readonly<Offsets> = REST;
  for (const { clip, time, weight } of layers) {
    const track = clip.tracks[part];
    if (!track) continue;
    if (result === REST) result = Object.assign(offsets, REST);
    if (track.x) offsets.x += weight * valueAt(track.x, time);
    if (track.y) offsets.y += weight * valueAt(track.y, time);
    if (track.angle) offsets.angle += weight * valueAt(track.angle, time);
    if (track.scaleX) offsets.scaleX *= 1 + weight * (valueAt(track.scaleX, time) - 1);
    if (track.scaleY) offsets.scaleY *= 1 + weight * (valueAt(track.scaleY, time) - 1);
    if (track.opacity) offsets.opacity *= 1 + weight * (valueAt(track.opacity, time) - 1);
  }
  return result;
}

function valueAt(keys: readonly ClipKey[], time: number): number {
  let before = keys[0]!;
  for (const key of keys) {
    if (time < key[0]) {
      if (key === before) break;
      const share = (time - before[0]) / (key[0] - before[0]);
      return before[1] + (key[1] - before[1]) * easings[key[2] ?? 'linear'](share);
    }
    before = key;
  }
  return before[1];
}
