/*
 * Shows health, shield and cooldown over a fighter as parts from 0 to 1. One item serves fairies
 * and monsters in turn, so setState() has to come first: it decides which bars are visible and
 * which of them takes the health.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { ProgressBar } from '#engine/ui/progress-bar';

export const InfoState = { elf: 0, monster: 1 } as const;

/** The bars over somebody who fights. */
export class TFInfoItem extends Component {
  /** What shows of a fairy only, and of a monster only. */
  elfOnly = refs(Node);
  pbHp = ref(ProgressBar);
  pbShield = ref(ProgressBar);
  pbCD = ref(ProgressBar);
  pbMonster = ref(ProgressBar);
  #state: number = InfoState.elf;

  setState(state: number): void {
    this.#state = state;
    for (const node of this.elfOnly) node.active = state === InfoState.elf;
    this.pbMonster.node.active = state !== InfoState.elf;
  }

  setHpValue(part: number): void {
    // In the wrong state, the value would go to the bar that is hidden.
    (this.#state === InfoState.elf ? this.pbHp : this.pbMonster).progress = part;
  }

  setShieldValue(part: number): void {
    this.pbShield.progress = part;
    // An empty shield bar is hidden altogether and comes back with the first shield.
    this.pbShield.node.active = part > 0;
  }

  setCDValue(part: number): void {
    this.pbCD.progress = part;
  }
}
