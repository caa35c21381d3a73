import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import { instantiate, type Prefab } from '#engine/prefab';

/** Keeps the prefab of a node loaded as long as the node lives. Its count tells how many such nodes there are. */
export class PrefabManage extends Component {
  private prefab: Prefab | null = null;

  setPrefab(prefab: Prefab): void {
    prefab.addRef();
    this.prefab?.decRef();
    this.prefab = prefab;
  }

  override copied(): void {
    this.prefab?.addRef();
  }

  override dispose(): void {
    this.prefab?.decRef();
    this.prefab = null;
  }
}

/** A node from a prefab that stays loaded as long as the node lives. */
export function instanceOf(prefab: Prefab): Node {
  const node = instantiate(prefab);
  node.addComponent(PrefabManage).setPrefab(prefab);
  return node;
}
