import { ref } from '#engine/refs';
import { EditBox } from '#engine/ui/edit-box';
import { cvSdk } from '#startup/platform/cv-sdk';
import { HttpCode } from '#startup/web-server/enums';
import { ViewObject } from '../../views/view-object';

const NAMES = 2;

/** Takes a text from the player that others may read, and hands it to the opener. */
export abstract class TextDialog extends ViewObject {
  edit_box = ref(EditBox);
  /** In 16-bit units, as the server counts them. */
  max_length = 6;
  setCallback: ((text: string) => void) | null = null;
  #isChecking = false;

  /** The input takes no more than that. */
  setMaxLength(length: number): void {
    this.edit_box.maxLength = length;
    this.max_length = length;
  }

  /** The input takes more, and what is too long is cut. */
  setMaxStringLength(length: number): void {
    this.max_length = length;
  }

  onTextChanged(): void {
    const { text } = this.edit_box;
    if (text.length > this.max_length) this.edit_box.text = cut(text, this.max_length);
  }

  onclickButton(): void {
    const { text } = this.edit_box;
    if (this.#isChecking) return;
    if (text === '') {
      this.viewManage.showTips('请先输入文本');
      return;
    }
    if (text.length > this.max_length) {
      this.viewManage.showTips(`最多${this.max_length}个字符`);
      return;
    }
    this.#isChecking = true;
    cvSdk.checkContent(text, NAMES, ({ code }) => {
      this.#isChecking = false;
      // A player who has closed the dialog meanwhile wants the old name.
      if (this.node.ending) return;
      if (code !== HttpCode.OK) {
        this.viewManage.showTips('该内容含有敏感词汇，请重新输入');
        return;
      }
      this.setCallback?.(text);
      this.close();
    });
  }
}

/** Never through the middle of a character. */
function cut(text: string, length: number): string {
  return text.slice(0, length).replace(/[\ud800-\udbff]$/, '');
}
