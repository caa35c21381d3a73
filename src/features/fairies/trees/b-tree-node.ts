import type { BTree } from './b-tree';

export class BTreeNode {
  parent: BTreeNode | null = null;
  readonly children: BTreeNode[] = [];

  constructor(readonly tree: BTree) {
    this.init();
  }

  init(): void {}

  tick(_dt: number): void {}

  /** True for success. */
  exe(): boolean {
    return true;
  }

  add<T extends BTreeNode>(child: T): T {
    child.parent = this;
    this.children.push(child);
    return child;
  }

  get isRoot(): boolean {
    return !this.parent;
  }

  get nodeName(): string {
    return this.constructor.name;
  }
}

/** Can go on over many frames: then it makes itself the current action of the tree. */
export class BTreeAction extends BTreeNode {
  override exe(): boolean {
    return false;
  }

  exit(): void {}

  finish(): void {}
}

export class BTreeCheck extends BTreeNode {}

/** The first that succeeds. */
export class BTreeSelector extends BTreeNode {
  override exe(): boolean {
    return this.children.length === 0 || this.children.some(child => child.exe());
  }
}

/** All of them, whatever comes of it. */
export class BTreeParallelizer extends BTreeNode {
  override exe(): boolean {
    for (const child of this.children) child.exe();
    return true;
  }
}

/** One after the other, until one fails. */
export class BTreeSequencer extends BTreeNode {
  override exe(): boolean {
    return this.children.every(child => child.exe());
  }
}
