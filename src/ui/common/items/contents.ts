import type { RowList } from '../../kit/row-list';
import { PropTxtItem } from '../../widgets/prop-txt-item';

/** What a box may hold, as its table lists it: item, amount and chance. */
export function showContents(list: RowList, contents: readonly (readonly number[])[] = []): void {
  list.node.active = contents.length > 0;
  list.showRows(contents, PropTxtItem, (cell, [itemId = 0, amount = 0, chance]) =>
    cell.setData(itemId, amount, chance),
  );
}
