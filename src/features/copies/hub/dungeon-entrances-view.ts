/*
 * Puts the copies of each hub position into one list whenever the view is enabled. Each card then
 * keeps itself up to date by the events it listens to.
 */
import { ref } from '#engine/refs';
import { CopyPos } from '#state/public-def/copies';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { DungeonEntranceItem } from './dungeon-entrance-item';
import { copiesOn } from './dungeon-view';

/** What is left of all copies and contests today. */
export class DungeonEntrancesView extends ViewObject {
  cards = ref(RowList);

  override onEnable(): void {
    const rows = Object.values(CopyPos).flatMap(copiesOn);
    this.cards.showRows(rows, DungeonEntranceItem, (card, row) => card.setData(row));
  }
}
