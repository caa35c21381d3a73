import type { Skins } from '#state/public-def/looks';
import type { FightAttr } from '../units/damage/fight-attr';

/** A row of `monsterRef`. Any field of the attribute record can be a column. */
export interface MonsterRow extends Partial<Omit<FightAttr, 'icon' | 'name'>> {
  id: number;
  name: string;
  icon: string;
  /** Name of the model, below `monster/`. */
  modle: string;
  /** Entrance effect of a boss; "0" for none. */
  appearanceEffect?: string;
  /** See `MonsterType`. */
  monsterType: number;
  /** Which level bands it grows by; 0 or absent: it doesn't. */
  growthType?: number;
  /** What one wears who looks like a player; `roleType` is his career. */
  skins?: Skins;
  skill?: number[];
  buff_id?: number[];
  /** What players should know of a boss: 1 for a strength, 2 for anything else, then a word, and the whole of it. */
  bossDesc?: readonly (readonly [kind: string, tag: string, description: string])[];
}

export const MonsterType = {
  /** Stronger than the others of its camp. */
  elite: 2,
  boss: 3,
  /** Looks like a player; its skills are ready from the start. */
  hero: 5,
  /** The strongest of a camp without a boss. */
  captain: 6,
} as const;

/** Monster id, level, count. */
export type MonsterCampEntry = readonly [id: number, level: number, count: number];
