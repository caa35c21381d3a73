/*
 * Writes an attribute, given as a pair of id and value, in three layouts: two labels, two labels
 * with a bar, or one rich text. All take the name from `nameOf` and the value from `revealNum`,
 * and keep nothing between calls.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { RichText } from '#engine/ui/rich-text';
import type { AttrPair } from '#features/equipment/rows';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';

const nameOf = ([id]: AttrPair) => sysData.sysEquip.attrName(id);

/** An attribute with its value. */
export class WingAttrItem extends Component {
  attr_name = ref(Label);
  cur_value = ref(Label);

  updateUI(pair: AttrPair): void {
    this.attr_name.text = nameOf(pair);
    this.cur_value.text = `+${revealNum(...pair)}`;
  }
}

/** An attribute, measured by the highest value that it can have. */
export class WingSubAttrItem extends Component {
  attr_name = ref(Label);
  cur_value = ref(Label);
  progress = ref(ProgressBar);

  updateUI(pair: AttrPair, most: number): void {
    this.attr_name.text = nameOf(pair);
    this.cur_value.text = `+${revealNum(...pair)}`;
    // A value of 30 with a highest of 120 fills a quarter. Values above the highest stop at a full
    // bar, and a highest of 0 also gives a full bar instead of a division by zero.
    this.progress.progress = most > 0 ? Math.min(1, pair[1] / most) : 1;
  }
}

/** Both in one text; mode 2 leaves out the value. */
export class WingSecondeAttrItem extends Component {
  txt_attr = ref(RichText);

  updateUI(pair: AttrPair, mode = 1, flag = false): void {
    // `flag` brings the value back in modes that would leave it out.
    const value = flag || mode === 1 ? `<color=#25DE3F>${revealNum(...pair)}</color>` : '';
    this.txt_attr.text = `<color=#E6DD9F>${nameOf(pair)}</color>${value}`;
  }
}
