import { reportError } from '#engine/errors';

/** What the hero fights with; the battle says what it is. */
// biome-ignore lint/suspicious/noEmptyInterface: declared by the battle
export interface HeroBuff {}

type Giver = () => readonly HeroBuff[];

const givers: Giver[] = [];

export const addHeroBuffs = (giver: Giver): void => void givers.push(giver);

/** What all features give the hero now. One in trouble must not keep him from his fight. */
export function heroBuffs(): HeroBuff[] {
  return givers.flatMap(giver => {
    try {
      return giver();
    } catch (error) {
      reportError(error, 'buffs of the hero');
      return [];
    }
  });
}
