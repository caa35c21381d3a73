import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';

/** A square for an item on the plate of its quality. */
export class ItemCell extends Component {
  icon = ref(Sprite);
  count = ref(Label);
  /** By quality; the first is that of an empty cell. */
  plates = refs(SpriteFrame);
  private shownQuality = 0;

  get quality(): number {
    return this.shownQuality;
  }
  set quality(quality: number) {
    this.shownQuality = quality;
    const plate = this.getComponent(Sprite);
    if (plate) plate.frame = this.plates[quality] ?? this.plates[0] ?? null;
  }
}
