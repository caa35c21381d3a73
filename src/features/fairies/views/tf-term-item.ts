/*
 * Draws a term either as a bare icon or as a card with its description. The card hands the row to
 * the icon inside it, and both keep the row so that a tap can pass it to a callback. The owner
 * sets that callback separately from the data.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { setSprite } from '#state/utils';
import { qualities } from '#ui/theme';
import { GridPlaceHelper } from '../board/grid-place-helper';
import type { TFTermRow } from '../rows';

type Clicked = (row: TFTermRow) => void;

/** The sign of a term. */
export class TFTermIconItem extends Component {
  iconBg = ref(Sprite);
  iconTerm = ref(Sprite);
  txtDesc = ref(Label);
  nodeUp = ref(Node);
  data: TFTermRow | null = null;
  itemClickCb: Clicked | null = null;

  setData(row: TFTermRow): void {
    this.data = row;
    void setSprite(this.iconBg, `kit/cell_${row.quality}`);
    void GridPlaceHelper.setSprite(this.iconTerm, `icon/${row.icon}`);
    this.txtDesc.text = row.word;
    this.nodeUp.active = row.word !== '';
  }

  btnItemClick(): void {
    // Without data or a callback a tap does nothing. setData4Fight sets no callback on the icon
    // inside a card.
    if (this.data) this.itemClickCb?.(this.data);
  }
}

/** A term with what it does. */
export class TFTermItem extends Component {
  comTermIcon = ref(TFTermIconItem);
  /** Of a card, in the colour of the term's quality. */
  paper = optional(Sprite);
  txtDesc = ref(Label);
  nodeRecommend = ref(Node);
  nodeMask = ref(Node);
  txtUnlock = ref(Label);
  data: TFTermRow | null = null;
  cb: Clicked | null = null;

  /** Masked until the halo has been enhanced so far; 0 for what is open. */
  setData4Fight(row: TFTermRow, unlockLevel = 0, showRecommend = true): void {
    this.data = row;
    this.comTermIcon.setData(row);
    // Qualities count from 1 and the array from 0, so quality 3 reads entry 2. A card without
    // paper skips this.
    if (this.paper) this.paper.color = qualities[row.quality - 1]!.plate[1];
    this.txtDesc.text = row.desc;
    // Needs both the caller's wish and the row's own mark; a list of terms already taken passes
    // false.
    this.nodeRecommend.active = showRecommend && row.recommend === 1;
    // With unlockLevel 0 the mask is off; with 5 it is on and the text names level 5.
    this.nodeMask.active = unlockLevel > 0;
    this.txtUnlock.text = `强化${unlockLevel}级解锁`;
  }

  setCallback(callback: Clicked): void {
    this.cb = callback;
  }

  btnItemClick(): void {
    if (this.data) this.cb?.(this.data);
  }
}
