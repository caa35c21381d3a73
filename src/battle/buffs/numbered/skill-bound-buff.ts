import type { FSkillData } from '../../units/casts/f-skill-data';
import { StateBuff } from '../state-buff';

/** Belongs to one skill of its bearer, and does nothing but what that one asks of it. */
export abstract class SkillBoundBuff extends StateBuff {
  protected isOwn(skill: FSkillData): boolean {
    return skill === this.skillData;
  }
}

/** Counts something, for as long as it lasts. */
export abstract class CountingBuff extends SkillBoundBuff {
  _tempCount = 0;
}
