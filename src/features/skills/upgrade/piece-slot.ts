/*
 * Draws one slot of a star's price: frame and icon by the quality asked for, and how far the
 * current choice covers the count. It works only from the two arguments of setData, so its owner
 * has to call that again whenever price or choice changes.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { changeNumToK, setSprite } from '#state/utils';
import { type PieceChoice, type PieceCost, totalOf } from './piece-choice';

/** Pieces of any skill of a quality, as players know them. */
const kinds: Record<number, { icon: string; name: string }> = {
  7: { icon: 'img_jncg_sp03', name: '极品碎片' },
  6: { icon: 'img_jncg_sp02', name: '精品碎片' },
  5: { icon: 'img_jncg_sp01', name: '卓越碎片' },
  4: { icon: 'img_jncg_sp01', name: '稀有碎片' },
};

/** A place for the pieces of other skills that a star costs. */
export class PieceSlot extends Component {
  frame = ref(Sprite);
  sp_icon = ref(Sprite);
  add = ref(Node);
  txt_count = ref(RichText);
  txt_name = ref(Label);

  /** Hidden where the star costs none. */
  setData(cost: PieceCost | undefined, choice: PieceChoice): void {
    // Without a cost the need is 0, which hides the node and leaves its old look as it was.
    const [quality, need] = cost ?? [0, 0];
    const kind = kinds[quality];
    this.node.active = need > 0;
    if (need <= 0) return;
    const total = totalOf(choice);
    const isChosen = total > 0;
    const look = sysData.sysEquip.fingColorId(quality);
    if (look) void setSprite(this.frame, DRD.icon.equipQuality + look.bottom);
    if (kind) void setSprite(this.sp_icon, DRD.icon.itemPath + kind.icon);
    this.txt_name.text = kind?.name ?? '';
    this.add.active = !isChosen;
    this.sp_icon.node.active = isChosen;
    // Enough turns the whole fraction green, too little only the first number red: 3 chosen of 5
    // gives a red 3 before a plain /5.
    this.txt_count.text =
      total >= need
        ? `<color=#669837>${changeNumToK(total, 0)}/${need}</color>`
        : `<color=#c45c52>${changeNumToK(total, 0)}</color>/${need}`;
  }
}
