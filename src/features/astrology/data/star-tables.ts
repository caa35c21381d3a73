/*
 * Builds the configuration tables of the star activity from short lists. The formulas at the end
 * are functions that return the rows: star, prize and milestone rows exist for each of the ages,
 * while the rank bands are written once for the group. The references tell which columns hold ids
 * of other tables, so a new id column belongs there as well.
 */
import type { StarRankRow, StarRow } from '#features/astrology/rows';
import {
  ages,
  BOX,
  boardOf,
  COAL,
  COIN,
  DRAGON,
  forAges,
  GOLD,
  GROUP,
  LUCKY_BAG,
  milestones,
  oddsText,
  PET_TICKET,
  type Prize,
  RUNE,
  SKILL_TICKET,
  SPEED_UP,
  UNICORN,
  WING,
} from '#features/prize-draws/data/prizes';
import type { HelpTipsRow } from '#state/tables/sys-help-tips';
import type { Formulas } from '#tools/tables/formulas';
import type { References } from '#tools/tables/references';

const STONE = 112_005;
/**
 * Used both in the star rows and as refId of the texts below, so the two cannot drift apart.
 */
const Help = { starRules: 1030, starOdds: 1031 } as const;

/** The first one stands in the middle, all others around it. */
const starPrizes: Prize[] = [
  [10, [UNICORN, 1], [DRAGON, 1], [RUNE, 1], [WING, 1]],
  [20, [LUCKY_BAG, 3]],
  [150, [SPEED_UP, 3]],
  [90, [PET_TICKET, 2]],
  [200, [COIN, 5000]],
  [60, [GOLD, 100]],
  [200, [BOX, 40]],
  [90, [SKILL_TICKET, 2]],
  [180, [COAL, 30]],
];

/**
 * The rows differ in areaDay alone; together with the group it forms the key by which a row is
 * looked up.
 */
const activityGenericStarRef = (): StarRow[] =>
  ages.map(([areaDay]) => ({
    group: GROUP,
    areaDay,
    cost: STONE,
    gift: [30_001, 30_002, 30_003, 30_004, 30_005, 30_006],
    help: Help.starRules,
    helpId: Help.starOdds,
  }));

/** Nobody gets far up by a few draws. */
const activityGenericStarRankRef = (): StarRankRow[] =>
  (
    [
      [1, 1, 300, 1000],
      [2, 2, 200, 800],
      [3, 3, 150, 600],
      [4, 10, 60, 300],
      [11, 50, 10, 100],
    ] as const
  ).map(([first, last, least, gold]) => ({
    group: GROUP,
    section: [first, last] as const,
    least,
    reward: [
      [GOLD, gold],
      [PET_TICKET, Math.ceil(gold / 50)],
    ],
  }));

/**
 * The odds are written from the same starPrizes that fill the board, so a change to that list
 * reaches both.
 */
const helpTexts = (): HelpTipsRow[] => [
  {
    refId: Help.starRules,
    type: 1,
    title: '万象占星',
    text: '消耗星辉石进行占星，每次获得星盘上的一份奖励。\n占星前请先选择自选大奖，之后可以随时更换。\n累计占星次数可领取额外奖励。\n活动结束时，按占星次数排名发放奖励。',
  },
  { refId: Help.starOdds, type: 1, title: '奖励概率', text: oddsText(starPrizes) },
];

export const formulas = {
  activityGenericStarRef,
  // The start number moves by 100 with the age, for example 3001 for age 0 and 3101 for age 1.
  // Saved choices are kept under such prize ids, so moving them would orphan a choice.
  activityGenericStarRewardRef: () => forAges((factor, age) => boardOf(starPrizes, 3001 + 100 * age, factor)),
  activityGenericStarRechargeRef: () =>
    forAges((factor, age) => milestones(3001 + 100 * age, PET_TICKET, factor)),
  activityGenericStarRankRef,
  'HelpTipsRef.astrology': helpTexts,
} satisfies Formulas;

export const references: References = [
  ['activityGenericStarRef.cost', 'itemRef.id'],
  ['activityGenericStarRef.gift', 'shopRef.id'],
  ['activityGenericStarRef.help', 'HelpTipsRef.refId'],
  ['activityGenericStarRef.helpId', 'HelpTipsRef.refId'],
  ['activityGenericStarRewardRef.reward.0', 'itemRef.id'],
  ['activityGenericStarRechargeRef.reward.0', 'itemRef.id'],
  ['activityGenericStarRankRef.reward.0', 'itemRef.id'],
];
