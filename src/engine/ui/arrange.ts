import type { Node } from '../node';

/** A component that sizes or places nodes by other nodes or by a text. */
export interface Arranged {
  readonly node: Node;
  /** Pinned nodes follow their parent, so the outer ones come first; all others follow what they hold. */
  readonly followsParent: boolean;
  /** Does nothing when all is in place. */
  arrange(): void;
}

/** More rounds than nesting needs; what still changes then goes on in the next frame. */
const MOST_ROUNDS = 20;

/** Those that something has put out of place since the last frame. A still tree has none. */
class Arrangement {
  #waiting = new Set<Arranged>();

  /** A component on an inactive node asks again when it is enabled. */
  add(item: Arranged): void {
    if (item.node.activeInScene) this.#waiting.add(item);
  }

  step(): void {
    for (let round = 0; round < MOST_ROUNDS && this.#waiting.size > 0; round++) {
      const items = inOrder(this.#waiting);
      this.#waiting.clear();
      for (const item of items) if (item.node.activeInScene) item.arrange();
    }
  }
}

export const arrangement = new Arrangement();

/** Puts a node's contents and then the node itself in place at once, also outside the scene. */
export function arrangeNow(node: Node): void {
  for (const child of node.children) if (child.active) arrangeNow(child);
  for (const component of node.components) {
    if (isArranged(component) && !component.followsParent) component.arrange();
  }
}

const isArranged = (component: object): component is Arranged => 'followsParent' in component;

function inOrder(items: Iterable<Arranged>): Arranged[] {
  const ranked = Array.from(items, item => {
    const depth = depthOf(item.node);
    return { item, rank: item.followsParent ? depth - 1e6 : -depth };
  });
  return ranked.sort((a, b) => a.rank - b.rank).map(({ item }) => item);
}

function depthOf(node: Node): number {
  let depth = 0;
  for (let parent = node.parent; parent; parent = parent.parent) depth++;
  return depth;
}
