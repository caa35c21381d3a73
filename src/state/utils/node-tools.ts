import type { Easing } from '#engine/clip-data';
import { curveTween, type Tween } from '#engine/motion/tween';
import type { Node } from '#engine/node';
import { screen } from '#engine/screen';
import type { ScrollView } from '#engine/ui/scroll-view';
import type { Vec2, Vec3 } from '#engine/vec3';

/** Brings a node of a scroll list into view, once the list has its place. */
export function scrollToTarget(node: Node, list: ScrollView): void {
  list.scheduleOnce(() => {
    const { content } = list;
    const view = content.parent;
    if (!view || node.ending) return;
    const { x, y } = content.fromWorld(node.worldPosition);
    const offset = {
      x: view.width * (1 - content.anchorX) - x,
      y: view.height * (1 - content.anchorY) - y,
    };
    list.scrollToOffset(offset, 0.5);
  });
}

/** Which edges of the visible area the node passes, and how far; negative distances lie inside. */
export function checkIfNodeInScreen(node: Node) {
  const { x, y, width, height } = node.worldBox;
  const outTop = y + height - screen.visibleHeight;
  const outBottom = -y;
  const outLeft = -x;
  const outRight = x + width - screen.visibleWidth;
  return {
    top: outTop > 0,
    bottom: outBottom > 0,
    left: outLeft > 0,
    right: outRight > 0,
    outTop,
    outBottom,
    outLeft,
    outRight,
  };
}

/** Whether a touch lies on the node. */
export function getPosHaveNode(node: Node, position: Readonly<Vec2>): boolean {
  return node.contains(position);
}

export function getDistance(a: Readonly<Vec2>, b: Readonly<Vec2>): number {
  return Math.sqrt(getDis2(a, b));
}

/** Squared, for comparison with squared ranges. */
export function getDis2(a: Readonly<Vec2>, b: Readonly<Vec2>): number {
  return (b.x - a.x) ** 2 + (b.y - a.y) ** 2;
}

/** Radians. */
export function getAngle(from: Readonly<Vec2>, to: Readonly<Vec2>): number {
  return Math.atan2(to.y - from.y, to.x - from.x);
}

/** Not yet started. */
export function bezierTo(
  node: Node,
  seconds: number,
  start: Readonly<Vec3>,
  control: Readonly<Vec3>,
  end: Readonly<Vec3>,
  { easing }: { easing?: Easing } = {},
): Tween<Node> {
  return curveTween(node, seconds, start, control, end, easing);
}
