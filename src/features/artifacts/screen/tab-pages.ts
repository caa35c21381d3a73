import { resources } from '#engine/bundles';
import type { Node } from '#engine/node';
import { CCError } from '#startup/cc-log';
import { instanceOf } from '#state/prefab-manage';

/** Pages behind tabs. Each is loaded when it is first chosen, and stays. */
export class TabPages {
  curPage = -1;
  readonly viewNode = new Map<number, Node>();

  constructor(
    readonly floor: Node,
    /** Fills a new page before it shows. */
    readonly begin: (page: Node) => void = () => {},
  ) {}

  async showPrefab(path: string, index: number): Promise<void> {
    const { viewNode } = this;
    const before = viewNode.get(this.curPage);
    if (before) before.active = false;
    this.curPage = index;
    const page = viewNode.get(index);
    if (page) {
      page.active = true;
      return;
    }
    const prefab = await resources.load('prefab', path);
    if (prefab instanceof Error) {
      CCError(prefab.message, path);
      return;
    }
    // Meanwhile the player may have gone to another page; it is loaded again when he comes back.
    if (this.floor.ending || this.curPage !== index || viewNode.has(index)) return;
    const added = instanceOf(prefab);
    this.begin(added);
    viewNode.set(index, added);
    this.floor.addChild(added);
  }
}
