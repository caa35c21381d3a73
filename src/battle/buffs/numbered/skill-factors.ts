import { IconType, NumType } from '../../effects/tip-kinds';
import type { CObject } from '../../units/c-object';
import type { FSkillData } from '../../units/casts/f-skill-data';
import { WHOLE } from '../../units/damage/fight-attr';
import type { HooksOf } from '../buff-hooks';
import { BuffType } from '../buff-type';
import { StateBuff } from '../state-buff';
import { CountingBuff, SkillBoundBuff } from './skill-bound-buff';

/** Raises the first hit of its skill, once. Value: damage. */
export class Buff708 extends CountingBuff implements HooksOf<typeof BuffType.buff708> {
  trigger(skill: FSkillData): number {
    if (this._tempCount > 0 || !this.isOwn(skill)) return 1;
    this._tempCount++;
    return this.value(0) / WHOLE;
  }
}

/** Value: damage of the skill. */
export class Buff709 extends StateBuff implements HooksOf<709> {
  getAddDamage(): number {
    return this.value(0) / WHOLE;
  }
}

/** Strikes shields once more. Values: share of them that this takes, gain of the skill against everybody. */
export class Buff719 extends SkillBoundBuff implements HooksOf<typeof BuffType.buff719> {
  trigger(skill: FSkillData, target: CObject): number {
    if (!this.isOwn(skill)) return 1;
    const shields = target.getAllBuffByType(BuffType.shield);
    const strength = shields.reduce((sum, { shieldValue }) => sum + shieldValue, 0);
    if (strength > 0) {
      target.dedHp((strength * this.value(0)) / WHOLE, IconType.none, 0, this.A);
      target.floatWord(IconType.pd, NumType.none, 0);
    }
    return 1 + this.value(1) / WHOLE;
  }
}

/** Poison does another damage to its bearer. Value: how much. */
export class Buff723 extends StateBuff implements HooksOf<typeof BuffType.buff723> {
  getDamage(): number {
    return this.value(0) / WHOLE;
  }
}
