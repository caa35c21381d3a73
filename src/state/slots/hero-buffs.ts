import { reportError } from '#engine/errors';
import { Slot } from './slot';

/** What the hero fights with; the battle says what it is. */
// biome-ignore lint/suspicious/noEmptyInterface: declared by the battle
export interface HeroBuff {}

type Giver = () => readonly HeroBuff[];

export const buffGivers = new Slot<Giver, readonly Giver[]>();

/** What all features give the hero now. A feature that fails must not keep him from his fight. */
export function heroBuffs(): HeroBuff[] {
  return [...buffGivers.values()].flatMap(giver => {
    try {
      return giver();
    } catch (error) {
      reportError(error, 'buffs of the hero');
      return [];
    }
  });
}
