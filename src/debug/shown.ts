import { cameraOf, rootOf } from '#engine/field/camera';
import { game } from '#engine/game';
import type { Node } from '#engine/node';
import { screen } from '#engine/screen';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import type { Vec2 } from '#engine/vec3';

export function textOf(node: Node): string {
  const text = node.getComponent(Label) ?? node.getComponent(RichText);
  return text?.text ?? '';
}

const isCalled = (node: Node, name: string) => node.name === name || textOf(node) === name;

/** Of the nodes that show, the topmost first. */
function search(below: Node, names: readonly string[]): Node | undefined {
  const [name = '', ...rest] = names;
  for (const child of below.drawOrder.toReversed()) {
    if (!child.active) continue;
    const found = search(child, names);
    if (found) return found;
    if (!isCalled(child, name)) continue;
    const inside = rest.length > 0 ? search(child, rest) : child;
    if (inside) return inside;
  }
  return undefined;
}

/** By names joined with "/", each anywhere below the one before. A name is that of a node or a text that it shows. */
export function findShown(path: string): Node | undefined {
  return search(game.scene, path.split('/'));
}

/** Where on the screen the middle of a node is, as a finger would find it; nothing when it cannot be seen. */
export function middleOf(node: Node): Vec2 | undefined {
  const camera = cameraOf(rootOf(node));
  if (!node.activeInScene || camera === null) return undefined;
  const { x, y, width, height } = node.worldBox;
  const middle = { x: x + width / 2, y: y + height / 2, z: node.worldPosition.z };
  const place = camera ? camera.worldToScreen(middle) : middle;
  const isSeen =
    place.x >= 0 && place.x <= screen.visibleWidth && place.y >= 0 && place.y <= screen.visibleHeight;
  return isSeen ? place : undefined;
}
