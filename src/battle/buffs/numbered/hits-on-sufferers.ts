import type { CObject } from '../../units/c-object';
import type { FSkillData } from '../../units/casts/f-skill-data';
import { WHOLE } from '../../units/damage/fight-attr';
import type { HooksOf } from '../buff-hooks';
import { BuffType } from '../buff-type';
import { layChild } from '../derived-buffs';
import { SkillBoundBuff } from './skill-bound-buff';

const { lx, drug, ice, shield } = BuffType;

/** What a skill does beside its hit to who is bleeding or poisoned. */

const isSuffering = (unit: CObject): boolean => !!(unit.getBuffByType(lx) ?? unit.getBuffByType(drug));

const sufferings = (unit: CObject): number =>
  unit.getAllBuffByType(lx).length + unit.getAllBuffByType(drug).length;

/** Freezes. Value: for how long. */
export class Buff700 extends SkillBoundBuff implements HooksOf<typeof BuffType.buff700> {
  trigger(skill: FSkillData, target: CObject): void {
    if (!this.isOwn(skill) || !isSuffering(target)) return;
    layChild(this, target, ice, [], { sustainTime: this.value(0) });
  }
}

/** Shields one victim of each hit. Value: share of health. */
export class Buff701 extends SkillBoundBuff implements HooksOf<typeof BuffType.buff701> {
  /** Has shielded somebody since the hit began. */
  _tempTrigger = false;

  resetTrigger(): void {
    this._tempTrigger = false;
  }

  trigger(skill: FSkillData, target: CObject): void {
    if (this._tempTrigger || !this.isOwn(skill) || !isSuffering(target)) return;
    this._tempTrigger = true;
    const values = [this.value(0), 0, this.__skillBuff.sustainTime];
    layChild(this, target, shield, values, { shieldType: 1 });
  }
}

/** More damage. Values: for each bleeding and each poison, at most. */
export class Buff702 extends SkillBoundBuff implements HooksOf<typeof BuffType.buff702> {
  getAddDamage(skill: FSkillData, target: CObject): number {
    if (!this.isOwn(skill)) return 1;
    return 1 + Math.min(sufferings(target) * this.value(0), this.value(1)) / WHOLE;
  }
}

/** Heals the caster. Value: share of his attack for each bleeding and each poison. */
export class Buff704 extends SkillBoundBuff implements HooksOf<typeof BuffType.buff704> {
  trigger(skill: FSkillData, target: CObject): void {
    const caster = this.A;
    if (!caster || !this.isOwn(skill)) return;
    caster.addHp((caster.attr.fin_atk * sufferings(target) * this.value(0)) / WHOLE);
  }
}
