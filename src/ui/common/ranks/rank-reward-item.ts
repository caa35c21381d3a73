import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ItemPair } from '#state/public-def/items';
import { showRows } from '../../kit/row-list';
import { PropItem } from '../../widgets/prop-item';

/** Places of a ranking that share their rewards. */
export interface RewardBand {
  /** The last is -1 where there is no end. */
  section: readonly [first: number, last: number];
  reward: readonly ItemPair[];
}

const NO_END = -1;

/** A band of places with its rewards. */
export class RankRewardItem extends Component {
  content = ref(Node);
  item_pref = ref(Prefab);
  /** Medals for the first three bands, in place of their numbers. */
  node_rank = refs(Node);
  txt_rank = ref(Label);

  /** Bands count from 0. */
  setData(index: number, { section, reward }: RewardBand): void {
    for (const [i, medal] of this.node_rank.entries()) medal.active = i === index;
    this.txt_rank.node.active = index >= this.node_rank.length;
    const [first, last] = section;
    this.txt_rank.text = last === NO_END ? `${first}以后` : `${first}-${last}`;
    showRows(this.content, this.item_pref, reward, PropItem, (cell, item) => cell.setData(item));
  }
}
