import type { FSkillData } from '../../units/casts/f-skill-data';
import { WHOLE } from '../../units/damage/fight-attr';
import type { HooksOf } from '../buff-hooks';
import type { BuffType } from '../buff-type';
import { StateBuff } from '../state-buff';

/** Real seconds, and size of the second creature. */
const DELAY = 0.3;
const SIZE = 0.4;

/** A small creature follows the next one that is called. Value: share of its usual life. */
export class Buff712 extends StateBuff implements HooksOf<typeof BuffType.buff712> {
  trigger(skill: FSkillData): void {
    const life = this.value(0) / WHOLE;
    const caster = this.A;
    this.node.destroy();
    caster?.scheduleOnce(() => caster.callMonster(skill, life, SIZE), DELAY);
  }
}
