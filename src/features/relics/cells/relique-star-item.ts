import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { Stars } from '#ui/kit/stars';

const ROW = 5;

/** Up to five stars in a row; above that one star of another colour for every five, with a number. */
export class ReliqueStarItem extends Component {
  starNode1 = ref(Stars);
  starNode2 = ref(Node);
  star_bg = ref(Sprite);
  frame_list = refs(SpriteFrame);
  star_lv = ref(Label);
  starLev = 1;

  setData(star: number): void {
    this.starLev = Math.max(1, star);
    const round = Math.ceil(this.starLev / ROW) - 1;
    this.starNode1.node.active = round === 0;
    this.starNode2.active = round > 0;
    if (round === 0) {
      this.starNode1.lit = this.starLev;
      return;
    }
    this.star_bg.frame = this.frame_list[round - 1] ?? null;
    this.star_lv.text = String(this.starLev - round * ROW);
  }
}
