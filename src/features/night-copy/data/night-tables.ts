import type { MonsterCampEntry } from '#battle/field/monster-rows';
import { campId, climb, openDay, turnsOf } from '#features/copies/data/copy-tables';
import type { CopyLevelRow } from '#features/copies/rows';
import { GEM_BAG } from '#features/equipment/items';
import { STAMP_DUST, TALENT_DROP } from '#features/role/items';
import { CopyType } from '#state/public-def/copies';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import { WING_BOX } from '#state/public-def/materials';
import type { Formulas } from '#tools/tables/formulas';
import { sale, saleGrowth, tidy } from '#tools/tables/growth';

const { CopyTypeSingle } = CopyType;
const { ItemIdCoin, ItemIdGold } = ItemIdStatic;

const LEVELS = 24;
/** Each of these brings something special. */
const STEP = 6;

const beasts = turnsOf([1012, 1005, 1016, 1018, 1006, 1014]);
const elites = turnsOf([3001, 3002]);
const captains = turnsOf([3003, 3004]);
const bosses = turnsOf([2007, 2004, 2008, 2003]);

/** At about this level they wear their first wings. */
const FIRST_WINGS = 36;

/** Players come here at about this level. */
const powerOf = (level: number): number => 24 + 2 * level;

/** Two camps with a leader each, and the boss with his guards. */
const campsOf = (level: number, power: number): MonsterCampEntry[][] => [
  [
    [beasts(level), power, 6],
    [elites(level), power + 2, 1],
  ],
  [
    [beasts(level + 1), power, 6],
    [elites(level + 1), power + 2, 1],
    [captains(level), power + 3, 1],
  ],
  [
    [bosses(level), power, 1],
    [beasts(level + 2), power, 2],
  ],
];

/** They join the second camp later, from both sides. */
const HELPERS = 9;

const night = climb({
  copy: CopyTypeSingle,
  levels: LEVELS,
  strength: powerOf,
  waves: campsOf,
  row: (level, power) => ({
    level,
    unlockingConditions: openDay(level),
    baseCamp2: [[2, 8, 10, campId(CopyTypeSingle, level, HELPERS)]],
    // For elites and captains, and for bosses: those feel nothing of what acts when somebody is hurt.
    buff: [
      [801, 804, 805, 806, ...(level > STEP ? [808] : [])],
      [802, 803, 807, ...(level > STEP ? [809] : [])],
    ],
    award: [
      [GEM_BAG, 1 + Math.floor(level / STEP)],
      [ItemIdCoin, tidy(15 * sale.coins * saleGrowth(power))],
      ...(power >= FIRST_WINGS ? [[WING_BOX, 1] satisfies ItemPair] : []),
    ],
    showReward: [
      [STAMP_DUST, 10 + 2 * level],
      [TALENT_DROP, 10 + 2 * level],
    ],
    ...(level % STEP === 0 && { SPReward: [[ItemIdGold, 10 * level]] satisfies ItemPair[] }),
  }),
});

const helpers = Object.fromEntries(
  night.levels.map(({ level }) => {
    const id = campId(CopyTypeSingle, level, HELPERS);
    return [id, { Monstercamp: [[beasts(level - 1), powerOf(level), 1]] as MonsterCampEntry[] }];
  }),
);

export const formulas = {
  'copyLevelRef.night': (): CopyLevelRow[] => night.levels,
  'monsterCampRef.night': () => ({ ...night.camps, ...helpers }),
} satisfies Formulas;
