import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { screen } from '#engine/screen';
import { Label } from '#engine/ui/label';
import type { Vec3 } from '#engine/vec3';
import { sysData } from '#state/sys-data';

const MARGIN = 20;

/** A bubble that tells what an item is for. It hangs into the screen from the place it is about. */
export class PropIntro extends Component {
  item = ref(Node);
  label = ref(Label);

  init(itemId: number, place: Readonly<Vec3>): void {
    this.label.text = sysData.sysItem.getItemCfg(itemId)?.manual ?? '';
    const x = place.x >= screen.visibleWidth / 2 ? 1 : 0;
    const y = place.y >= screen.visibleHeight / 2 ? 1 : 0;
    const text = this.label.node;
    this.label.layoutNow();
    this.item.setSize(text.width + 2 * MARGIN, text.height + 2 * MARGIN);
    this.item.setAnchor(x, y);
    text.setAnchor(x, y);
    text.setPosition(x === 1 ? -MARGIN : MARGIN, y === 1 ? -MARGIN : MARGIN);
    this.item.worldPosition = place;
  }

  onclickButton(): void {
    this.item.destroy();
  }
}
