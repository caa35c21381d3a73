import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { type RefTarget, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Pressable } from '#engine/ui/pressable';
import { ScrollView } from '#engine/ui/scroll-view';

/** What the panels of blank rows are drawn with. */
const PALE = 150;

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

  /** For another tab or filter. */
  scrollToTop(): void {
    this.getComponent(ScrollView)?.scrollToTop();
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

/** Blank rows in an empty list, as long as its entries are on their way. They go by what this gives. */
export function showPlaces(content: Node, row: Prefab, count: number): () => void {
  const places = Array.from({ length: content.children.length > 0 ? 0 : count }, () => {
    const place = instantiate(row);
    for (const child of place.children) child.opacity = child.name === 'ground' ? PALE : 0;
    for (const label of place.getComponentsInChildren(Label)) label.text = ' ';
    for (const button of place.getComponentsInChildren(Pressable)) button.enabled = false;
    content.addChild(place);
    return place;
  });
  return () => {
    for (const place of places) {
      place.removeFromParent();
      place.destroy();
    }
  };
}
