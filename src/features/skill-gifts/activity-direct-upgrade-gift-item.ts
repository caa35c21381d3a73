/*
 * Draws one day's gift as a cell from the table row and the state that the caller has worked out.
 * It keeps no state but the callback for taps, so a change shows only after another init.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { SkillGiftRow } from '#features/shop/rows';
import { Leaf } from '#ui/kit/leaf';
import { Stars } from '#ui/kit/stars';
import { PropItem } from '#ui/widgets/prop-item';

interface DayState {
  isBought: boolean;
  isLocked: boolean;
  isSelected: boolean;
  isRed: boolean;
}

/** The gift of a day, and the star to which it raises the skill. */
export class ActivityDirectUpgradeGiftItem extends Component {
  leaf = ref(Leaf);
  chosen = ref(Node);
  skillIcon = ref(PropItem);
  starItem = ref(Stars);
  star = ref(Label);
  red = ref(Node);
  #selected: () => void = () => {};

  init({ day, star, skillId }: SkillGiftRow, state: DayState, selected: () => void): void {
    this.#selected = selected;
    this.leaf.label.text = `第${day}天`;
    // A gift counts as done once bought; a locked one looks like any other here and differs by its
    // lock.
    this.leaf.state = state.isBought ? 'done' : 'next';
    // All days have the same size, with or without a stamp.
    this.leaf.foot.active = true;
    this.chosen.active = state.isSelected;
    this.skillIcon.setData({ itemId: skillId, amount: 1 }, false);
    // Icon and cell lead to the same callback, locked or not, so gifts of later days can be opened
    // too.
    this.skillIcon.setClickHandler(selected);
    this.skillIcon.lock.active = state.isLocked;
    this.starItem.lit = star;
    this.star.text = `${star}星`;
    this.red.active = state.isRed;
  }

  onclickItem(): void {
    this.#selected();
  }
}
