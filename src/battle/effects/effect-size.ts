import { BoxCollider, CapsuleCollider } from '#engine/field/collider';
import type { Node } from '#engine/node';

const SMALLEST = 0.9;
const LARGEST = 2.5;

/** Scale of an effect that surrounds a unit. */
export function effectSize(unit: Node): number {
  const height = unit.getComponent(BoxCollider)?.size.y ?? unit.getComponent(CapsuleCollider)?.height ?? 1;
  return Math.min(Math.max(height, SMALLEST), LARGEST);
}
