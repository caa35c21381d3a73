import { BuffType } from '../buffs/buff-type';

/** Effect sets of the strikes that buffs bring down on the enemy, by their kinds. */
export const strikes = {
  36: 'effect/skill/skill_fx_11101',
  [BuffType.zhsd]: 'effect/skill/skill_fx_buff_37',
} as const;
