/*
 * Builds the arena's tables from short rules, so that rewards rise or fall evenly from row to row.
 * `formulas` maps each table name to a function that makes its rows, and `references` names the
 * columns that hold item ids. The two ladder tables share `places`, while the grade, matching and
 * camp tables all run over `grades`, so one more grade lengthens all three.
 */
import type { MonsterCampEntry } from '#battle/field/monster-rows';
import type { ArenaBandRow, ArenaBoxRow, CrossMatchingRow, GradeRow } from '#features/arena/rows';
import { ItemIdStatic } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import type { References } from '#tools/tables/references';
import { ARENA_COIN, MEDAL } from '../items';

const { ItemIdBox, ItemIdCoin, ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold, ItemIdSpeedUp } =
  ItemIdStatic;

/** One place each where there is a medal for it: a band of two would have none. */
const places: [first: number, last: number][] = [
  [1, 1],
  [2, 2],
  [3, 3],
  [4, 10],
  [11, 50],
  [51, 999],
];

/** Titles for a week, which the best of the week wear. */
const titles = [15_001, 15_002, 15_003];

/**
 * Each band gets less than the one before: gold falls from 100 to 25 and arena coins from 60 to
 * 10. A seventh band would bring 0 arena coins, so the steps must change if `places` grows.
 */
const dayRankingRef = (): ArenaBandRow[] =>
  places.map((section, i) => ({
    section,
    award: [
      [ItemIdGold, 100 - 15 * i],
      [ARENA_COIN, 60 - 10 * i],
      [ItemIdCoin, 20_000 - 3_000 * i],
    ],
  }));

/**
 * Only the first three bands find a title; for the others the spread adds nothing. The last band
 * still gets 100 gold, 50 arena coins and 2 of the extract, and a seventh would get 0 of each.
 */
const weekRankingRef = (): ArenaBandRow[] =>
  places.map((section, i) => ({
    section,
    award: [
      ...(titles[i] ? [[titles[i], 1] as const] : []),
      [ItemIdGold, 600 - 100 * i],
      [ARENA_COIN, 300 - 50 * i],
      [ItemIdExtractSkill, 12 - 2 * i],
    ],
  }));

const grades = ['青铜', '白银', '黄金', '铂金', '钻石', '星耀', '大师', '王者'];
/**
 * One for each grade, in the same order; `crossDanGradingRef` takes it for granted that none is
 * lacking.
 */
const pictures = [
  'emoji/3rd-place-medal',
  'emoji/2nd-place-medal',
  'emoji/1st-place-medal',
  'emoji/sports-medal',
  'emoji/gem-stone',
  'emoji/glowing-star',
  'emoji/trophy',
  'emoji/crown',
];

const crossDanGradingRef = (): GradeRow[] =>
  grades.map((name, i) => ({
    id: i + 1,
    name,
    picture: pictures[i]!,
    // Nobody goes beyond the ends, however many there are.
    upRank: i === grades.length - 1 ? 0 : 5,
    downRank: i === 0 ? 9999 : 21,
    winField: i,
    award: [
      [MEDAL, 100 + 60 * i],
      [ItemIdGold, 100 + 50 * i],
      [ItemIdExtractPet, 2 + i],
    ],
  }));

/** The body of all robots; how strong each is, the server says. */
const ROBOT = 5201;
/**
 * Both `crossMatchingRef` and `camps` take the id from here, so a row always points at a camp that
 * exists: grade 1 has 2020001, grade 8 has 2020008.
 */
const campOf = (grade: number) => 2_020_000 + grade;
const LEVELS_A_GRADE = 12;

const crossMatchingRef = (): CrossMatchingRow[] =>
  grades.map((_, i) => ({ id: i + 1, win: i, rankId: i + 1, camp: campOf(i + 1) }));

const camps = () =>
  Object.fromEntries(
    grades.map((_, i) => {
      // The lowest grade starts at twice the step: 12 * 2 = 24, and the eighth reaches 12 * 9 =
      // 108.
      const camp: MonsterCampEntry[] = [[ROBOT, LEVELS_A_GRADE * (i + 2), 1]];
      return [campOf(i + 1), { Monstercamp: camp }];
    }),
  );

/** Each week has other prizes, and one more great one to choose from. */
const arenaBoxRef = (): ArenaBoxRow[] => {
  const great: ArenaBoxRow['greatReward'] = [
    [ItemIdStatic.ItemIdSkillPiece_6, 10],
    [ItemIdGold, 800],
    [ItemIdStatic.ItemIdExtractSkill, 20],
    [ItemIdStatic.ItemIdExtractPet, 20],
  ];
  // There are as many weeks as great prizes, here four. Week 1 offers one great prize at 40 coins
  // a draw, week 4 all four at 100. The seven rewards and the great one make the eight cells of
  // the lottery.
  return great.map((_, week) => ({
    timeId: week + 1,
    reward: [
      [ItemIdGold, 60 + 20 * week],
      [ItemIdCoin, 50_000 + 20_000 * week],
      [ItemIdBox, 60 + 10 * week],
      [ItemIdSpeedUp, 10 + 2 * week],
      [ItemIdExtractSkill, 3 + week],
      [ItemIdExtractPet, 3 + week],
      [ItemIdStatic.ItemIdSkillLvExp, 300 + 100 * week],
    ],
    greatReward: great.slice(0, week + 1),
    cost: [ARENA_COIN, 40 + 20 * week],
  }));
};

export const formulas = {
  arenaConfigRef: () => ({
    everydayNum: 5,
    challengeAward: [
      [ARENA_COIN, 10],
      [ItemIdCoin, 3_000],
    ] as const,
    stepEverydayNum: 5,
    stepAward: [
      [MEDAL, 20],
      [ItemIdCoin, 5_000],
    ] as const,
    orientationNum: 5,
  }),
  // The more alike both are, the more a victory says.
  arenaScoreRef: () => [
    { section: [0, 50], score: 20 },
    { section: [51, 150], score: 16 },
    { section: [151, 300], score: 12 },
    { section: [301, 600], score: 8 },
    { section: [601, 9999], score: 4 },
  ],
  dayRankingRef,
  weekRankingRef,
  crossDanGradingRef,
  crossMatchingRef,
  'monsterCampRef.arena': camps,
  arenaBoxRef,
} satisfies Formulas;

/**
 * The `.0` picks the first half of each pair, the item id; the amount behind it refers to nothing.
 */
export const references: References = [
  ['arenaConfigRef.challengeAward.0', 'itemRef.id'],
  ['arenaConfigRef.stepAward.0', 'itemRef.id'],
  ['dayRankingRef.award.0', 'itemRef.id'],
  ['weekRankingRef.award.0', 'itemRef.id'],
  ['crossDanGradingRef.award.0', 'itemRef.id'],
  ['arenaBoxRef.reward.0', 'itemRef.id'],
  ['arenaBoxRef.greatReward.0', 'itemRef.id'],
];
