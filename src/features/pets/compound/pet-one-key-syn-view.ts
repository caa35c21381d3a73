import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { sysData } from '#state/sys-data';
import type { DisplayItem } from '#state/utils';
import { RowList, showRows } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';

const petOf = ({ itemId }: DisplayItem) => sysData.sysPet.findById(itemId);
const qualityOf = (item: DisplayItem) => petOf(item)?.quality ?? 0;

interface Join {
  cost: DisplayItem[];
  result: DisplayItem[];
}

/** What the pets of one kind become. */
export class PetJoinRow extends Component {
  beforeSynContent = ref(Node);
  afterSynContent = ref(Node);
  propItemPrefab = ref(Prefab);

  init({ cost, result }: Join): void {
    for (const [content, items] of [
      [this.beforeSynContent, cost],
      [this.afterSynContent, result],
    ] as const) {
      const best = items.toSorted((a, b) => qualityOf(b) - qualityOf(a));
      showRows(content, this.propItemPrefab, best, PropItem, (cell, item) => cell.setData(item));
    }
  }
}

/** What goes and what comes when pets are joined. */
export class PetOneKeySynView extends FullScreenView {
  joins = ref(RowList);
  #confirm: (() => void) | null = null;

  init(
    cost: readonly DisplayItem[],
    result: readonly DisplayItem[],
    confirm: (() => void) | null = null,
  ): void {
    this.#confirm = confirm;
    const kinds = new Map<number | undefined, Join>();
    const joinOf = (item: DisplayItem): Join => {
      const kind = petOf(item)?.type;
      const join = kinds.get(kind) ?? { cost: [], result: [] };
      kinds.set(kind, join);
      return join;
    };
    for (const item of cost) joinOf(item).cost.push(item);
    for (const item of result) joinOf(item).result.push(item);
    const best = ({ result }: Join) => Math.max(0, ...result.map(qualityOf));
    const rows = [...kinds.values()].sort((a, b) => best(b) - best(a));
    this.joins.showRows(rows, PetJoinRow, (row, join) => row.init(join));
  }

  onclickConfirm(): void {
    this.#confirm?.();
    this.close();
  }
}
