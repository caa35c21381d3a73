import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { CCDebug } from '#startup/cc-log';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { SelectItem } from './select-item';

/** Rows that are seen at once. */
const LONGEST = 11;

export const delayText = (seconds: number | undefined): string => (seconds ? `${seconds}秒` : '无延迟');

/** The list of delays under the button of a slot. Whatever is pressed closes it. */
export class SkillSelectitem extends ViewObject {
  content = ref(RowList);
  /** The area that scrolls. */
  scall = ref(Node);
  list: readonly number[] = [];
  /** Height of a row. */
  h = 0;
  index = 0;
  callback: (() => void) | null = null;

  initData(options: readonly number[], slot: number): void {
    this.list = options;
    this.index = slot;
    this.h = this.content.row.height;
    this.content.showRows(options, SelectItem, (row, option) =>
      row.init(false, delayText(option), 0, () => this.onclickClose()),
    );
  }

  /** Hangs the list down from the button. Only once the view is on the screen. */
  initNode(width: number, button: Node, callback: () => void): void {
    this.callback = callback;
    const rows = this.list.length > 10 ? LONGEST : this.list.length + 1;
    this.scall.setAnchor(0.5, 1);
    this.scall.setSize(width, rows * this.h);
    const holder = button.parent;
    if (!holder) return;
    CCDebug('SkillSelectitem-initNode', holder, holder.position, holder.worldPosition);
    const { x, y } = holder.worldPosition;
    tween(this.scall)
      .to(0.01, { worldPosition: { x: x + button.x, y: y - 10, z: 0 } })
      .start();
  }

  onclickClose(): void {
    this.callback?.();
    this.node.destroy();
  }
}
