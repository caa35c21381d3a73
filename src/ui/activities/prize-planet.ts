import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { Medallion } from '../kit/medallion';
import { setItemIcon } from '../widgets/item-icon';
import { showItemInfo } from '../widgets/item-info';

/** A prize on a chart of stars. A tap explains it. */
export class PrizePlanet extends Component {
  seat = ref(Medallion);
  /** Around what is being won. */
  light = ref(Node);
  #reward: ItemPair | undefined;

  /** Without a reward the place is empty. */
  setReward(reward: ItemPair | undefined, needsCount = true): void {
    this.#reward = reward;
    const { icon, label } = this.seat;
    icon.node.active = !!reward;
    this.seat.quality = reward ? sysData.sysItem.qualityOf(reward[0]) : 0;
    label.text = reward && needsCount ? changeNumToK(reward[1], 1) : '';
    if (reward) setItemIcon(icon, reward[0]);
  }

  onclickPrize(): unknown {
    if (!this.#reward) return undefined;
    return showItemInfo(this.#reward);
  }
}
