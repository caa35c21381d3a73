/*
 * Computes the rows of the guild war tables: building levels, rewards by place and by score, and
 * the bosses with their camps. The constants feed small functions, which `formulas` hands out
 * under the table names, while `references` names the columns that hold item ids. Both reward
 * tables combine each day group with each place or score, so a new group adds rows to both. Bosses
 * and camps are numbered from the same base and must stay in step.
 */
import type { Formulas } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';
import type { WarBossRow, WarBuildingRow, WarRankRewardRow, WarScoreRewardRow } from '../rows';

/**
 * These item ids stand first in the cost and reward pairs, and `references` ties that position to
 * itemRef.id.
 */
const MERIT = 70_002;
const MATERIAL = 70_004;
const GOLD = 1006;
const TICKETS = 1008;
const PET_TICKETS = 1009;

/** Rewards grow with the age of the server, in whole weeks. */
const groups: readonly [first: number, end: number, factor: number][] = [
  [1, 15, 1],
  [15, 36, 1.5],
  [36, 10_000, 2],
];

// The war building

const BUILDING_LEVELS = 10;

/** A busy guild gives about 3,600 a week, which is enough for the eighth level. */
const building = (level: number): WarBuildingRow => ({
  cost: [[MATERIAL, tidy(150 * 1.3 ** (level - 1))]],
  attr: 1500 * level,
  show: level < 4 ? 1 : level < 8 ? 2 : 3,
});

// Rewards of a week

const sections: readonly [first: number, last: number, share: number][] = [
  [1, 1, 1],
  [2, 2, 0.8],
  [3, 3, 0.65],
  [4, 10, 0.5],
  [11, 20, 0.35],
  [21, 100, 0.2],
];

function forPlaces(): WarRankRewardRow[] {
  return groups.flatMap(([first, end, factor]) =>
    sections.map(([best, last, share]): WarRankRewardRow => {
      // Fourth to tenth place in the second group has 0.5 * 1.5 = 0.75, which gives 300 gold
      // before tidy and 7.5 tickets, rounded up to 8.
      const size = share * factor;
      const reward: [number, number][] = [
        [GOLD, tidy(400 * size)],
        [MERIT, tidy(300 * size)],
        [TICKETS, Math.ceil(10 * size)],
      ];
      // The end is passed on as it stands in `groups`, where it is also the first day of the next
      // group.
      return { day: [first, end], section: [best, last], reward };
    }),
  );
}

/** Who fights for a winning guild all five days has about 400. */
const steps = [50, 120, 200, 300, 420, 560];

function forScores(): WarScoreRewardRow[] {
  return groups.flatMap(([first, end, factor]) =>
    steps.map((score, i): WarScoreRewardRow => {
      const reward: [number, number][] = [
        [GOLD, tidy(40 * (i + 1) * factor)],
        [MERIT, tidy(30 * (i + 1) * factor)],
      ];
      // Pet tickets start with the third step, where i is 2: at factor 1.5 it gives 3, and the
      // fourth step gives 4.5, rounded up to 5.
      if (i > 1) reward.push([PET_TICKETS, Math.ceil(i * factor)]);
      return { day: [first, end], score, reward };
    }),
  );
}

// The boss

const CAMP = 402_100;
/** Days of the server on which it gets stronger. */
const grows = [1, 8, 15, 22, 36, 50, 71, 92, 120, 150];

/**
 * Each boss lasts until the day before the next one begins: the first from day 1 to 7, the second
 * from 8 to 14. The last begins on day 150 and runs to 99,999.
 */
const bosses = (): WarBossRow[] =>
  grows.map((first, i) => ({
    openDays2: [first, (grows[i + 1] ?? 100_000) - 1],
    monster2: CAMP + i + 1,
  }));

/**
 * One camp for each boss, under the id that its monster2 names. The middle number rises by 12 a
 * step, from 40 for the first to 148 for the tenth.
 */
const camps = () =>
  Object.fromEntries(
    grows.map((_, i) => [
      CAMP + i + 1,
      { Monstercamp: [[4021, 40 + 12 * i, 1] as [number, number, number]] },
    ]),
  );

export const formulas = {
  // Level 4, for example, gets an attr of 6000, shown as 6%, the second look, and a cost of about
  // 330 before tidy.
  guildWarBuildRef: () => levels(BUILDING_LEVELS).map(building),
  guildWarRewardsRef: forPlaces,
  guildWarPersonalRewardsRef: forScores,
  guildWarMonster: bosses,
  'monsterCampRef.guild-war': camps,
} satisfies Formulas;

/**
 * The closing 0 is the place of the item id within a pair. Some of these tables, such as
 * guildWarRanksRef, are not computed by `formulas`.
 */
export const references: References = [
  ['guildWarBuildRef.cost.0', 'itemRef.id'],
  ['guildWarRewardsRef.reward.0', 'itemRef.id'],
  ['guildWarPersonalRewardsRef.reward.0', 'itemRef.id'],
  ['guildWarRanksRef.reward.0', 'itemRef.id'],
  ['guildWarParametersRef.VictoryReward.0', 'itemRef.id'],
  ['guildWarParametersRef.FailureReward.0', 'itemRef.id'],
  ['guildWarParametersRef.SingleDayByeBonus.0', 'itemRef.id'],
  ['guildWarParametersRef.BossReward.0', 'itemRef.id'],
];
