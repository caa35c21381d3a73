import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { SkillGiftRow } from '#features/shop/rows';
import { Leaf } from '#ui/kit/leaf';
import { Stars } from '#ui/kit/stars';

interface DayState {
  isBought: boolean;
  isLocked: boolean;
  isSelected: boolean;
  isRed: boolean;
}

/** The gift of a day, and the star to which it raises the skill. */
export class ActivityDirectUpgradeGiftItem extends Component {
  leaf = ref(Leaf);
  starItem = ref(Stars);
  star = ref(Label);
  lockMask = ref(Node);
  red = ref(Node);
  #selected: () => void = () => {};

  init({ day, star }: SkillGiftRow, state: DayState, selected: () => void): void {
    this.#selected = selected;
    this.leaf.label.text = `第${day}天`;
    this.leaf.state = state.isBought ? 'done' : state.isSelected ? 'today' : 'next';
    this.starItem.lit = star;
    this.star.text = `${star}星`;
    this.lockMask.active = state.isLocked;
    this.red.active = state.isRed;
  }

  onclickItem(): void {
    this.#selected();
  }
}
