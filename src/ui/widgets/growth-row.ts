import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';

/** A value as it is, and what the next level makes of it. */
export class GrowthRow extends Component {
  attr_name = ref(Label);
  cur_value = ref(Label);
  next_value = ref(Label);
  arrow = ref(Node);

  /** Without a next value there is no arrow either. */
  init(name: string, value: string, next = ''): void {
    this.attr_name.text = name;
    this.cur_value.text = value;
    this.next_value.text = next;
    this.arrow.active = next !== '';
  }
}
