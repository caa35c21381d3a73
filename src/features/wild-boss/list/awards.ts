import type { Node } from '#engine/node';
import { PropItem } from '#ui/widgets/prop-item';
import type { BossReward } from '../rows';

/** A cell for each reward; of those that come only sometimes it says so. */
export function showAwards(parent: Node, rewards: readonly BossReward[]): void {
  PropItem.showItems(parent, rewards, true, true, (cell, _id, index) => {
    if (!rewards[index]?.[2]) return;
    const { num } = cell.getComponent(PropItem)!;
    num.node.active = true;
    num.text = '概率';
  });
}
