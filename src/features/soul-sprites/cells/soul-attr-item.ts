/*
 * Fills one line of attributes: the name, the present value and, where a next pair is given, an
 * arrow and the value to come.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { AttrPair } from '#features/equipment/rows';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';

/** An attribute of a sprite, and what it will be. */
export class SoulAttrItem extends Component {
  attrName = ref(Label);
  attrValue1 = ref(Label);
  attrValue2 = ref(Label);
  arrow = ref(Node);

  init(pair: AttrPair, next?: AttrPair, single = false): void {
    this.attrName.text = sysData.sysEquip.attrName(pair[0]);
    this.attrValue1.text = revealNum(...pair);
    // Without `next` the second label stays active but empty; `single` hides it together with the
    // arrow, even when `next` is given.
    this.attrValue2.text = next && !single ? revealNum(...next) : '';
    this.attrValue2.node.active = !single;
    this.arrow.active = next !== undefined && !single;
  }
}
