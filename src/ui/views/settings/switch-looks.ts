import type { Node } from '#engine/node';

/** How far the knob of a switch lies from its middle. */
const KNOB = 40;

/** A switch has a ground for each state, and a knob that lies on its side. */
export function showSwitch(on: Node, off: Node, knob: Node, isOn: boolean): void {
  on.active = isOn;
  off.active = !isOn;
  knob.setPosition(isOn ? KNOB : -KNOB, 0);
}

/** A tab has a look for when it is chosen, "yes", and one for when it is not, "no". */
export function showChosen(tab: Node | undefined, isChosen: boolean): void {
  const [yes, no] = [tab?.child('yes'), tab?.child('no')];
  if (yes) yes.active = isChosen;
  if (no) no.active = !isChosen;
}
