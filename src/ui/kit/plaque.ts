import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { qualities } from '../theme';

const DARK = '#3a2d84';

/** A title on a plate in the colour of a quality; dark without one. */
export class Plaque extends Component {
  label = ref(Label);
  fill = ref(Sprite);
  private shownQuality = 0;

  get quality(): number {
    return this.shownQuality;
  }
  set quality(quality: number) {
    this.shownQuality = quality;
    this.fill.color = qualities[quality - 1]?.plate[1] ?? DARK;
  }
}
