import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { type RefTarget, ref } from '#engine/refs';

/** A list short enough to make a row for each of its entries. */
export class RowList extends Component {
  content = ref(Node);
  row = ref(Prefab);

  /** The same for rows whose outermost component does the filling. */
  showRows<T, Row extends Component>(
    entries: readonly T[],
    type: RefTarget<Row>,
    fill: (row: Row, entry: T, index: number) => void,
  ): void {
    this.show(entries, (node, entry, index) => fill(node.getComponent(type)!, entry, index));
  }

  /** Rows are used again; `fill` sets up all that a row shows. */
  show<T>(entries: readonly T[], fill: (row: Node, entry: T, index: number) => void): void {
    for (const [i, row] of [...this.content.children].entries()) row.active = i < entries.length;
    for (const [i, entry] of entries.entries()) {
      const row = this.content.children[i] ?? instantiate(this.row);
      fill(row, entry, i);
      if (!row.parent) this.content.addChild(row);
    }
  }
}
