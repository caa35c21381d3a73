import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import type { WindowTipsRow } from '#state/tables/sys-window-tips';
import { questionOf } from '#ui/common/windows/confirm-window';

/** Asks the player on the screen of a fight, where the usual windows are hidden. */
export class ZFCopyConfirm extends Component {
  title = ref(Label);
  desc = ref(RichText);
  btnTxt1 = ref(Label);
  btnTxt2 = ref(Label);
  calaback: (() => void) | null = null;

  init(text: string, confirm: () => void, title = ''): void {
    if (title) this.title.text = title;
    this.desc.text = text;
    this.calaback = confirm;
  }

  initWindows(row: WindowTipsRow, confirm: () => void, ...values: (string | number)[]): void {
    this.init(questionOf(row, values), confirm, row.title);
    this.btnTxt1.text = row.btnTxt1;
    this.btnTxt2.text = row.btnTxt2;
  }

  onclickOk(): void {
    if (!this.calaback) return;
    this.calaback();
    this.onclickCancel();
  }

  onclickCancel(): void {
    this.node.active = false;
  }
}
