/*
 * Fills a node with one PropItem row for each reward and hands the reward to the row's setData.
 */
import type { Node } from '#engine/node';
import type { Prefab } from '#engine/prefab';
import type { ItemPair } from '#state/public-def/items';
import { showRows } from '#ui/kit/row-list';
import { PropItem } from '#ui/widgets/prop-item';

export function showRewards(content: Node, cell: Prefab, rewards: readonly ItemPair[]): void {
  showRows(content, cell, rewards, PropItem, (row, reward) => row.setData(reward));
}
