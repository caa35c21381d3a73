import type { FSkillData } from '../../units/casts/f-skill-data';
import { WHOLE } from '../../units/damage/fight-attr';
import type { HooksOf } from '../buff-hooks';
import type { BuffType } from '../buff-type';
import { shieldCaster } from '../derived-buffs';
import { UNTIL_USED_UP } from '../shield-buff';
import { CountingBuff } from './skill-bound-buff';

/** Its skill shields the more, the more creatures have been called. Values: for how many, share of health, at most. */
export class Buff717 extends CountingBuff implements HooksOf<typeof BuffType.buff717> {
  trigger(): void {
    this._tempCount++;
  }

  trigger2(skill: FSkillData): void {
    const caster = this.A;
    if (!caster || !this.isOwn(skill)) return;
    // Any size above nothing keeps the shield; its own one follows.
    const shield = shieldCaster(this, 1, UNTIL_USED_UP);
    if (!shield) return;
    const share = Math.min((this._tempCount / this.value(0)) * this.value(1), this.value(2));
    shield.shieldValue = (caster.attr.fin_hp * share) / WHOLE;
    caster.flushHp();
  }
}
