import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { type RefTarget, ref } from '#engine/refs';

/** A list short enough to make a row for each of its entries. */
export class RowList extends Component {
  content = ref(Node);
  row = ref(Prefab);

  showRows<T, Row extends Component>(
    entries: readonly T[],
    type: RefTarget<Row>,
    fill: (row: Row, entry: T, index: number) => void,
  ): void {
    showRows(this.content, this.row, entries, type, fill);
  }
}

/** Makes the children of a node one row for each entry. They are used again: `fill` sets up all that a row shows. */
export function showRows<T, Row extends Component>(
  content: Node,
  row: Prefab,
  entries: readonly T[],
  type: RefTarget<Row>,
  fill: (row: Row, entry: T, index: number) => void,
): void {
  for (const [i, node] of [...content.children].entries()) node.active = i < entries.length;
  for (const [i, entry] of entries.entries()) {
    const node = content.children[i] ?? instantiate(row);
    fill(node.getComponent(type)!, entry, i);
    if (!node.parent) content.addChild(node);
  }
}
