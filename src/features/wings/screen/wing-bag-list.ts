import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { WingEquipItem } from '../cells/wing-equip-item';
import type { WingRecord } from '../values';

/** Pieces as a grid. There can be more than a thousand, so they come one in each frame. */
export class WingBagList extends Component {
  bag_scr = ref(ScrollView);
  bag_pref = ref(Prefab);
  tips_node = ref(Node);
  wingBags: readonly WingRecord[] = [];
  /** So many have their place. */
  addNum = 0;
  #list: XScrollView | null = null;
  #fill: (cell: WingEquipItem, piece: WingRecord) => void = () => {};

  show(pieces: readonly WingRecord[], fill: (cell: WingEquipItem, piece: WingRecord) => void): void {
    this.#list ??= new XScrollView(this.bag_scr);
    this.#list.clear();
    this.#fill = fill;
    this.wingBags = pieces;
    this.addNum = 0;
    this.tips_node.active = pieces.length === 0;
  }

  override update(): void {
    const piece = this.wingBags[this.addNum];
    if (!piece || !this.#list) return;
    this.addNum++;
    const slot = this.#list.add<WingRecord>(this.bag_pref);
    slot.data = piece;
    slot.initCallback = () => this.#fill(slot.scrollItem!.getComponent(WingEquipItem)!, slot.data);
  }
}
