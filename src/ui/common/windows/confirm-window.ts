import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { sysData } from '#state/sys-data';
import type { WindowTipsRow } from '#state/tables/sys-window-tips';
import { ViewObject } from '../../views/view-object';
import { getTipsDataById, setTipsDataById } from './reminders';

/** States of the option not to be reminded again. */
const TICKED = 1;
const UNTICKED = 2;

/** Asks the player before something happens, in the caller's words or by a row of the window-tips table. */
export class ConfirmWindow extends ViewObject {
  title = ref(Label);
  desc = ref(RichText);
  btnTxt1 = ref(Label);
  btnTxt2 = ref(Label);
  /** The option not to be reminded again, and its tick. */
  toggle = ref(Node);
  yes = ref(Node);
  nodeCancel = ref(Node);
  btnClose = ref(Node);
  calaback: (() => void) | null = null;
  /** Runs whenever the window is left by one of its buttons, after a confirmation too. */
  cancelCallback: (() => void) | null = null;
  id: number = UNTICKED;
  data: WindowTipsRow | null = null;

  init(text: string, confirm: () => void, title = '', confirmCaption = ''): void {
    if (title) this.title.text = title;
    this.desc.text = text;
    this.calaback = confirm;
    this.toggle.active = false;
    if (confirmCaption) this.btnTxt2.text = confirmCaption;
  }

  /** Confirms at once for a player who did not want to be asked again; nothing shows then. */
  initWindows(row: WindowTipsRow, confirm: () => void, ...values: (string | number)[]): void {
    if (getTipsDataById(row.refId)) {
      confirm();
      this.close();
      return;
    }
    this.title.text = row.title;
    this.btnTxt1.text = row.btnTxt1;
    this.btnTxt2.text = row.btnTxt2;
    this.nodeCancel.active = row.closeBtn === 1;
    this.data = row;
    this.calaback = confirm;
    this.toggle.active = row.todayTip?.[0] === 1;
    this.setToggle(this.id === TICKED);
    this.desc.text = questionOf(row, values);
  }

  setToggle(isTicked: boolean): void {
    this.yes.active = isTicked;
  }

  onclickToggle(): void {
    this.id = this.id === TICKED ? UNTICKED : TICKED;
    this.setToggle(this.id === TICKED);
  }

  onclickOk(): void {
    if (!this.calaback) return;
    this.calaback();
    if (this.data && this.toggle.active) setTipsDataById(this.data.refId, this.id === TICKED);
    this.onclose();
  }

  onclose(): void {
    this.cancelCallback?.();
    this.close();
  }

  override getViewName(): string {
    return 'ConfirmWindow';
  }
}

/** Each value takes the first place that is marked with its number. */
export function questionOf({ text, showRes }: WindowTipsRow, values: readonly (string | number)[]): string {
  const icon = showRes && sysData.sysItem.getItemCfg(showRes)?.icon;
  return values.reduce<string>((filled, value, i) => {
    const shown = i === 0 && icon ? `<img src='${icon}'/> ${value}` : String(value);
    return filled.replace(`#{${i + 1}}`, () => shown);
  }, text);
}
