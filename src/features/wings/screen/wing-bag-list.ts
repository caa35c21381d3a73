import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import type { XScrollContainer } from '#ui/lists/x-scroll-container';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { WingEquipItem } from '../cells/wing-equip-item';
import type { WingRecord } from '../values';

type Fill = (cell: WingEquipItem, piece: WingRecord) => void;

/** Pieces as a grid. There can be more than a thousand, so they come one in each frame. */
export class WingBagList extends Component {
  bag_scr = ref(ScrollView);
  bag_pref = ref(Prefab);
  tips_node = ref(Node);
  wingBags: readonly WingRecord[] = [];
  #list: XScrollView | null = null;
  #slots: XScrollContainer<WingRecord>[] = [];
  #fill: Fill = () => {};

  /** Places of the bag that are taken. */
  get addNum(): number {
    return this.#slots.length;
  }

  /** Places stay for what comes into them, and with them what the player has scrolled to. */
  show(pieces: readonly WingRecord[], fill: Fill): void {
    this.#list ??= new XScrollView(this.bag_scr);
    this.#list.keep(pieces.length);
    this.#slots = this.#slots.slice(0, pieces.length);
    this.#fill = fill;
    this.wingBags = pieces;
    this.tips_node.active = pieces.length === 0;
    for (const [i, slot] of this.#slots.entries()) {
      slot.data = pieces[i]!;
      if (slot.isDisplay) this.#draw(slot);
    }
  }

  override update(): void {
    const piece = this.wingBags[this.addNum];
    if (!piece || !this.#list) return;
    const slot = this.#list.add<WingRecord>(this.bag_pref);
    slot.data = piece;
    slot.initCallback = this.#draw;
    this.#slots.push(slot);
  }

  #draw = (slot: XScrollContainer<WingRecord>): void =>
    this.#fill(slot.scrollItem!.getComponent(WingEquipItem)!, slot.data);
}
