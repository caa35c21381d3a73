import { Component } from '#engine/component';
import type { Prefab } from '#engine/prefab';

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
