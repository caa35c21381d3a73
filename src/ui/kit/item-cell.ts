import { SpriteFrame } from '#engine/asset';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { QualityLook } from './quality-look';

/** A square for an item on the plate of its quality. */
export class ItemCell extends QualityLook {
  icon = ref(Sprite);
  count = ref(Label);
  /** By quality; the first is that of an empty cell. */
  plates = refs(SpriteFrame);

  protected override showQuality(): void {
    const plate = this.getComponent(Sprite);
    if (plate) plate.frame = this.plates[this.quality] ?? this.plates[0] ?? null;
  }
}
