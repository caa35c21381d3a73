import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';

/** A light on the way between two nodes. */
export class WingLevelPoint extends Component {
  point_green = ref(Node);
  point_hui = ref(Node);

  initData(): void {
    this.showState(true);
  }

  showState(isLit: boolean): void {
    this.point_green.active = isLit;
    this.point_hui.active = !isLit;
  }
}
