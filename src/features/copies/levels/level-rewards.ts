import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import type { ItemPair } from '#state/public-def/items';
import { PropItem } from '#ui/widgets/prop-item';
import type { CopyLevelRow } from '../rows';

/** What a level brings: much the first time, and its base rewards again and again. */
export class LevelRewards extends Component {
  nodeRewardFirst = ref(Node);
  nodeRewardPassed = ref(Node);
  itemFirst = refs(PropItem);
  itemPassed = refs(PropItem);

  /** Without rewards all stays as it is. */
  setReward({ award, showReward = [] }: CopyLevelRow, isPassed: boolean): void {
    if (award.length === 0) return;
    this.nodeRewardFirst.active = !isPassed;
    this.nodeRewardPassed.active = isPassed;
    fill(this.itemFirst, [...award, ...showReward]);
    for (const cell of this.itemFirst.slice(award.length)) cell.num.text = '概率';
    fill(this.itemPassed, award);
  }
}

function fill(cells: PropItem[], rewards: readonly ItemPair[]): void {
  for (const [i, cell] of cells.entries()) {
    const reward = rewards[i];
    cell.node.active = !!reward;
    if (reward) cell.setData(reward);
  }
}
