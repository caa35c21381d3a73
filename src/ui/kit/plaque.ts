import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { qualities } from '../theme';
import { QualityLook } from './quality-look';

const DARK = '#3a2d84';

/** A title on a plate in the colour of a quality; dark without one. */
export class Plaque extends QualityLook {
  label = ref(Label);
  fill = ref(Sprite);

  protected override showQuality(): void {
    this.fill.color = qualities[this.quality - 1]?.plate[1] ?? DARK;
  }
}
