import type { WindowTipsRow } from '#state/tables/sys-window-tips';
import { CommonMessageBox } from '#ui/common/windows/common-message-box';
import { questionOf } from '#ui/common/windows/confirm-window';

/** Asks the player on the screen of a fight, where the usual windows are hidden. */
export class ZFCopyConfirm extends CommonMessageBox {
  initWindows(row: WindowTipsRow, confirm: () => void, ...values: (string | number)[]): void {
    this.init(questionOf(row, values), confirm, row.title);
    this.btnTxt1.text = row.btnTxt1;
    this.btnTxt2.text = row.btnTxt2;
  }

  onclickCancel(): void {
    this.close();
  }

  /** It is a part of the screen, and waits there for the next question. */
  override close(): void {
    this.node.active = false;
  }
}
