import type { Node } from '#engine/node';
import type { Prefab } from '#engine/prefab';
import { showRows } from '#ui/kit/row-list';
import { PropItem } from '#ui/widgets/prop-item';
import type { Pair } from '../rows';

export function showRewards(content: Node, cell: Prefab, rewards: readonly Pair[]): void {
  showRows(content, cell, rewards, PropItem, (row, [itemId, amount]) => row.setData({ itemId, amount }));
}
