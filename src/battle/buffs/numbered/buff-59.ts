import { IconType } from '../../effects/tip-kinds';
import { checkHpPercentDamage } from '../../units/damage/damage-formulas';
import { WHOLE } from '../../units/damage/fight-attr';
import { CasterTickingBuff } from '../states/ticking-buff';

/** Bleeding. Values: share of the greatest health each second; its most and its least as shares of the caster's attack. */
export class Buff59 extends CasterTickingBuff {
  override exBuff(): void {}

  protected override tick(): void {
    const share = (this.B.attr.fin_hp * this.value(0)) / WHOLE;
    const damage = checkHpPercentDamage(this.A!.attr, share, this.value(1), this.value(2));
    this.B.dedHp(damage, IconType.lx, 0, this.A);
  }
}
