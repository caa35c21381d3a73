import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import { colors, qualities } from '../theme';
import { QualityLook } from './quality-look';
import { Stars } from './stars';

export const MISSING = { wall: '#7d7168', text: '#7d6f60' };
const READY = '#f2b43c';
/** How much of the light falls on what is missing, so that its grey picture stands out from the wall. */
const DIM = 60;

/** A place on a shelf, lit in the colour of what stands there; what is missing is grey and shows how much is there of it. */
export class Niche extends QualityLook {
  icon = ref(Sprite);
  /** The name on the plate below. */
  label = ref(Label);
  /** Such as a level. */
  note = ref(Label);
  stars = ref(Stars);
  wall = ref(Sprite);
  light = ref(Node);
  /** Only what is missing shows them. */
  bar = ref(ProgressBar);
  num = ref(Label);
  private isOwned = true;
  private isReady = false;

  get owned(): boolean {
    return this.isOwned;
  }
  set owned(owned: boolean) {
    this.isOwned = owned;
    this.showQuality();
  }

  /** Light falls on what is missing and could be had now. */
  get ready(): boolean {
    return this.isReady;
  }
  set ready(ready: boolean) {
    this.isReady = ready;
    this.showQuality();
  }

  protected override showQuality(): void {
    const look = this.isOwned ? qualities[this.quality - 1] : undefined;
    this.wall.color = look?.plate[1] ?? (this.isReady ? READY : MISSING.wall);
    this.label.color = look?.text ?? (this.isOwned ? colors.text : MISSING.text);
    this.icon.grey = !this.isOwned;
    const isLit = this.isOwned || this.isReady;
    this.light.opacity = isLit ? 255 : DIM;
    this.icon.node.opacity = isLit ? 255 : 170;
    this.note.node.active = this.isOwned;
    this.stars.node.active = this.isOwned;
    this.bar.node.active = !this.isOwned;
  }
}
