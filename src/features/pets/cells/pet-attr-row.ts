/*
 * Writes an attribute's name and its bonus into two labels; the value comes already formatted, so
 * "12" reads "+12".
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';

/** What a pet adds to an attribute. */
export class PetAttrRow extends Component {
  txt_name = ref(Label);
  txt_attribute_bonus = ref(Label);

  init(name: string, value: string): void {
    this.txt_name.text = name;
    this.txt_attribute_bonus.text = `+${value}`;
  }
}
