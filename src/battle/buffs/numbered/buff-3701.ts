import { IconType } from '../../effects/tip-kinds';
import { calDamage } from '../../units/damage/damage-formulas';
import { WHOLE } from '../../units/damage/fight-attr';
import { Buff } from '../buff';

/** Fight seconds, whatever the row says. */
const DELAY = 2;

/** A blow that comes later, or at once when the buff is taken away. Value: its damage. */
export class Buff3701 extends Buff {
  override exBuff(): void {
    this.time = DELAY;
    super.exBuff();
  }

  override exitBuff(): void {
    const { A: caster, B: bearer, ff } = this;
    if (!caster || !ff || this.values.length === 0) return;
    const damage = calDamage(caster.attr, bearer.attr, this.value(0) / WHOLE, 1, ff);
    bearer.dedHp(damage, IconType.none, 0, caster);
  }
}
