/*
 * Shows one answer or buff and marks whether it is the chosen one. The choice lives in
 * playerData.wingLevelData: setData compares the row's index with it, and a tap writes the index
 * back and then calls the handler. The tap itself leaves the marks alone, so they move by a later
 * setSelect or setData.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { WingLevelEeventType } from '../rows';

const { answer, buff } = WingLevelEeventType;

/** An answer or a buff to choose. */
export class WingCheckItem extends Component {
  label_tit = ref(Label);
  node_select = ref(Node);
  node_gou = ref(Node);
  _index = 0;
  _type: number | undefined;
  _bid = 0;
  _clickHandler: (() => void) | null = null;

  setData(text: string, index: number, type: number, buffId = 0): void {
    const { wingLevelData } = playerData;
    this._index = index;
    this._type = type;
    // A call without a buff id keeps the old _bid; only a tap on a buff reads it.
    if (buffId) this._bid = buffId;
    this.label_tit.text = text;
    const isBuff = type === buff && index === wingLevelData.selectBuffInd;
    // The stored index may now belong to another buff, so its id is taken anew.
    if (isBuff) wingLevelData.selectBid = buffId;
    this.setSelect(isBuff || (type === answer && index === wingLevelData.selectAnswerInd));
  }

  setClickHandler(handler: () => void): void {
    this._clickHandler = handler;
  }

  onClickBtn(): void {
    const { wingLevelData } = playerData;
    if (this._type === buff) {
      wingLevelData.selectBuffInd = this._index;
      wingLevelData.selectBid = this._bid;
    } else if (this._type === answer) wingLevelData.selectAnswerInd = this._index;
    this._clickHandler?.();
  }

  getIndex(): number {
    return this._index;
  }

  setSelect(isSelected: boolean): void {
    this.node_gou.active = isSelected;
    this.node_select.active = isSelected;
  }
}
