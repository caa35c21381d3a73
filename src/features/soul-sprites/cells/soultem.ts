/*
 * Shows a sprite from a bare id and level, with a lock when it has no level, and explains it on
 * demand.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { explainSprite } from '../details/explain-sprite';
import { showIcon } from './soul-sprite-item';

/** A sprite as records of fights name it: `value` is its level. */
export class Soultem extends Component {
  level = ref(Label);
  icon = ref(Sprite);
  iconBg = ref(Sprite);
  lock = ref(Node);
  #id = 0;
  #level = 0;

  setData({ id = 0, value = 0 }: { id?: number; value?: number }): void {
    this.#id = id;
    this.#level = value;
    // A missing level becomes 0 and shows the lock; the explanation then uses level 1.
    this.lock.active = value <= 0;
    this.level.text = `Lv.${value}`;
    showIcon(this.icon, this.iconBg, id);
  }

  showSoulSpriteDetails(): void {
    // Id 0 stands for an empty cell, which has nothing to explain.
    if (this.#id > 0) explainSprite(this.#id, this.#level || 1);
  }
}
