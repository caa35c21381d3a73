/*
 * Computes the tables of the manor: its levels, plots, crops and buildings. Attributes start from
 * a budget of power that `points` turns into amounts, and `gain` uses `worthOf` to measure what a
 * level adds. `formulas` offers the row makers under the names of their tables, `found` takes the
 * yields of the manor from the finished crop rows, and `references` ties columns to the ids of
 * other tables.
 */
import { points, worthOf } from '#features/equipment/data/equipment-tables';
import type { AttrPair } from '#features/equipment/rows';
import type { BuildingLevelRow, CropRow, ManorLevelRow, PlotRow } from '#features/manor/rows';
import { ManorEffect, PERCENT } from '#features/manor/rows';
import { AttrNames } from '#state/public-def/attributes';
import { Functions } from '#state/public-def/functions';
import { HomeManorItem } from '#state/public-def/items';
import type { Formulas, Found } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { atk, hp, def } = AttrNames;
const { Item_reap_1, Item_reap_2, Item_seed_1, Item_seed_2, Item_seed_3, Item_build } = HomeManorItem;

/** What comes with a level in addition to the one before. */
const gain = (attrAt: (level: number) => AttrPair[], level: number) =>
  Math.round(worthOf(attrAt(level)) - (level > 1 ? worthOf(attrAt(level - 1)) : 0));

const LEVELS = 30;

const attrAt = (level: number): AttrPair[] => {
  // The shares below add up to the whole budget: level 2 has 4400, of which 1760 go to `atk`, 1760
  // to `hp` and 880 to `def`.
  const power = 1100 * level ** 2;
  return [
    [atk, points(atk, 0.4 * power)],
    [hp, points(hp, 0.4 * power)],
    [def, points(def, 0.2 * power)],
  ];
};

/**
 * At level 1 `ComatRef` is the whole worth of the attributes, as there is no level before it to
 * subtract.
 */
const homeManorlvRef = (): ManorLevelRow[] =>
  levels(LEVELS).map(lv => ({
    lv,
    exp: tidy(20 * lv ** 1.3),
    attr: attrAt(lv),
    ComatRef: gain(attrAt, lv),
  }));

/**
 * The place in the list gives the id: the fifth entry is 8, so plot 5 opens at level 8. The first
 * two plots are open from level 1.
 */
const homeFincaRef = (): PlotRow[] => [1, 1, 2, 4, 8, 14].map((openLv, i) => ({ id: i + 1, openLv }));

const MINUTE = 60;

/** Who can look after it more often gets more out of the fast ones. */
const homeFincaAwardRef = (): CropRow[] => [
  {
    id: 1,
    name: '稻穗',
    seed: Item_seed_1,
    picture: 'scene/crop_rice',
    time: 30 * MINUTE,
    exp: 5,
    output: [Item_reap_1, 10],
    output2: [[Item_reap_2, 2]],
    stealMax: 1,
    stealTime: 5 * MINUTE,
  },
  {
    id: 2,
    name: '玉米',
    seed: Item_seed_2,
    picture: 'scene/crop_corn',
    time: 120 * MINUTE,
    exp: 15,
    output: [Item_reap_1, 30],
    output2: [[Item_reap_2, 6]],
    stealMax: 2,
    stealTime: 10 * MINUTE,
  },
  {
    id: 3,
    name: '向日葵',
    seed: Item_seed_3,
    picture: 'scene/crop_sunflower',
    time: 480 * MINUTE,
    exp: 40,
    output: [Item_reap_1, 80],
    output2: [[Item_reap_2, 16]],
    stealMax: 3,
    stealTime: 20 * MINUTE,
  },
];

const BUILDING_LEVELS = 20;
/** Seconds of the first upgrade, and of the last one. */
const FIRST = 10 * MINUTE;
const LAST = 24 * 60 * MINUTE;

/** What each building gives the hero, and what it does for the manor at a level. */
const buildings = [
  { attribute: hp, effect: (level: number) => [ManorEffect.seeds, 0, 4 + level] as const },
  { attribute: atk, effect: (level: number) => [ManorEffect.harvest, PERCENT, 5 * level] as const },
  { attribute: def, effect: (level: number) => [ManorEffect.growth, PERCENT, 3 * level] as const },
];

/**
 * Takes the level that is reached, from 2 on. Level 1 is there from the start, and the caller
 * gives it 0 instead.
 */
function upgradeTime(level: number): number {
  // Each level takes longer than the last by the same factor, from 600 seconds at level 2 to 86400
  // at level 20. Level 11 is halfway, so it takes 600 times the root of 144, which is 7200.
  const seconds = FIRST * (LAST / FIRST) ** ((level - 2) / (BUILDING_LEVELS - 2));
  // Rounds to whole five minutes: level 3 comes to about 791 seconds and becomes 900.
  return Math.round(seconds / 300) * 300;
}

/**
 * `type` is the place in `buildings` plus one, so a new order there would give the attributes and
 * effects to other houses.
 */
const homeFincalvRef = (): BuildingLevelRow[] =>
  buildings.flatMap(({ attribute, effect }, i) => {
    // The budget grows faster than the level: 300 at level 1, 2400 at level 4.
    const attrOf = (level: number): AttrPair[] => [[attribute, points(attribute, 300 * level ** 1.5)]];
    // A row tells what it takes to reach its own level. Level 1 therefore costs nothing, and level
    // 3 costs 3 of `Item_build` and 20 of `Item_reap_2`.
    return levels(BUILDING_LEVELS).map(lv => ({
      type: i + 1,
      lv,
      time: lv > 1 ? upgradeTime(lv) : 0,
      consume:
        lv > 1
          ? ([
              [Item_build, lv],
              [Item_reap_2, 10 * (lv - 1)],
            ] as const)
          : [],
      attr: attrOf(lv),
      effect: [effect(lv)],
      ComatRef: gain(attrOf, lv),
    }));
  }) as BuildingLevelRow[];

export const formulas = {
  homeManorlvRef,
  homeFincaRef,
  homeFincaAwardRef,
  homeFincalvRef,
} satisfies Formulas;

/** The field gives what grows there; all else that it takes is sold in the shop. */
export const found: Found = ({ homeFincaAwardRef }) => ({
  [Functions.MANOR]: homeFincaAwardRef.flatMap(({ output, output2 }) => [output, ...output2]),
});

/**
 * A 0 in a path is the first place of a pair, which holds the id; the amount beside it refers to
 * nothing.
 */
export const references: References = [
  ['homeManorlvRef.attr.0', 'attrRef.id'],
  ['homeFincaAwardRef.seed', 'itemRef.id'],
  ['homeFincaAwardRef.output.0', 'itemRef.id'],
  ['homeFincaAwardRef.output2.0', 'itemRef.id'],
  ['homeFincalvRef.type', 'homeArchitectureRef.id'],
  ['homeFincalvRef.attr.0', 'attrRef.id'],
  ['homeFincalvRef.consume.0', 'itemRef.id'],
];
