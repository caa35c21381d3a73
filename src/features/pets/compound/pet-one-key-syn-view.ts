import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { sysData } from '#state/sys-data';
import type { DisplayItem } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';

/** What goes and what comes when pets are joined. */
export class PetOneKeySynView extends FullScreenView {
  beforeSynContent = ref(Node);
  afterSynContent = ref(Node);
  propItemPrefab = ref(Prefab);
  #confirm: (() => void) | null = null;

  init(
    cost: readonly DisplayItem[],
    result: readonly DisplayItem[],
    confirm: (() => void) | null = null,
  ): void {
    this.#confirm = confirm;
    this.#show(this.beforeSynContent, cost);
    this.#show(this.afterSynContent, result);
  }

  #show(content: Node, items: readonly DisplayItem[]): void {
    const qualityOf = ({ itemId }: DisplayItem) => sysData.sysPet.findById(itemId)?.quality ?? 0;
    const best = items.toSorted((a, b) => qualityOf(b) - qualityOf(a));
    showRows(content, this.propItemPrefab, best, PropItem, (cell, item) => cell.setData(item));
  }

  onclickConfirm(): void {
    this.#confirm?.();
    this.close();
  }
}
