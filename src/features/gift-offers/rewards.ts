import type { ItemPair } from '#state/public-def/items';
import type { Configuration } from '#state/tables/configuration';
import type { DressRow } from '#state/tables/sys-set';

interface Tables {
  skillRef?: readonly NonNullable<Configuration['skillRef']>[number][];
  roleRef: readonly Configuration['roleRef'][number][];
  dressSumRef: readonly DressRow[];
}

const Use = { none: 0, family: 1, own: 2 } as const;

/** The stage of the career with which all players begin. */
const BEGINNER = 1;

/** Of skills and looks that are for some careers only, what a career can do with them; nothing for all else. */
function useOf([itemId]: ItemPair, career: number, { skillRef = [], roleRef, dressSumRef }: Tables) {
  const own = roleRef.find(({ id }) => id === career)!;
  const look = dressSumRef.find(({ default: price }) => price?.[0] === itemId);
  if (look && look.role > 0) {
    if (look.role !== own.roleCareerRfid) return Use.none;
    // Skills change with the family, looks do not, and a beginner may still choose another one.
    return own.stage > BEGINNER ? Use.own : Use.family;
  }
  // An item can teach each career a skill of its own.
  const taughtTo = skillRef.flatMap(({ item, roleId }) => (item === itemId && roleId ? [roleId] : []));
  if (taughtTo.length === 0) return undefined;
  if (taughtTo.some(id => own.areaCareerSkill.includes(id))) return Use.own;
  const isOfFamily = roleRef.some(
    ({ id, roleCareerRfid }) => taughtTo.includes(id) && roleCareerRfid === own.roleCareerRfid,
  );
  return isOfFamily ? Use.family : Use.none;
}

/**
 * Gifts hold such skills and looks for all careers. The player gets his own: before he has chosen his way through the
 * careers of his family, one of that family. Where none is for him, he gets them all.
 */
export function rewardsFor<R extends ItemPair>(
  career: number,
  rewards: readonly R[] = [],
  tables: Tables,
): R[] {
  const uses = new Map(rewards.map(reward => [reward, useOf(reward, career, tables)]));
  const whoseUse = (wanted: number) => rewards.filter(reward => uses.get(reward) === wanted);
  const own = whoseUse(Use.own);
  const chosen = own.length > 0 ? own : whoseUse(Use.family).slice(0, 1);
  if (chosen.length === 0) return [...rewards];
  return rewards.filter(reward => uses.get(reward) === undefined || chosen.includes(reward));
}

/** Whether the career can use all that it would get. */
export const isOfUse = (career: number, rewards: readonly ItemPair[] = [], tables: Tables): boolean =>
  rewardsFor(career, rewards, tables).every(reward => (useOf(reward, career, tables) ?? Use.own) === Use.own);
