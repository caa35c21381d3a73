import type { BagItem } from '#messages/records/item-change';

export class ItemData {
  constructor(readonly itemdata: BagItem) {}
}
