import type { Component } from '#engine/component';
import type { Node } from '#engine/node';
import { touches } from '#engine/touch';
import { TouchBlocker } from '#engine/ui/touch-blocker';
import type { Vec2 } from '#engine/vec3';
import { findShown, middleOf } from '../../src/debug/shown';

/** A path as `findShown` takes it, or the thing itself. */
export type Target = string | Node | Component;

const FINGER = 0;

export function nodeOf(target: Target): Node {
  if (typeof target !== 'string') return 'node' in target ? target.node : target;
  const node = findShown(target);
  if (!node) throw new Error(`nothing on the screen is called "${target}"`);
  return node;
}

export const pathOf = (node: Node): string =>
  node.parent?.parent ? `${pathOf(node.parent)}/${node.name}` : node.name;

/** Puts a finger on the middle of a node. Fails when something else takes the touch, and says what. */
export function press(target: Target): Vec2 {
  const node = nodeOf(target);
  const middle = middleOf(node);
  if (!middle) throw new Error(`${pathOf(node)} is not on the screen`);
  touches.start(FINGER, middle.x, middle.y);
  const fault = faultOf(node, touches.ownerOf(FINGER));
  if (!fault) return middle;
  touches.cancel(FINGER);
  throw new Error(fault);
}

/** What stands inside a button, or around one, stands for the button. */
function faultOf(node: Node, taker: Node | null): string | undefined {
  if (!taker) return `${pathOf(node)} takes no touches`;
  if (isWithin(taker, node)) return undefined;
  if (!isWithin(node, taker)) return `${pathOf(node)} is covered by ${pathOf(taker)}`;
  return taker.getComponent(TouchBlocker) ? `${pathOf(node)} takes no touches` : undefined;
}

/** Whether a finger on its middle would reach the node. */
export function canBeTapped(node: Node): boolean {
  try {
    press(node);
  } catch {
    return false;
  }
  touches.cancel(FINGER);
  return true;
}

function isWithin(node: Node | null, around: Node): boolean {
  for (let at = node; at; at = at.parent) if (at === around) return true;
  return false;
}

export const moveFinger = (x: number, y: number): void => touches.move(FINGER, x, y);

export const lift = (x: number, y: number): void => touches.end(FINGER, x, y);
