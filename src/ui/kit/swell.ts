import { stopTweens, tween } from '#engine/motion/tween';
import type { Node } from '#engine/node';

/** Something has grown or is new: it swells for a moment, by a share of its size. */
export function swell(node: Node, by = 0.15, seconds = 0.45): void {
  stopTweens(node);
  tween(node)
    .during(seconds, share => node.setScale(1 + by * Math.sin(Math.PI * share)))
    .start();
}
