import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { setSprite } from '#state/utils';
import type { SquareRow } from './rows';

/** Seconds for which a building jumps, and for which it shines. */
const JUMP = 0.25;
const SHINE = 0.6;

export interface Square {
  row: SquareRow;
  /** 0 for a free place. */
  level: number;
}

/** A square of the ring with its building. */
export class SkyLineMapItem extends Component {
  icon = ref(Sprite);
  plate = ref(Sprite);
  /** By the level of the building. */
  plates = refs(SpriteFrame);
  label_lv = ref(Label);
  light = ref(Node);
  /** What the building holds for whoever comes by. */
  fudai = ref(Node);
  #square: Square | null = null;
  #isCovered = false;
  #isCoveredByLucky = false;
  clicked: ((square: Square) => void) | null = null;

  setData(square: Square): void {
    this.#square = square;
    const { icons } = square.row;
    void setSprite(this.icon, icons[Math.max(0, square.level - 1)] ?? icons[0]!);
    this.plate.frame = this.plates[Math.min(square.level, this.plates.length - 1)]!;
    this.icon.node.opacity = square.level > 0 ? 255 : 110;
    this.label_lv.text = square.level > 0 ? String(square.level) : '';
    this.light.active = false;
  }

  playAni(): void {
    const { node } = this.icon;
    tween(this)
      .during(JUMP, share => node.setScale(1 + 0.25 * Math.sin(Math.PI * share)))
      .start();
  }

  /** Under a piece the gift is out of sight. */
  hideFudai(isHidden: boolean, isLucky = false): void {
    if (isLucky) this.#isCoveredByLucky = isHidden;
    else this.#isCovered = isHidden;
    this.fudai.active = !this.#isCovered && !this.#isCoveredByLucky;
  }

  showCjEff(): void {
    this.light.active = true;
    this.scheduleOnce(() => {
      this.light.active = false;
    }, SHINE);
  }

  onClick(): void {
    if (this.#square) this.clicked?.(this.#square);
  }
}
