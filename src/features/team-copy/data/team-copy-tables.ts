/*
 * Works out the tables of the team copy from a few formulas instead of listing them by hand. climb
 * takes the number of levels, their strength, the waves and the row for each level, and gives back
 * levels and camps. Two of the formulas hand these on, and the third picks the levels with a
 * special reward out of the same rows, so both tables agree about them.
 */
import { climb, openDay, turnsOf } from '#features/copies/data/copy-tables';
import type { ChapterRewardRow, CopyLevelRow } from '#features/copies/rows';
import { GEM_BAG } from '#features/equipment/items';
import { AWAKENING_STONE, STAMP_DUST, TALENT_DROP } from '#features/role/items';
import { CopyType } from '#state/public-def/copies';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import { sale, saleGrowth, tidy } from '#tools/tables/growth';

const beasts = turnsOf([1009, 1012, 1003, 1013, 1005, 1015, 1007, 1017]);
const bosses = turnsOf([2006, 2001, 2007, 2005, 2008, 2002, 2004]);

/** Every fifth level has a reward of its own. */
const STEP = 5;
const specials = turnsOf<ItemPair>([
  [GEM_BAG, 1],
  [AWAKENING_STONE, 1],
]);

const team = climb({
  copy: CopyType.CopyTypeTeam,
  levels: 30,
  // Three heroes stand against them.
  strength: level => 14 + 2 * level,
  // Beasts are drawn at level to level + 3, so neighbouring levels share some of them. Only the
  // last wave has a boss, who stands 2 above the others: power 20 gives 22.
  waves: (level, power) => [
    [[beasts(level), power, 5]],
    [
      [beasts(level + 1), power, 4],
      [beasts(level + 2), power, 2],
    ],
    [
      [beasts(level + 3), power, 4],
      [bosses(level), power + 2, 1],
    ],
  ],
  // Level 10 awards 15 + 30 = 45 of STAMP_DUST and gets SPReward from specials(1), as 10 / 5 - 1 =
  // 1. At level 7 the condition is false, and spreading false adds no field, which is what
  // milestone tests.
  row: (level, power) => ({
    level,
    unlockingConditions: openDay(level),
    award: [[STAMP_DUST, 15 + 3 * level]],
    // Luck decides about these.
    showReward: [
      [ItemIdStatic.ItemIdCoin, tidy(25 * sale.coins * saleGrowth(power))],
      [TALENT_DROP, 10 + level],
      [AWAKENING_STONE, 1],
    ],
    ...(level % STEP === 0 && { SPReward: [specials(level / STEP - 1)] }),
  }),
});

/** What the screen points out beforehand. */
const milestone = ({ copyId, SPReward }: CopyLevelRow, i: number): ChapterRewardRow[] =>
  SPReward ? [{ copyId, index: (i + 1) / STEP, level: i + 1, isShow: 1, monsterAtk: SPReward }] : [];

/**
 * milestone takes the level from the position in the list, so the rows must stay in ascending
 * order from level 1: position 4 gives level 5 with index 1. Levels without SPReward return an
 * empty list, which flatMap drops.
 */
export const formulas = {
  'copyLevelRef.team': () => team.levels,
  'monsterCampRef.team': () => team.camps,
  'copyChapterRewardRef.team': () => team.levels.flatMap(milestone),
} satisfies Formulas;
