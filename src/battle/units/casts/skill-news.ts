import { overallEventTarget } from '#state/overall-event-target';
import type { FF } from '../../field/ff';
import type { FSkillData } from './f-skill-data';

/** A skill of the player's own hero, or a creature that it called, has done damage. */
export interface SkillHitNews {
  ff: FF;
  skillData: FSkillData;
  hp: number;
}

declare module '#state/event-payloads' {
  interface EventPayloads {
    skill_hit: [hit: SkillHitNews];
  }
}

export function skillWasHit(ff: FF, skillData: FSkillData, hp: number): void {
  overallEventTarget.emit('skill_hit', { ff, skillData, hp });
}
