/*
 * Computes the table of skill gifts from a few constants: five days for each of three skills in
 * each of three families, 45 rows in all. The references tie its ids to the item and recharge
 * tables.
 */
import type { SkillGiftRow } from '#features/shop/rows';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import type { References } from '#tools/tables/references';

const { ItemIdSkillPiece_4, ItemIdSkillPiece_6 } = ItemIdStatic;

const FAMILIES = [1, 2, 3];
/** Within their family, one of each quality from 4 to 6. */
const SKILLS = [107, 109, 111];

/** What learning the skill and each next star cost: pieces of the skill, and those that stand for any. */
const DAYS: { price: number; pieces: number; others: ItemPair[] }[] = [
  { price: 6, pieces: 10, others: [] },
  { price: 12, pieces: 10, others: [] },
  { price: 30, pieces: 20, others: [] },
  { price: 45, pieces: 40, others: [[ItemIdSkillPiece_4, 10]] },
  {
    price: 68,
    pieces: 60,
    others: [
      [ItemIdSkillPiece_4, 20],
      [ItemIdSkillPiece_6, 10],
    ],
  },
];

/**
 * For skill 21_107 the ids run from 211_071 to 211_075, and the pieces are item 31_107. The last
 * digit holds the day, so more than nine days would make ids collide with those of the next skill.
 */
const giftsOf = (skillId: number): SkillGiftRow[] =>
  DAYS.map(({ price, pieces, others }, i) => ({
    id: skillId * 10 + i + 1,
    modelId: 1,
    skillId,
    day: i + 1,
    star: i + 1,
    rechargeId: price,
    rewards: [[skillId + 10_000, pieces], ...others],
    desc: FAMILIES.map(() => '集齐五日礼包，直升5星'),
  }));

export const formulas = {
  skillGift: () =>
    FAMILIES.flatMap(family => SKILLS.flatMap(skill => giftsOf(20_000 + family * 1000 + skill))),
} satisfies Formulas;

export const references: References = [
  ['skillGift.skillId', 'itemRef.id'],
  ['skillGift.rewards.0', 'itemRef.id'],
  ['skillGift.rechargeId', 'recharge.id'],
];
