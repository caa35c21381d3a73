import { TOLERANCE } from '../../effects/reached';
import { WHOLE } from '../../units/damage/fight-attr';
import { type AttrChange, Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';
import { changeOf } from '../derived-buffs';

/** Grows with each whole fight second. Values: gain, and the most; the last step may pass it. */
export class Buff47 extends Buff {
  hitTime = 0;
  /** Seconds that count so far. */
  lastTime = 0;
  attrValues: number[] = [0];

  get maxTime(): number {
    return this.value(this.attrValues.length) / this.value(0);
  }

  override updateBuff(seconds: number): void {
    if (this.lastTime >= this.maxTime) return;
    this.hitTime += seconds;
    const whole = Math.floor(this.hitTime + TOLERANCE);
    if (whole <= this.lastTime) return;
    this.lastTime = whole;
    this.attrValues = this.attrValues.map((_, i) => this.value(i) * whole);
    this.hasGrown();
  }

  protected hasGrown(): void {
    this.A?.calBuffsAttr();
    this.B.calBuffsAttr();
  }

  override getAttr(): AttrChange {
    return changeOf(this, this.attrValues);
  }
}

/** Two attributes. Values: their gains, and the most of the first. */
export class Buff33 extends Buff47 {
  override attrValues = [0, 0];
}

/** The speed of attacks above all. The bearer takes its attribute when anything else changes those. */
export class Buff34 extends Buff47 implements HooksOf<34> {
  atkSpd = 1;

  protected override hasGrown(): void {
    this.atkSpd = 1 + this.attrValues[0]! / WHOLE;
  }
}
