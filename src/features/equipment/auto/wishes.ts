import type { EquipRecord } from '#messages/records/equipment';
import type { AttrGroup, AutoSettings } from './settings';

/** What drops have to be so that they are kept. The server sells by it, the client says what happens. */
export interface Wishes {
  /** The lowest. */
  quality: number;
  /** Only what raises the fight score. */
  mustRise: boolean;
  /** Both groups have to hold, not just one of them. */
  needsBoth: boolean;
  /** Attributes that a drop must have; none where any will do. */
  groups: readonly (readonly number[])[];
}

/** In a group, any attribute will do. */
const ANY = -1;

export function wishesOf(settings: AutoSettings): Wishes {
  const { quality, CP, and_or, stats1, stats1Type, stats2, stats2Type } = settings;
  const wanted = ({ id1, id2 }: AttrGroup, takesPart: boolean) =>
    takesPart ? [id1, id2].filter(id => id !== ANY) : [];
  const groups = [wanted(stats1, stats1Type), wanted(stats2, stats2Type)];
  return { quality, mustRise: CP, needsBoth: and_or, groups };
}

export function isWanted(drop: EquipRecord, wishes: Wishes, isBetter: () => boolean): boolean {
  const { quality, mustRise, needsBoth, groups } = wishes;
  if ((drop.quality ?? 0) < quality || (mustRise && !isBetter())) return false;
  const holds = groups.map(group => group.every(id => drop.attr?.[id] !== undefined));
  return needsBoth ? holds.every(Boolean) : holds.some(Boolean);
}
