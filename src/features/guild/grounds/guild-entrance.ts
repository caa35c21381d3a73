import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { dotOf } from '#state/dots';
import { sysData } from '#state/sys-data';
import { stopClock } from '#ui/kit/count-down';

/** A building that leads into a function. It stands there once the function has a screen. */
export class GuildEntrance extends Component {
  functionId = 0;
  red = ref(Node);
  lock = optional(Node);
  /** Over the building, such as when it opens. */
  note = optional(Label);

  /** With `isRed` the answer is known, otherwise the function's own dot counts. */
  refresh(isRed?: boolean): boolean {
    const { functionId } = this;
    this.node.active = functionId === 0 || sysData.sysFuncOpen.hasScreen(functionId);
    const isOpen = functionId === 0 || sysData.sysFuncOpen.IsOpenFunction(functionId);
    if (this.lock) this.lock.active = !isOpen;
    this.red.active = isOpen && (isRed ?? dotOf(functionId) !== false);
    return this.red.active;
  }

  /** Nothing for an empty text. */
  say(text: string): void {
    if (!this.note) return;
    stopClock(this.note);
    this.note.text = text;
    this.note.node.parent!.active = text !== '';
  }
}
