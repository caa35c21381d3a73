import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { PropItem } from '#ui/widgets/prop-item';

/** A reward of a gift pack, with a text below it. */
export class PackRewardItem extends Component {
  item = ref(PropItem);
  label = ref(Label);

  init(itemId: number, text: string): void {
    this.item.setData({ itemId, amount: 0 }, false);
    this.label.text = text;
  }
}
