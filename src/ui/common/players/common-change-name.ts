import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { setSprite } from '#state/utils';
import { TextDialog } from './text-dialog';

/** For new names and for gift codes. The opener sets what it says after it has been shown. */
export class CommonChangeName extends TextDialog {
  title = ref(Label);
  /** Over the input. */
  caption = ref(Label);
  descTxt = ref(Label);
  costNode = ref(Node);
  costItem = ref(Sprite);
  costNum = ref(Label);
  btnName = ref(Label);
  btnRed = ref(Node);

  setTopTitle(text: string): void {
    this.title.text = text;
  }

  setTitle(text: string): void {
    if (text) this.caption.text = text;
  }

  setDescTxt(text: string): void {
    this.descTxt.text = text;
    this.descTxt.node.active = true;
  }

  setCostInfo(icon: string, amount: string | number): void {
    this.costNode.active = true;
    void setSprite(this.costItem, icon);
    this.costNum.text = String(amount);
  }

  setBtnName(text: string): void {
    this.btnName.text = text;
  }

  setBtnRedPoint(isShown: boolean): void {
    this.btnRed.active = isShown;
  }

  /** Shown while the input is empty. */
  setInputDesc(text: string): void {
    this.edit_box.placeholder = text;
  }
}
