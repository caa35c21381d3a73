import type { Node } from '#engine/node';
import type { Label } from '#engine/ui/label';
import type { Sprite } from '#engine/ui/sprite';
import type { ItemChange } from '#messages/records/item-change';
import type { ItemRow } from '../tables/sys-item';
import { Slot } from './slot';

/** What a cell has room for besides the picture of its item. */
export interface CellParts {
  num: Label;
  /** Light behind the picture, and a sign at its edge with a light of its own. */
  szAni: Node;
  szTab: Sprite;
  szTabAni: Node;
}

/** What is special about items of a type. */
export interface ItemKind {
  /** They are pieces of their own, which the feature keeps in place of the bag: hears of each change. */
  keep?(change: ItemChange): void;
  /** Those that it keeps, as the bag lists them. */
  kept?(): readonly object[];
  /** Hears of all changes of the bag, once they are stored. */
  stored?(changes: readonly ItemChange[]): void;
  /** What a tap in the bag does, in place of explaining the item. */
  use?(itemId: number): void;
  /** For how many more of what comes out of such an item there is room. */
  room?(): number;
  /** Presents one that has just been won. `index` counts those of the same moment. Gives the view once it is there. */
  present?(itemId: number, index: number): unknown;
  /** Where its picture lies, if not among those of items. */
  picture?(item: ItemRow): string | undefined;
  /** Adds to what a cell shows. */
  adorn?(cell: CellParts, item: ItemRow): void;
}

/** By their `ItemType`. */
export const specialItems = new Slot<ItemKind>();

export const itemKind = (type = 0): ItemKind => specialItems.get(type) ?? {};

export const itemKinds = (): Iterable<ItemKind> => specialItems.values();
