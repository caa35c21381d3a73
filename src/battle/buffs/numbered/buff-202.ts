import { WHOLE } from '../../units/damage/fight-attr';
import { Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';

/** Skills hurt the more, the more often they have hit. Values: share for each hit, and how many hits count. */
export class Buff202 extends Buff implements HooksOf<202> {
  buffCount = 0;

  exJnDjBuff(damage: number): number {
    this.buffCount = Math.min(this.buffCount + 1, this.value(1));
    return Math.floor((damage * this.buffCount * this.value(0)) / WHOLE);
  }
}
