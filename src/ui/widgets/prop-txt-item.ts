import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { setBoxlvNumScale, WHOLE } from '#state/utils';
import { PropItem } from './prop-item';

/** An item with a text under it: its name, how likely it is, or how much of something it gives. */
export class PropTxtItem extends Component {
  numTxt = ref(Label);
  item = ref(PropItem);

  /** Without a suffix the value is a chance in units of 100,000. */
  setData(itemId: number, amount: number, value?: number, suffix = ''): void {
    this.item.setData({ itemId, amount });
    if (suffix) this.numTxt.text = `${value}${suffix}`;
    else this.numTxt.text = value ? setBoxlvNumScale(value / WHOLE, 2) : '';
  }
}
