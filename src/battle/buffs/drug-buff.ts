import { reached } from '../effects/reached';
import { IconType } from '../effects/tip-kinds';
import { WHOLE } from '../units/fight-attr';
import { Buff } from './buff';
import { BuffType } from './buff-type';

/** Poison: takes a share of the caster's attack each fight second, for as long as the caster lives. */
export class DrugBuff extends Buff {
  /** Fight seconds since the last tick. */
  doTime = 0;

  override exBuff(): void {}

  override updateBuff(seconds: number): void {
    this.doTime += seconds;
    if (!reached(this.doTime, 1)) return;
    this.doTime = 0;
    const caster = this.A;
    if (!caster?.isAlive) return;
    const { fin_atk, PVPrectify } = caster.attr;
    const ratio = Number(this.__skillBuff.addAttr[0] ?? 0) / WHOLE;
    const raised = this.B.getBuffByType(BuffType.buff723)?.getDamage() ?? 1;
    this.B.dedHp((fin_atk / (PVPrectify || 1)) * ratio * raised, IconType.lx, 0, caster);
  }
}
