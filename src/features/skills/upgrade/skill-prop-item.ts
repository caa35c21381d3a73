/*
 * Draws one kind of piece with the number held and the number picked. A tap decides nothing here:
 * it reports the row through selectCallBack, and whoever listens works out the new number and
 * returns it through setSelectNum, which redraws text and mark.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { playerData } from '#state/player-data';
import { changeNumToK } from '#state/utils';
import { PropItem } from '#ui/widgets/prop-item';
import { pieceName } from './piece-choice';

/** Pieces of one skill that may pay for a star of another. */
export class SkillPropItem extends Component {
  propItem = ref(PropItem);
  txtNum = ref(RichText);
  txtName = ref(Label);
  idx = 0;
  itemId = 0;
  needNum = 0;
  selectNum = 0;
  ownNum = 0;
  selectCallBack: ((index: number, itemId: number, held: number) => void) | null = null;

  setData(idx: number, itemId: number, needNum: number, selectNum: number): void {
    this.idx = idx;
    this.itemId = itemId;
    this.needNum = needNum;
    // Has to be read before setSelectNum, which prints it behind the slash.
    this.ownNum = playerData.bag.getAmount(itemId);
    this.propItem.setData({ itemId, amount: this.ownNum }, false);
    this.propItem.setClickHandler(() => this.onClickSelect());
    // Without a name for the piece, the label keeps the text it already has.
    this.txtName.text = pieceName(itemId) || this.txtName.text;
    this.setSelectNum(selectNum);
  }

  setSelectNum(count: number): void {
    this.selectNum = count;
    const held = changeNumToK(this.ownNum, 0);
    this.txtNum.text =
      count > 0
        ? `<color=#669837>${changeNumToK(count, 0)}/${held}</color>`
        : `<color=#c45c52>0</color>/${held}`;
    this.propItem.setGetIcon(count > 0);
  }

  onClickSelect(): void {
    this.selectCallBack?.(this.idx, this.itemId, this.ownNum);
  }
}
