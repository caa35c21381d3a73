import type { MonsterCampEntry } from '#battle/field/monster-rows';
import type { CopyLevelRow } from '#features/copies/rows';
import { CopyType } from '#state/public-def/copies';
import { ItemIdStatic } from '#state/public-def/items';
import { HALO_CHARM, HALO_DUST, HALO_SCROLL, HALO_STONE } from '#state/public-def/materials';
import type { Formulas } from '#tools/tables/formulas';
import { levels, sale, saleGrowth, tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdBox, ItemIdCoin, ItemIdGold, ItemIdMountExp } = ItemIdStatic;

/** The levels of a copy, each a little harder than the last. */
export interface Ladder {
  copy: CopyType;
  levels: number;
  /** How strong the monsters of a level are. */
  strength(level: number): number;
  /** What comes in its waves. */
  waves(level: number, strength: number): readonly (readonly MonsterCampEntry[])[];
  /** Whatever else the rows say. Their `level` is the strength if nothing else is said. */
  row(
    level: number,
    strength: number,
  ): Omit<CopyLevelRow, 'copyId' | 'level' | 'baseCamp'> & { level?: number };
}

type Camps = Record<string, { Monstercamp: MonsterCampEntry[] }>;

export const campId = (copy: CopyType, level: number, wave: number): number =>
  copy * 10_000 + level * 10 + wave;

/** Rows of `copyLevelRef` and `monsterCampRef`, each to be written to a file of its own. */
export function climb({ copy, levels: count, strength, waves, row }: Ladder): {
  levels: CopyLevelRow[];
  camps: Camps;
} {
  const camps: Camps = {};
  const rows = levels(count).map((level): CopyLevelRow => {
    const power = strength(level);
    const baseCamp = waves(level, power).map((entries, i) => {
      const id = campId(copy, level, i + 1);
      camps[id] = { Monstercamp: [...entries] };
      return id;
    });
    return { copyId: copy, level: power, baseCamp, ...row(level, power) };
  });
  return { levels: rows, camps };
}

/** Takes turns through a list. */
export const turnsOf =
  <T>(members: readonly T[]) =>
  (turn: number): T =>
    members[turn % members.length]!;

const beasts = turnsOf([1003, 1005, 1007, 1009, 1012, 1013, 1015, 1017]);
export const bosses = turnsOf([2001, 2006, 2005, 2007, 2002, 2008, 2004]);

/** The first levels are open from the start, then one more opens each day. */
const OPEN_AT_FIRST = 8;
export const openDay = (level: number): number => Math.max(1, level - OPEN_AT_FIRST + 1);

/** One for each day, to the end of the second month. */
const LEVELS = 67;
/** Monsters of the first level, and what each further one adds: players come here with some experience. */
const usualStrength = (level: number): number => 8 + 2 * level;

const guarded = (level: number, power: number): MonsterCampEntry[][] => [
  [[beasts(level), power, 4]],
  [
    [beasts(level + 1), power, 2],
    [bosses(level), power, 1],
  ],
];

const single = [
  climb({
    copy: CopyType.CopyTypeBox,
    levels: LEVELS,
    strength: usualStrength,
    waves: (level, power) => [[[beasts(level + 3), power, 3]], ...guarded(level, power)],
    row: (level, power) => ({
      unlockingConditions: openDay(level),
      // One has to grow for it.
      unlockingConditions3: 8 + 2 * level,
      award: [
        [ItemIdBox, 20 + 2 * level],
        [ItemIdCoin, tidy(20 * sale.coins * saleGrowth(power))],
      ],
    }),
  }),
  climb({
    copy: CopyType.CopyTypeDiamond,
    levels: LEVELS,
    strength: usualStrength,
    waves: guarded,
    row: level => ({
      unlockingConditions: openDay(level),
      award: [[ItemIdGold, 40 + 5 * level]],
    }),
  }),
  climb({
    copy: CopyType.CopyTypeZhenfa,
    levels: LEVELS,
    strength: level => usualStrength(level) + 6,
    waves: guarded,
    row: level => ({
      unlockingConditions: openDay(level),
      award: [
        [HALO_STONE, 20 + 3 * level],
        [HALO_CHARM, 4 + level],
        [HALO_DUST, 2 + Math.floor(level / 2)],
      ],
      award2: [
        [HALO_SCROLL, 1 + Math.floor(level / 4)],
        [ItemIdMountExp, 2 + level],
      ],
    }),
  }),
];

export const formulas = {
  'copyLevelRef.single': () => single.flatMap(({ levels }) => levels),
  'monsterCampRef.single': (): Camps => Object.assign({}, ...single.map(({ camps }) => camps)),
} satisfies Formulas;

export const references: References = [
  ['copyRef.item', 'itemRef.id'],
  ['copyRef.unlockingConditions', 'FunctionOpenRef.refId'],
  ['copyLevelRef.copyId', 'copyRef.id'],
  ['copyLevelRef.award.0', 'itemRef.id'],
  ['copyLevelRef.award2.0', 'itemRef.id'],
  ['copyLevelRef.showReward.0', 'itemRef.id'],
  ['copyLevelRef.SPReward.0', 'itemRef.id'],
  ['copyRef.additionalConsumption.0', 'itemRef.id'],
  ['copyBuffRef.buff', 'skillbuffRef.key'],
];
