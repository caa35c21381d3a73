import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import type { AttrPair } from '../rows';

/** An attribute now and, behind an arrow, after the next step. */
export class GodAttrItem extends Component {
  attr_name = ref(Label);
  cur_value = ref(Label);
  next_value = ref(Label);
  arrow = ref(Node);

  updateUI([id, value]: AttrPair, next?: AttrPair): void {
    this.attr_name.text = sysData.sysEquip.attrName(id);
    this.cur_value.text = value > 0 ? revealNum(id, value, true) : '0%';
    this.next_value.text = next ? revealNum(next[0], next[1], true) : '';
    this.next_value.node.active = next !== undefined;
    this.arrow.active = next !== undefined;
  }

  /** For soul stones. The layout places the values. */
  updateUI4Enchanting(now: AttrPair, next?: AttrPair): void {
    this.updateUI(now, next);
  }
}

/** One row for each attribute; further rows hide. */
export function showAttributes(
  rows: readonly GodAttrItem[],
  now: readonly AttrPair[],
  next?: readonly AttrPair[],
): void {
  for (const [i, row] of rows.entries()) {
    row.node.active = i < now.length;
    if (now[i]) row.updateUI(now[i], next?.[i]);
  }
}
