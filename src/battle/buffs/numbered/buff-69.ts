/*
 * Deals one extra blow from the caster to the unit passed in, worked out from the attributes both
 * have at that moment.
 */
import { IconType, NumType } from '../../effects/tip-kinds';
import type { CObject } from '../../units/c-object';
import { calDamage } from '../../units/damage/damage-formulas';
import { WHOLE } from '../../units/damage/fight-attr';
import { Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';

/** Whoever strikes back does so once more. Value: damage. */
export class Buff69 extends Buff implements HooksOf<69> {
  exFtBuff(target: CObject): void {
    const { A: caster, ff } = this;
    if (!caster || !ff) return;
    const damage = calDamage(caster.attr, target.attr, this.value(0) / WHOLE, 1, ff);
    // The word floats at the caster, while the blow itself carries no icon.
    caster.floatWord(IconType.fj, NumType.none, 0);
    target.dedHp(damage, IconType.none, 0, caster);
  }
}
