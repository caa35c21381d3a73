import { hpTipsCache } from '../../effects/hp-tips-cache';
import { countDown } from '../../effects/reached';
import type { CObject } from '../../units/c-object';
import type { FSkillData } from '../../units/casts/f-skill-data';
import { WHOLE } from '../../units/damage/fight-attr';
import type { Buff } from '../buff';
import type { FightEvent, HooksOf, RowTriggers } from '../buff-hooks';
import type { BuffType } from '../buff-type';
import { rowValue } from '../skill-buff-row';
import { CountingBuff, SkillBoundBuff } from './skill-bound-buff';

/** Tells the player that one of the unit's buffs has just done something. */
function showTrigger(unit: CObject | null): void {
  if (unit?.ff?.isWatched) hpTipsCache.showEffect(unit.node, 'fx_buff_205');
}

/** Makes a skill ready sooner that is cooling now. */
function hurry(skill: FSkillData, seconds: number): void {
  skill.time = Math.max(0, skill.time - seconds);
}

/** After an event. Values: which one, share of the cooldown, rest. */
export class Buff703 extends SkillBoundBuff implements HooksOf<703> {
  /** Fight seconds until it is ready. */
  tempCd = 0;

  override updateBuff(seconds: number): void {
    this.tempCd = countDown(this.tempCd, seconds);
  }

  trigger(event: FightEvent): void {
    const skill = this.skillData;
    if (this.tempCd > 0 || event !== this.value(0) || !skill || skill.time <= 0) return;
    showTrigger(this.B);
    this.tempCd = this.value(2);
    hurry(skill, (skill.__skill.skillCd * this.value(1)) / WHOLE);
  }
}

/** A skill cools faster with each thing that is counted. */
abstract class CoolingBuff extends CountingBuff {
  protected cool(step: number, most: number): void {
    if (!this.skillData) return;
    showTrigger(this.B);
    this._tempCount++;
    const share = Math.min(step * this._tempCount, most);
    this.skillData.skillTimeJS = (this.skillData.__skill.skillCd * share) / WHOLE;
  }
}

/** With each creature that its bearer calls. Values: share of the cooldown, at most. */
export class Buff705 extends CoolingBuff implements HooksOf<typeof BuffType.buff705> {
  trigger(): void {
    this.cool(this.value(0), this.value(1));
  }
}

/** With each buff of some kinds that its bearer lays. Values: the keys of those, share of the cooldown, at most. */
export class Buff728 extends CoolingBuff implements HooksOf<typeof BuffType.buff728> {
  trigger(buff: Buff): void {
    if (this.ids(0).includes(buff.__skillBuff.key)) this.cool(this.value(1), this.value(2));
  }
}

/** An event of its skill makes all others ready sooner. Values: which one, damage of that hit, seconds. */
export class Buff718 extends SkillBoundBuff implements HooksOf<718> {
  trigger(skill: FSkillData, event: FightEvent): number {
    if (!this.isOwn(skill) || event !== this.value(0)) return 1;
    showTrigger(this.A);
    for (const other of this.A?.skills ?? []) if (other !== skill) hurry(other, this.value(2));
    return this.value(1) / WHOLE;
  }
}

/** Makes the first skill ready sooner that calls a creature. The row holds the share of the cooldown. */
export const Buff706_static: RowTriggers[typeof BuffType.buff706] = {
  trigger(caster, row) {
    const skill = caster.skills?.find(({ __skill, time }) => __skill.monsterId && time > 0);
    if (skill) hurry(skill, (skill.__skill.skillCd * rowValue(row, 0)) / WHOLE);
  },
};
