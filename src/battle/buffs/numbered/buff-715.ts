import { sysData } from '#state/sys-data';
import type { CObject } from '../../units/c-object';
import type { FSkillData } from '../../units/casts/f-skill-data';
import type { HooksOf } from '../buff-hooks';
import type { BuffType } from '../buff-type';
import { BuffTarget } from '../skill-buff-row';
import { SkillBoundBuff } from './skill-bound-buff';

const harmful: readonly number[] = [BuffTarget.struck, BuffTarget.enemies];

/** The more harm others have laid on a victim, the more its skill adds. Values: for how many, how many, which, at most. */
export class Buff715 extends SkillBoundBuff implements HooksOf<typeof BuffType.buff715> {
  trigger(skill: FSkillData, target: CObject): void {
    if (!this.isOwn(skill)) return;
    const held = target.getAllBuff().filter(({ __skillBuff }) => harmful.includes(__skillBuff.target)).length;
    const count = Math.min(Math.ceil((held * this.value(1)) / this.value(0)), this.value(3));
    const row = sysData.sysSkill?.findBuffById(this.value(2));
    for (let i = 0; i < count; i++) target.addBuff(this.A, row);
  }
}
