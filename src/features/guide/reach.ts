import type { Node } from '#engine/node';
import { screen } from '#engine/screen';
import { hitNodes } from '#engine/touch';
import type { Vec2 } from '#engine/vec3';
import { ViewObject } from '#ui/views/view-object';

export function isWithin(node: Node | null, around: Node | null): boolean {
  for (let at = node; at; at = at.parent) if (at === around) return true;
  return false;
}

/** Whether it lies in a view that the player can't see yet. */
export function isComing(node: Node | null): boolean {
  for (let at = node; at; at = at.parent) if (at.getComponent(ViewObject)?.isComing) return true;
  return false;
}

export function middleOf(node: Node): Vec2 {
  const { x, y, width, height } = node.worldBox;
  return { x: x + width / 2, y: y + height / 2 };
}

export function isOnScreen({ x, y }: Vec2): boolean {
  return x >= 0 && y >= 0 && x <= screen.visibleWidth && y <= screen.visibleHeight;
}

/** Whether a finger on its middle reaches the node, as far as that is up to what lies in the layers. */
export function isOnTop(node: Node, layers: readonly Node[]): boolean {
  const hit = hitNodes(middleOf(node)).find(hit => layers.some(layer => isWithin(hit, layer)));
  return hit !== undefined && isWithin(hit, node);
}

/** Whether one of them hides a part of the other. */
export function areOver(one: Node, other: Node): boolean {
  const [a, b] = [one.worldBox, other.worldBox];
  return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}
