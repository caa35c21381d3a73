/*
 * Wraps a general item cell and adds the weight and a selection mark. A list fills it through
 * setData and may replace the usual click on the item with its own callback, which receives this
 * cell and can read its data and index.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { FishInfo } from '#messages/records/fish';
import { sysData } from '#state/sys-data';
import { PropItem } from '#ui/widgets/prop-item';

/** A fish as a cell: what it is, how heavy, and how many. */
export class FishingPropItem extends Component {
  comItem = ref(PropItem);
  txtWeight = ref(Label);
  nodeSelected = ref(Node);
  data: FishInfo = {};
  index = 0;
  #clicked: ((cell: FishingPropItem) => void) | null = null;

  setData(fish: FishInfo, index = 0): void {
    this.data = fish;
    this.index = index;
    const { fishId = 0, fishWeight = 0, fishCount = 1 } = fish;
    // Filling the cell anew keeps a callback that was set before; without one, the handler is
    // null.
    this.comItem.clickHandler = this.#clicked && (() => this.#clicked?.(this));
    this.comItem.setData({ itemId: fishId, amount: fishCount }, fishCount !== 1);
    // A weight of 0 hides the whole label with its background, as the ranking does on purpose by
    // passing 0.
    this.txtWeight.node.parent!.active = fishWeight > 0;
    this.txtWeight.text = sysData.sysFishing.txtWeightUnit(fishWeight);
    // Cells start unmarked, so a list that marks them has to call setSelected after setData.
    this.setSelected(false);
  }

  setData4Rank(fish: FishInfo): void {
    this.setData(fish);
  }

  /** In place of telling what fish it is. */
  setClickCallback(clicked: (cell: FishingPropItem) => void): void {
    this.#clicked = clicked;
    this.comItem.clickHandler = () => clicked(this);
  }

  setSelected(isSelected: boolean): void {
    this.nodeSelected.active = isSelected;
  }
}
