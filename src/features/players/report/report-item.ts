/*
 * A row with a tick that flips its own flag when tapped and tells its owner, but leaves the hook
 * alone: the mark changes only when setSelect is called, so the owner decides what is shown as
 * ticked.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';

/** A reason that can be ticked. */
export class ReportItem extends Component {
  txt_desc = ref(Label);
  img_hook = ref(Node);
  idx = 0;
  isSelect = false;
  selectCallback: ((index: number, isSelected: boolean) => void) | null = null;

  initData(index: number, text: string): void {
    this.idx = index;
    this.isSelect = false;
    this.txt_desc.text = text;
  }

  setSelect(isSelected: boolean): void {
    this.isSelect = isSelected;
    this.img_hook.active = isSelected;
  }

  onClickSelect(): void {
    this.isSelect = !this.isSelect;
    this.selectCallback?.(this.idx, this.isSelect);
  }
}
