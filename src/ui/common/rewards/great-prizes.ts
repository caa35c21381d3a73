import { Component } from '#engine/component';
import { refs } from '#engine/refs';
import type { ItemChange } from '#messages/records/item-change';
import { sysData } from '#state/sys-data';
import { PrizeCard } from '../../kit/prize-card';

/** 传说, and all above. */
const GREAT = 7;

const qualityOf = ({ itemId = 0 }: ItemChange) => sysData.sysItem.qualityOf(itemId);

/** A little stage for the best of what was won; hidden on most days. */
export class GreatPrizes extends Component {
  cards = refs(PrizeCard);

  /** Gives what has no place on it. Only cells of the list can say by their `flagType` what has brought something. */
  show<Won extends ItemChange & { flagType?: number }>(won: readonly Won[]): Won[] {
    const great = won
      .filter(each => qualityOf(each) >= GREAT && !each.flagType)
      .sort((a, b) => qualityOf(b) - qualityOf(a))
      .slice(0, this.cards.length);
    this.node.active = great.length > 0;
    for (const [i, card] of this.cards.entries()) {
      const prize = great[i];
      card.node.active = prize !== undefined;
      if (prize) card.showItem(prize.itemId ?? 0, prize.amount ?? 0);
    }
    return won.filter(each => !great.includes(each));
  }
}
