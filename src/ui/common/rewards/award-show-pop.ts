/*
 * Shows a set of rewards as item cells. init merely stores them and start draws them, so init must
 * come first; a later call changes nothing on screen.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import type { ItemPair } from '#state/public-def/items';
import { showRows } from '../../kit/row-list';
import { ViewObject } from '../../views/view-object';
import { PropItem } from '../../widgets/prop-item';

/** Lists rewards, and nothing else. */
export class AwardShowPop extends ViewObject {
  content = ref(Node);
  item = ref(Prefab);
  award: readonly (ItemPair | null | undefined)[] = [];

  init(award: readonly (ItemPair | null | undefined)[]): void {
    this.award = award;
  }

  override start(): void {
    // Drops null and undefined pairs, so each remaining one gets a cell without gaps.
    const award = this.award.flatMap(pair => (pair ? [pair] : []));
    showRows(this.content, this.item, award, PropItem, (cell, reward) => cell.setData(reward));
  }
}
