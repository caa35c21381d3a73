import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';

/** A box on the grounds, from which a few members can take something. */
export class GuildBoxItem extends Component {
  labelCount = ref(Label);
  plate = ref(Node);
  /** Its place, from 0. */
  index = 0;
  /** How often it still gives something. */
  count = 0;

  tapped: () => void = () => {};

  override onLoad(): void {
    this.plate.active = false;
  }

  onClick(): void {
    this.tapped();
  }

  setCount(left: number, max: number): void {
    this.count = left;
    this.labelCount.text = `${left}/${max}`;
  }
}
