import { countDown } from '../../effects/reached';
import type { FSkillData } from '../../units/casts/f-skill-data';
import { WHOLE } from '../../units/damage/fight-attr';
import type { FightEvent, HooksOf } from '../buff-hooks';
import type { BuffType } from '../buff-type';
import { CountingBuff } from './skill-bound-buff';

/** A skill does more damage, the more often something has happened. */

const raised = (gain: number, most: number): number => 1 + Math.min(gain, most) / WHOLE;

/** With each creature. Values: gain, at most. */
export class Buff710 extends CountingBuff implements HooksOf<typeof BuffType.buff710> {
  trigger(): void {
    this._tempCount++;
    if (this.skillData) this.skillData.skillRatio = raised(this.value(0) * this._tempCount, this.value(1));
  }
}

/** With each event of a kind. Values: which one, gain, at most, rest. */
export class Buff711 extends CountingBuff implements HooksOf<711> {
  /** Fight seconds until the next one counts. */
  _tempTime = 0;

  override updateBuff(seconds: number): void {
    this._tempTime = countDown(this._tempTime, seconds);
  }

  trigger(event: FightEvent): void {
    if (this._tempTime > 0 || event !== this.value(0)) return;
    this._tempCount++;
    this._tempTime = this.value(3);
    if (this.skillData) this.skillData.skillRatio = raised(this.value(1) * this._tempCount, this.value(2));
  }
}

/** With each use; the one under way counts. Values: gain from the start, gain, at most. */
export class Buff724 extends CountingBuff implements HooksOf<typeof BuffType.buff724> {
  trigger(skill: FSkillData): void {
    if (this.isOwn(skill)) this._tempCount++;
  }

  getDamage(skill: FSkillData): number {
    return this.isOwn(skill) ? raised(this.value(0) + this.value(1) * this._tempCount, this.value(2)) : 1;
  }
}

/** With all skills but the weapon that its bearer uses. Values: gain from the start, gain, for how many, at most. */
export class Buff725 extends CountingBuff implements HooksOf<typeof BuffType.buff725> {
  trigger(): void {
    this._tempCount++;
  }

  getDamage(skill: FSkillData): number {
    if (!this.isOwn(skill)) return 1;
    return raised(this.value(0) + (this.value(1) * this._tempCount) / this.value(2), this.value(3));
  }
}

/** With each creature, from the first on. Values: gain from then on, gain, at most. */
export class Buff729 extends CountingBuff implements HooksOf<typeof BuffType.buff729> {
  trigger(): void {
    this._tempCount++;
  }

  getDamage(skill: FSkillData): number {
    if (!this.isOwn(skill) || this._tempCount === 0) return 1;
    return raised(this.value(0) + this.value(1) * this._tempCount, this.value(2));
  }
}
