import type { Node } from '#engine/node';
import { ViewObject } from './view-object';

/** Views under one that fills the screen are not drawn. The nodes lie over each other, the last on top. */
export function refreshOpacityOf(stack: readonly Node[]): void {
  let covered = false;
  for (const node of stack.toReversed()) {
    const view = node.getComponent(ViewObject);
    if (!view || !node.active) continue;
    node.opacity = covered || view.isComing ? 0 : 255;
    covered ||= view.isFullScreen() && !view.isComing;
  }
}
