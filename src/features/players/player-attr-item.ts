/*
 * Shows an attribute's name beside a value that is already text, and picks and orders the
 * attributes for such lists.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { AttrGroupType, type AttributeRow } from '../equipment/rows';

export class PlayerAttrItem extends Component {
  txt_name = ref(Label);
  txt_value = ref(Label);

  setData({ name }: AttributeRow, value: string): void {
    this.txt_name.text = name;
    this.txt_value.text = value;
  }
}

/** What lists show of a hero: the final values, then all others. */
export function listedAttributes(): AttributeRow[] {
  const isFinal = ({ type }: AttributeRow) => type === AttrGroupType.final;
  // The filter makes a new array, so sorting leaves the shared table as it is. A final row against
  // another gives -1 and goes first; rows of the same standing follow Order.
  return sysData.sysEquip.attr
    .filter(({ show }) => show !== 1)
    .sort((a, b) => Number(isFinal(b)) - Number(isFinal(a)) || a.Order - b.Order);
}
