import type { SpriteFrame } from '#engine/asset';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import { ViewObject } from '../views/view-object';
import { PropItem } from './prop-item';

/** Holds one picture. */
export class IconPrefab extends ViewObject {
  icon = ref(Sprite);

  setIcon(picture: SpriteFrame): void {
    this.icon.frame = picture;
  }
}

/** A strip of rewards. */
export class RewardPreview extends ViewObject {
  content = ref(Node);
  item_pref = ref(Prefab);

  initView(rewards: readonly (readonly [itemId: number, amount: number])[] = []): void {
    for (const [index, [itemId, amount]] of rewards.entries()) {
      const cell = this.content.children[index] ?? instantiate(this.item_pref);
      if (!cell.parent) this.content.addChild(cell);
      cell.getComponent(PropItem)?.setData({ itemId, amount });
    }
  }
}
