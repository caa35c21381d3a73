/*
 * Lists the pets to be spent and gained, and passes on the player's consent.
 */
import { ref } from '#engine/refs';
import { sysData } from '#state/sys-data';
import type { DisplayItem } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';

/**
 * An item that is no pet gets quality 0 and sorts last.
 */
const qualityOf = ({ itemId }: DisplayItem) => sysData.sysPet.findById(itemId)?.quality ?? 0;

/** What goes and what comes when pets are joined, the best first. */
export class PetOneKeySynView extends FullScreenView {
  beforeSynContent = ref(RowList);
  afterSynContent = ref(RowList);
  #confirm: (() => void) | null = null;

  init(
    cost: readonly DisplayItem[],
    result: readonly DisplayItem[],
    confirm: (() => void) | null = null,
  ): void {
    this.#confirm = confirm;
    for (const [list, items] of [
      [this.beforeSynContent, cost],
      [this.afterSynContent, result],
    ] as const) {
      // Sorts a copy, because the caller's lists are read-only and also used elsewhere.
      const best = items.toSorted((a, b) => qualityOf(b) - qualityOf(a));
      list.showRows(best, PropItem, (cell, item) => cell.setData(item));
    }
  }

  onclickConfirm(): void {
    // Without a callback the view is a plain display, and the button just closes it.
    this.#confirm?.();
    this.close();
  }
}
