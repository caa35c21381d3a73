import { IconType } from '../../effects/tip-kinds';
import type { CObject } from '../../units/c-object';
import { attackOf } from '../../units/damage/damage-formulas';
import { WHOLE } from '../../units/damage/fight-attr';
import type { HooksOf } from '../buff-hooks';
import type { BuffType } from '../buff-type';
import type { BuffValues, SkillBuffRow } from '../skill-buff-row';
import { CountingBuff } from './skill-bound-buff';

/**
 * Turns controls back on who sent them, for a second, and strikes him. Values: how often, share of attack. Two who
 * carry it send a control to and fro until one has none left.
 */
export class Buff714 extends CountingBuff implements HooksOf<typeof BuffType.buff714> {
  trigger(source: CObject, row: SkillBuffRow, values: BuffValues | undefined, timeFactor: number): boolean {
    const caster = this.A;
    if (!caster || this._tempCount >= this.value(0)) return false;
    this._tempCount++;
    const control = source.addBuff(caster, row, values, timeFactor);
    if (!control) return false;
    control.time = timeFactor;
    source.dedHp((attackOf(caster.attr) * this.value(1)) / WHOLE, IconType.none, 0, caster);
    return true;
  }
}
