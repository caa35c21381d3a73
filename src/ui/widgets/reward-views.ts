/*
 * Two views that are filled from outside: one puts a given frame into its sprite, the other turns
 * a list of item pairs into cells under one node.
 */
import type { SpriteFrame } from '#engine/asset';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import type { ItemPair } from '#state/public-def/items';
import { showRows } from '../kit/row-list';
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

  /** Without rewards it stays as it is. */
  initView(rewards: readonly ItemPair[] = []): void {
    // Returns before `showRows`, so cells from an earlier call stay visible when an empty list
    // follows.
    if (rewards.length === 0) return;
    showRows(this.content, this.item_pref, rewards, PropItem, (cell, reward) => cell.setData(reward));
  }
}
