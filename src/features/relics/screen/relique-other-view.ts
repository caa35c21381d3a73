/*
 * Shows relics handed in by the caller, one cell for each slot. The list is only stored at first
 * and drawn on enabling, so it has to be there by then.
 */
import { refs } from '#engine/refs';
import type { ShowEntry } from '#messages/records/player-show';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { NO_PLAN, openBook, ReliqueItem } from '../cells/relique-item';

/** The relics that another player wears. */
export class ReliqueOtherView extends HalfFullScreenView {
  item_list = refs(ReliqueItem);
  #relics: readonly ShowEntry[] = [];

  /** Before the view is shown. */
  initData(relics: readonly ShowEntry[]): void {
    this.#relics = relics;
  }

  override onEnable(): void {
    for (const [i, cell] of this.item_list.entries()) {
      // The list may skip slots, so each cell looks for its own type: cell 3 takes type 4.
      const worn = this.#relics.find(({ type }) => type === i + 1);
      const id = worn?.id ?? 0;
      if (worn) cell.setData(i, id, NO_PLAN, id > 0, worn.value || 1, worn.valueEx || 1);
      else cell.setData(i, 0, NO_PLAN, false, 0, 0);
    }
  }

  onClickOpenBook(): void {
    openBook();
  }
}
