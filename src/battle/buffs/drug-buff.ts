import { IconType } from '../effects/tip-kinds';
import { attackOf } from '../units/damage/damage-formulas';
import { WHOLE } from '../units/damage/fight-attr';
import { BuffType } from './buff-type';
import { rowValue } from './skill-buff-row';
import { TickingBuff } from './states/ticking-buff';

/** Poison: takes a share of the caster's attack each fight second, for as long as the caster lives. */
export class DrugBuff extends TickingBuff {
  override exBuff(): void {}

  protected override tick(): void {
    const caster = this.A;
    if (!caster?.isAlive) return;
    const ratio = rowValue(this.__skillBuff, 0) / WHOLE;
    const raised = this.B.getBuffByType(BuffType.buff723)?.getDamage() ?? 1;
    this.B.dedHp(attackOf(caster.attr) * ratio * raised, IconType.lx, 0, caster);
  }
}
