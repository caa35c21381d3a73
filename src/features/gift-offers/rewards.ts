import type { Configuration } from '#state/tables/configuration';

type Reward = readonly [itemId: number, amount: number];
interface Tables {
  skillRef?: readonly NonNullable<Configuration['skillRef']>[number][];
  roleRef: readonly Configuration['roleRef'][number][];
}

/** Gifts hold a skill for each family of careers, from 1 to 3, and the player gets the one of his own. */
export function rewardsFor<R extends Reward>(
  family: number,
  rewards: readonly R[] = [],
  { skillRef = [], roleRef }: Tables,
): R[] {
  const familyOf = ([itemId]: R) => {
    const career = skillRef.find(({ item }) => item === itemId)?.roleId;
    return roleRef.find(({ id }) => id === career)?.roleCareerRfid ?? family;
  };
  return rewards.filter(reward => familyOf(reward) === family);
}
