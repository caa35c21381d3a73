import type { Node } from '#engine/node';
import { MapFigure } from './map-figure';
import { MapPet } from './map-pet';

/** Where a node stands on the floor, in the space of its parent. */
export const footOf = ({ y, anchorY, height, scaleY }: Node): number => y - anchorY * height * scaleY;

/** Who stands further down is nearer: in front, and larger if the ground says so. */
export function orderByDepth(standing: Node, sizeAt?: (foot: number) => number): void {
  standing.childOrder = 'priority';
  for (const node of standing.children) {
    const foot = footOf(node);
    node.priority = -foot;
    if (!sizeAt) continue;
    const figure = node.getComponent(MapFigure) ?? node.getComponent(MapPet);
    if (figure) figure.size = sizeAt(foot);
  }
}
