import { Component } from '#engine/component';
import { Prefab } from '#engine/prefab';
import { refs } from '#engine/refs';
import { PrefabManage } from '#state/prefab-manage';

/** Loads views before their time, for games that stand still until the player has answered one. */
export class KeptViews extends Component {
  keptView = refs(Prefab);

  override onLoad(): void {
    for (const view of this.keptView) this.node.addComponent(PrefabManage).setPrefab(view);
  }
}
