/*
 * Two cells that each pair a skill's item with a tap handler given at `init`: one shows a prize
 * card, the other a choice cell with the skill's name.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { PrizeCard } from '#ui/kit/prize-card';
import { ChoiceCell } from '#ui/widgets/choice-cell';

/** One of the skills from which the player can choose. */
export class SkillCard extends Component {
  card = ref(PrizeCard);
  #tapped: () => void = () => {};

  init(itemId: number, tapped: () => void): void {
    this.card.showItem(itemId, 1);
    // Cleared after `showItem`, so that no amount stands on the card.
    this.card.count.text = '';
    this.#tapped = tapped;
  }

  onclickCard(): void {
    this.#tapped();
  }
}

export class NamedChoice extends Component {
  cell = ref(ChoiceCell);
  skillName = ref(Label);

  init(itemId: number, isChosen: boolean, chosen: () => void): void {
    this.cell.init({ itemId, amount: 1 }, isChosen, chosen);
    this.skillName.text = sysData.sysItem.getItemCfg(itemId)?.name ?? '';
  }
}
