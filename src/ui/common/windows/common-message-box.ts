/*
 * Puts a question to the player: the opener fills it through `init`, and the OK button runs the
 * stored action first and closes the box after it.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { ViewObject } from '../../views/view-object';

/** A question that is answered with yes or by closing it. */
export class CommonMessageBox extends ViewObject {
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

  /**
   * Without an action the box stays open.
   */
  onclickOk(): void {
    if (!this.calaback) return;
    this.calaback();
    this.close();
  }
}
