import { Component } from '#engine/component';
import { Pressable } from '#engine/ui/pressable';

/** Seconds in which a second tap on what has opened the window may still follow. */
const LATE = 0.4;

/** What lies around a window: a tap there closes it. */
export class AroundWindow extends Component {
  override onEnable(): void {
    const button = this.getComponent(Pressable)!;
    button.interactable = false;
    this.scheduleOnce(() => {
      button.interactable = true;
    }, LATE);
  }
}
