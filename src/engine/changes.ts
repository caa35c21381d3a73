import type { Node } from './node';

/** What of a node has changed since it was last drawn. */
export const Change = {
  place: 1,
  size: 2,
  opacity: 4,
  active: 8,
  children: 16,
  /** A component that can be seen was added, removed, switched or looks different. */
  look: 32,
  /** Scale and angles. */
  turn: 64,
  all: 127,
} as const;

let changed: Node[] = [];

/**
 * The nodes that changed since the last call, each once. A node enters the list when its `changes` leave 0, so nodes
 * that are not drawn never do; the painter sets `changes` of those that it draws back to 0.
 */
export function takeChanged(): readonly Node[] {
  const taken = changed;
  changed = [];
  return taken;
}

export function markChanged(node: Node, change: number): void {
  if (node.changes === 0) changed.push(node);
  node.changes |= change;
}
