import type { CObject } from '../../units/c-object';
import { checkHpPercentDamage } from '../../units/damage/damage-formulas';
import { WHOLE } from '../../units/damage/fight-attr';
import type { HooksOf } from '../buff-hooks';
import { RestingBuff } from './resting-buff';

/**
 * Every few attacks tear away a share of the victim's health. Values from the second on: attacks, of which health (1
 * lost, 2 greatest, 3 left), share, rest.
 */
export class Buff207 extends RestingBuff implements HooksOf<207> {
  /** Attacks since it last did so. */
  count = 0;

  isOk(target: CObject): number {
    this.count++;
    if (this.buffCD > 0 || this.count < this.value(1)) return 0;
    this.count = 0;
    this.buffCD = this.value(4);
    const { fin_hp } = target.attr;
    const health = { 1: fin_hp - target.hp, 2: fin_hp, 3: target.hp }[this.value(2)] ?? 0;
    return checkHpPercentDamage(this.B.attr, (health * this.value(3)) / WHOLE);
  }
}
