/*
 * Computes the tables of the abyss: the boss's health and attack for each fall, the boxes that
 * damage opens, and the rewards by rank. Box thresholds come from the same health function as the
 * boss, so a change to its growth moves both. Boxes and ranks share the stages, whose index raises
 * the rewards.
 */
import type { DamageBoxRow, DamageRankRow } from '#features/copies/rows';
import { GEM_BAG } from '#features/equipment/items';
import { AWAKENING_STONE, STAMP_DUST, TALENT_DROP } from '#features/role/items';
import { ItemIdStatic } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import { levels, strength, tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdBox, ItemIdGold } = ItemIdStatic;

/** More than anybody can fell. */
const FALLS = 60;

/** It begins where players of the first days stand, and soon outgrows everybody. */
const levelOf = (fall: number): number => 20 + 3 * fall;

const healthOf = (fall: number): number => tidy(1500 * strength(levelOf(fall)));

const abyssBossRef = () =>
  levels(FALLS).map(fall => ({
    monsterHp: healthOf(fall),
    monsterAtk: tidy(25 * strength(levelOf(fall))),
  }));

/** Days from which more is asked and given, with the fall of the boss that players then reach. */
const stages = [
  { openDay: 1, fall: 1 },
  { openDay: 8, fall: 5 },
  { openDay: 15, fall: 9 },
  { openDay: 30, fall: 14 },
];

/**
 * The second stage has fall 5, so its boxes ask for 1, 3 and 6 times the health at level 35, and
 * give 30, 50 and 70 gold. Gem bags come with the third box alone.
 */
const abyssBoxRef = (): DamageBoxRow[] =>
  stages.flatMap(({ openDay, fall }, stage) =>
    [1, 3, 6].map((share, i) => ({
      openDay,
      damage: tidy(share * healthOf(fall)),
      reward: [
        [ItemIdGold, 20 * (i + 1) + 10 * stage],
        [TALENT_DROP, 20 * (i + 1) * (stage + 1)],
        ...(i === 2 ? [[GEM_BAG, 1 + stage] as const] : []),
      ],
    })),
  );

const bands = [
  [1, 1],
  [2, 2],
  [3, 3],
  [4, 10],
  [11, 50],
  [51, 200],
] as const;

/**
 * The factor 6 - i fits exactly six bands; a seventh would give amounts of 0. Second place in the
 * second stage gets 5 * 40 = 200 gold.
 */
const abyssRankRef = (): DamageRankRow[] =>
  stages.flatMap(({ openDay }, stage) =>
    bands.map((section, i) => ({
      openDay,
      section,
      reward: [
        [ItemIdGold, (6 - i) * (30 + 10 * stage)],
        [i % 2 === 0 ? AWAKENING_STONE : STAMP_DUST, (6 - i) * (i % 2 === 0 ? 1 + stage : 20 * (1 + stage))],
        [ItemIdBox, 10 * (6 - i)],
      ],
    })),
  );

export const formulas = { abyssBossRef, abyssBoxRef, abyssRankRef } satisfies Formulas;

export const references: References = [
  ['abyssBoxRef.reward.0', 'itemRef.id'],
  ['abyssRankRef.reward.0', 'itemRef.id'],
];
