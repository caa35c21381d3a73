import type { Dot } from '../dots';
import { slot } from './slot';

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

const buttons = slot<SideButton>();

export function addSideButtons(added: Readonly<Record<number, SideButton>>): void {
  for (const [code, button] of Object.entries(added)) buttons.set(Number(code), button);
}

export const sideButton = (code: number): SideButton | undefined => buttons.get(code);
