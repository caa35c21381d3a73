/*
 * Hands one reward's id and amount to an item cell and puts the caller's finished text into the
 * label `floor`.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { PropItem } from '../../widgets/prop-item';

/** One of the best rewards of a track. */
export class CommonRewardTopItem extends Component {
  item = ref(PropItem);
  floor = ref(Label);

  init(itemId: number, amount: number, caption: string): void {
    this.item.setData({ itemId, amount });
    this.floor.text = caption;
  }
}
