import { SpriteFrame } from '#engine/asset';
import { Node } from '#engine/node';
import { optional, ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { QualityLook } from './quality-look';

/** A round seat for something worn, learnt or to be won. */
export class Medallion extends QualityLook {
  icon = ref(Sprite);
  /** A level or a count. */
  label = ref(Label);
  plate = ref(Sprite);
  /** By quality; the first is that of a seat that is empty or closed. */
  plates = refs(SpriteFrame);
  /** Planets have none. */
  rim = optional(Sprite);
  /** As usual, and of the chosen one. */
  rims = refs(SpriteFrame);
  lock = ref(Node);
  private isChosen = false;
  private isLocked = false;

  get chosen(): boolean {
    return this.isChosen;
  }
  set chosen(chosen: boolean) {
    this.isChosen = chosen;
    this.showQuality();
  }

  /** Grey, with a lock, whatever the quality. */
  get locked(): boolean {
    return this.isLocked;
  }
  set locked(locked: boolean) {
    this.isLocked = locked;
    this.lock.active = locked;
    this.icon.grey = locked;
    this.showQuality();
  }

  protected override showQuality(): void {
    this.plate.frame = this.plates[this.isLocked ? 0 : this.quality] ?? this.plates[0] ?? null;
    if (this.rim) this.rim.frame = this.rims[this.isChosen ? 1 : 0] ?? null;
  }
}
