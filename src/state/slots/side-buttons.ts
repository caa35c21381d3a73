import type { Dot } from '../dots';
import { Slot } from './slot';

/** A fixed button at a side of the home screen. It stands in `homeView.xml`, and its `data` there is its code. */
export interface SideButton {
  press(): void;
  /**
   * For how many seconds it stays, which it counts down: 0 while it is not there, `Infinity` without an end. It is asked
   * every second, and so may clear away an offer whose time is over.
   */
  timeLeft(): number;
  dot?: Dot;
  /** In place of the text in the markup. */
  title?(): string;
}

export const sideButtons = new Slot<SideButton>();

export const sideButton = (code: number): SideButton | undefined => sideButtons.get(code);
