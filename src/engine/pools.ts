import type { Node } from './node';

/** Nodes that wait, out of the tree, to be used again. They keep the state of their last use. */
export class NodePool {
  #free: Node[] = [];

  get size(): number {
    return this.#free.length;
  }

  /** The node that came last, or null. */
  get(): Node | null {
    while (this.#free.length > 0) {
      const node = this.#free.pop()!;
      if (node.valid) return node;
    }
    return null;
  }

  put(node: Node): void {
    if (node.ending || this.#free.includes(node)) return;
    node.removeFromParent();
    this.#free.push(node);
  }

  clear(): void {
    for (const node of this.#free) node.destroy();
    this.#free = [];
  }
}

/** Things that are made a whole batch at a time: at once, and whenever none is free. */
export class BatchPool<T> {
  #free: T[] = [];

  constructor(
    readonly create: () => T,
    readonly batch: number,
    readonly end: (item: T) => void,
  ) {
    this.#fill();
  }

  get free(): number {
    return this.#free.length;
  }

  /** What was given back last comes first. */
  alloc(): T {
    if (this.#free.length === 0) this.#fill();
    return this.#free.pop()!;
  }

  giveBack(item: T): void {
    if (!this.#free.includes(item)) this.#free.push(item);
  }

  /** Ends half of what is free. */
  tryShrink(): void {
    for (const item of this.#free.splice(0, Math.ceil(this.#free.length / 2))) this.end(item);
  }

  /** Ends what is free; what is in use stays with its users. */
  destroy(): void {
    for (const item of this.#free) this.end(item);
    this.#free = [];
  }

  #fill(): void {
    for (let i = 0; i < this.batch; i++) this.#free.push(this.create());
  }
}
