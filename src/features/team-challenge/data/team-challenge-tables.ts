/*
 * Builds the challenge's tables by rule rather than by hand. Every pairing of stage, difficulty
 * and level is worked out once into a chapter row, the id of its camp and the boss standing there,
 * and the formulas then split these into the level table and the camp table, so the two cannot
 * drift apart. The parameter and buff tables come from short lists of their own. The references
 * name the columns that point into other tables.
 */
import type { MonsterCampEntry } from '#battle/field/monster-rows';
import { bosses, turnsOf } from '#features/copies/data/copy-tables';
import { GEM_BAG } from '#features/equipment/items';
import { AWAKENING_STONE, STAMP_DUST, TALENT_DROP } from '#features/role/items';
import { CROSS_STAGE } from '#features/team-challenge/numbers';
import type { ChallengeBuffRow, ChallengeParameters, ChapterRow } from '#features/team-challenge/rows';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import { levels } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdBox, ItemIdGold, ItemIdSpeedUp } = ItemIdStatic;

const CHAPTERS = 5;

/** Day on which a difficulty opens, the strength of its first boss, and by how much each further one is stronger. */
const difficulties = [
  { day: 1, strength: 14, step: 3 },
  { day: 2, strength: 30, step: 4 },
  { day: 4, strength: 50, step: 4 },
  { day: 6, strength: 72, step: 5 },
] as const;

/** The bosses across servers are a little stronger. */
const stages = [
  { stage: 1, more: 0 },
  { stage: CROSS_STAGE, more: 4 },
] as const;

/** Far from the camps of copies. */
const campOf = (stage: number, difficulty: number, chapter: number): number =>
  1_600_000 + stage * 100 + difficulty * 10 + chapter;

/**
 * Base amounts for difficulty 1; the third reward multiplies them by the difficulty.
 */
const extras = turnsOf<ItemPair>([
  [STAMP_DUST, 60],
  [TALENT_DROP, 60],
  [AWAKENING_STONE, 2],
  [ItemIdSpeedUp, 4],
]);

/**
 * Two stages, four difficulties and five levels give 40 chapters, ordered by stage, then
 * difficulty, then level.
 */
const chapters = stages.flatMap(({ stage, more }) =>
  difficulties.flatMap(({ day, strength, step }, i) =>
    levels(CHAPTERS).map(level => {
      const difficulty = i + 1;
      const [item, amount] = extras(level);
      // Difficulty 3, level 5 gives 40 * 3 + 10 * 5 = 170 gold and 3 gem bags, where its levels 1
      // to 4 give 30 boxes instead.
      const rewards: ItemPair[] = [
        [ItemIdGold, 40 * difficulty + 10 * level],
        level === CHAPTERS ? [GEM_BAG, difficulty] : [ItemIdBox, 10 * difficulty],
        [item, amount * difficulty],
      ];
      // Difficulty and level each stay below 10, so ids cannot collide: stage 2, difficulty 3,
      // level 4 is camp 1600234.
      const camp = campOf(stage, difficulty, level);
      // That same chapter has strength 50 + 4 + 4 * 3 = 66; level 1 adds no step.
      const boss: MonsterCampEntry = [bosses(difficulty + level), strength + more + step * (level - 1), 1];
      return { row: { stage, difficulty, level, day, rewards, monster: [camp] }, camp, boss };
    }),
  ),
);

/** All of them last as long as the fight, and count against a single boss. */
const buffs = [
  ...[21_001, 21_004, 21_064, 21_012, 21_017, 21_018],
  ...[21_020, 21_022, 21_023, 21_024, 21_025, 21_026],
];

export const formulas = {
  teamChallengeParameterRef: (): ChallengeParameters => ({
    freeTimes: 3,
    buyCost: [ItemIdGold, 100],
    ...Object.fromEntries(difficulties.map((_, i) => [i + 1, { fightTime: 90 }])),
  }),
  teamChallengeLevelRef: (): ChapterRow[] => chapters.map(({ row }) => row),
  // Ids follow the position in the list, from 1 to 12, so inserting a buff anywhere but at the end
  // renumbers those after it.
  teamChallengeBuffRef: (): ChallengeBuffRow[] => buffs.map((buff, i) => ({ id: i + 1, buff, quality: 0 })),
  'monsterCampRef.team-challenge': () =>
    Object.fromEntries(chapters.map(({ camp, boss }) => [camp, { Monstercamp: [boss] }])),
} satisfies Formulas;

export const references: References = [
  ['teamChallengeBuffRef.buff', 'skillbuffRef.key'],
  ['teamChallengeLevelRef.rewards.0', 'itemRef.id'],
];
