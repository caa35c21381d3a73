import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { HalfFullScreenView } from '../half-full-screen-view';
import { showChosen } from './switch-looks';

const steps = [
  '1、点击小程序“分享”',
  '2、点击“设置”',
  '3、点击“通知管理”',
  '4、打开“接收通知”按钮，并允许“Vesk”发送以下通知',
];

/** Shows step by step where the host keeps its settings for reminders. */
export class SubscribeGuideView extends HalfFullScreenView {
  /** A picture for each step. */
  sprs = refs(Node);
  /** A button for each step, with the looks "yes" and "no". */
  items = refs(Node);
  label_des = ref(Label);
  _curInd = 0;

  override start(): void {
    this._curInd = 0;
    this.showGuide();
  }

  showGuide(): void {
    for (const [index, picture] of this.sprs.entries()) {
      picture.active = index === this._curInd;
      showChosen(this.items[index], index === this._curInd);
    }
    this.label_des.text = steps[this._curInd] ?? '';
  }

  /** "0" goes back and "1" on, around the ends. */
  onChangeSpr(_event: unknown, direction: string): void {
    const count = this.sprs.length;
    this._curInd = (this._curInd + (direction === '0' ? count - 1 : 1)) % count;
    this.showGuide();
  }

  onClick(_event: unknown, index: string): void {
    this._curInd = Number(index);
    this.showGuide();
  }
}
