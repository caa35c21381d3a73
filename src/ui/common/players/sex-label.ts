/*
 * Shows the frame that belongs to the given number, or a text in its place when there is none.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';

/** A sign for those who have said their sex: 1 male, 2 female. */
export class SexLabel extends Component {
  sex = ref(Sprite);
  iconFrame = refs(SpriteFrame);
  txt_sex = ref(Label);

  setData(sex: number): void {
    // 2 takes index 1; 0 leads to index -1, which holds nothing and so gives the text.
    const frame = this.iconFrame[sex - 1] ?? null;
    this.sex.node.active = frame !== null;
    this.sex.frame = frame;
    this.txt_sex.node.active = frame === null;
    this.txt_sex.text = frame ? '' : '不详';
  }
}
