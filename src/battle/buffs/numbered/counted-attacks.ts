import { Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';

/** Every few attacks are special. Value: how many it takes. */
abstract class AttackCounter extends Buff {
  attackCount = 0;
  triggerAttackCount = 0;

  override exBuff(): void {
    this.triggerAttackCount = this.value(0);
    super.exBuff();
  }

  protected get isDue(): boolean {
    return this.attackCount >= this.triggerAttackCount;
  }
}

/** A double hit for certain. */
export class Buff91 extends AttackCounter implements HooksOf<91> {
  exLjBuff(): void {
    this.attackCount++;
  }

  checkLjBuff(): boolean {
    return this.isDue;
  }

  resetLjBuff(): void {
    this.attackCount = 0;
  }
}

/** Passes all defence. */
export class Buff95 extends AttackCounter implements HooksOf<95> {
  exWsfyBuff(): void {
    this.attackCount++;
  }

  checkWsfyBuff(): boolean {
    return this.isDue;
  }

  resetWsfyBuff(): boolean {
    this.attackCount = 0;
    return true;
  }
}
