import { stopTweens, tween } from '#engine/motion/tween';
import type { Node } from '#engine/node';

const SECONDS = 0.8;

/** A picture that turns until luck has decided. */
export function turn(node: Node, done: () => void): void {
  stopTweens(node);
  node.active = true;
  node.angle = 0;
  tween(node)
    .to(SECONDS, { angle: -720 }, 'quadOut')
    .call(() => {
      node.active = false;
      done();
    })
    .start();
}
