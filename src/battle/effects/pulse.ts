import { tween } from '#engine/motion/tween';
import type { Node } from '#engine/node';

const pulsing = new WeakSet<Node>();

/** A short beat, unless one is under way. */
export function pulse(node: Node): void {
  if (pulsing.has(node)) return;
  pulsing.add(node);
  tween(node)
    .to(0.05, { scale: 1.2 })
    .to(0.05, { scale: 0.9 })
    .to(0.05, { scale: 1 })
    .call(() => pulsing.delete(node))
    .start();
}
