/*
 * Builds the tables of the boss activity by formula: one row of settings and a list of floors
 * whose boss level, health and rewards grow with the floor number. The level feeds both the
 * monster entry and the health, so a change to levelOf shifts the two together.
 */
import type { CelebrationConfig, CelebrationFloor } from '#features/boss-celebration/rows';
import { bosses } from '#features/copies/data/copy-tables';
import { ItemIdStatic } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import { levels, strength, tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdBox, ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold, ItemIdSpeedUp } = ItemIdStatic;

/**
 * The activity's clientData has to name this number, as floorsOf finds the rows by it.
 */
const GROUP = 1;
/** More than the players of a server can climb in one run. */
const FLOORS = 40;

/** The first ones fall to a single player, the later ones take many. */
const levelOf = (floor: number) => 10 + 2 * floor;
/**
 * Health rises faster than the strength of the level alone: the root adds a factor of 2 at floor 4
 * and 3 at floor 9.
 */
const healthOf = (floor: number) => tidy(2500 * strength(levelOf(floor)) * floor ** 0.5);

const activityCelebrationConfigRef = (): CelebrationConfig => ({
  challengeNum: 3,
  challengeTime: 60,
  challengeReward: [
    [ItemIdBox, 10],
    [ItemIdSpeedUp, 2],
  ],
});

/**
 * Floor 5, for example, has a boss of level 20 and gives 55 gold, 2 ItemIdExtractPet, as 5 is odd,
 * and 2 ItemIdSpeedUp.
 */
const activityCelebrationleveRef = (): CelebrationFloor[] =>
  levels(FLOORS).map(lv => ({
    group: GROUP,
    id: lv,
    lv,
    monsterCamp: [bosses(lv), levelOf(lv), 1],
    hp: healthOf(lv),
    reward: [
      [ItemIdGold, 30 + 5 * lv],
      [lv % 2 === 1 ? ItemIdExtractPet : ItemIdExtractSkill, 1 + Math.floor(lv / 5)],
      [ItemIdSpeedUp, 1 + Math.floor(lv / 3)],
    ],
  }));

export const formulas = { activityCelebrationConfigRef, activityCelebrationleveRef } satisfies Formulas;

export const references: References = [
  ['activityCelebrationleveRef.reward.0', 'itemRef.id'],
  ['activityCelebrationleveRef.monsterCamp.0', 'monsterRef.*.id'],
];
