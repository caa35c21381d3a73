import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';

/** A round seat for something worn, learnt or to be won. */
export class Medallion extends Component {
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
  private shownQuality = 0;
  private isChosen = false;
  private isLocked = false;

  get quality(): number {
    return this.shownQuality;
  }
  set quality(quality: number) {
    this.shownQuality = quality;
    this.#look();
  }

  get chosen(): boolean {
    return this.isChosen;
  }
  set chosen(chosen: boolean) {
    this.isChosen = chosen;
    this.#look();
  }

  /** Grey, with a lock, whatever the quality. */
  get locked(): boolean {
    return this.isLocked;
  }
  set locked(locked: boolean) {
    this.isLocked = locked;
    this.lock.active = locked;
    this.icon.grey = locked;
    this.#look();
  }

  #look(): void {
    this.plate.frame = this.plates[this.isLocked ? 0 : this.shownQuality] ?? this.plates[0] ?? null;
    if (this.rim) this.rim.frame = this.rims[this.isChosen ? 1 : 0] ?? null;
  }
}
