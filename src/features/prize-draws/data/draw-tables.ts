/*
 * Makes the table rows for three prize draws, the stars, the treasure and the alchemy table,
 * together with the help texts on their rules and odds. Prize lists are plain constants;
 * `boardOf`, `milestones` and `raised` turn them into rows, and `forAges` repeats rows for each
 * age of the server with larger amounts. `formulas` gathers functions, so no rows are made until
 * one of them is called. Rows and help texts take odds from the same constants and thus change
 * together, and `references` names the columns that hold ids of other tables.
 */
import type { AlchemyRow, GrandPrizeRow, PoolRow } from '#features/alchemy-table/rows';
import type { StarRankRow, StarRow } from '#features/astrology/rows';
import type { TreasureShopRow } from '#features/exquisite-treasure/rows';
import type { MilestoneRow, PrizeRow } from '#features/prize-draws/rows';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import type { HelpTipsRow } from '#state/tables/sys-help-tips';
import { WHOLE } from '#state/utils/number-texts';
import type { Formulas } from '#tools/tables/formulas';
import { tidy } from '#tools/tables/growth';
import { readTables } from '#tools/tables/read-tables';
import type { References } from '#tools/tables/references';

const {
  ItemIdBox: BOX,
  ItemIdCoin: COIN,
  ItemIdExtractPet: PET_TICKET,
  ItemIdExtractSkill: SKILL_TICKET,
  ItemIdGold: GOLD,
  ItemIdSpeedUp: SPEED_UP,
} = ItemIdStatic;
const [ALCHEMY_COIN, STAR_STONE] = [112_002, 112_005];
const [GEM_BAG, LUCKY_BAG, TALENT, COAL] = [3010, 3011, 10_001, 1050];
/** Pets, runes, a halo and wings. */
const [UNICORN, DRAGON, PHOENIX, RUNE, RUNE2, HALO, WING] = [
  ...[11_405, 11_605, 11_805, 28_021, 28_017, 186_104, 195_102],
] as const;

type Reward = readonly [itemId: number, amount: number];
/** Of 1000 draws, and what it can be. */
type Prize = readonly [weight: number, ...reward: Reward[]];

const GROUP = 1;
/** Days of the server from which on there are other amounts, and what they are multiplied by. */
const ages = [
  [1, 1],
  [15, 1.5],
] as const;

/**
 * Each id is used twice, as `refId` of a text in `helpTexts` and in a row that points to that
 * text.
 */
const Help = { starRules: 1030, starOdds: 1031, treasureOdds: 1032 } as const;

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
 * The great prize has to be first, because `boardOf` and `oddsText` go by index 0. The weights add
 * up to 1000 and have to keep doing so. The second prize offers three rewards, which makes it a
 * middle one with a choice of its own.
 */
const treasurePrizes: Prize[] = [
  [10, [PHOENIX, 1], [DRAGON, 1], [RUNE2, 2], [HALO, 1]],
  [40, [GEM_BAG, 3], [LUCKY_BAG, 3], [TALENT, 60]],
  [150, [BOX, 50]],
  [100, [SKILL_TICKET, 2]],
  [200, [COIN, 6000]],
  [40, [GOLD, 150]],
  [200, [SPEED_UP, 3]],
  [100, [PET_TICKET, 2]],
  [160, [COAL, 30]],
];
/** The great treasure comes with so many draws at the latest. */
const SURE = 80;

const Show = { small: 1, middle: 2, big: 3 } as const;

/** Of the orbit on the chart. */
const RADIUS = 178;

/**
 * Ids follow the order of `prizes`: the first has `firstId` itself, though its row is returned
 * last. Choices of players are recorded by these ids, and a prize inserted into the list moves the
 * ids of all behind it.
 */
function boardOf(prizes: readonly Prize[], firstId: number, factor = 1): PrizeRow[] {
  const [great, ...others] = prizes.map(([weight, ...reward], i): PrizeRow => {
    // Eight prizes around the middle are 45 degrees apart. Index 1 has angle 0 and stands at [0,
    // 178], index 2 at [126, 126], index 3 at [178, 0]. Index 0 is no part of the circle, hence
    // the `- 1` in both places.
    const angle = (2 * Math.PI * (i - 1)) / (prizes.length - 1);
    const [x, y] = i === 0 ? [0, 0] : [Math.sin(angle), Math.cos(angle)];
    // An amount of 1 stays 1 at every age, so a pet is not multiplied; 40 boxes become `tidy(60)`
    // at a factor of 1.5.
    return {
      id: firstId + i,
      group: GROUP,
      showType: i === 0 ? Show.big : reward.length > 1 ? Show.middle : Show.small,
      node: [Math.round(RADIUS * x), Math.round(RADIUS * y), 1, 1],
      reward: reward.map(([itemId, amount]) => [itemId, amount > 1 ? tidy(amount * factor) : amount]),
      weight,
    };
  });
  // The last one lies over the others.
  return [...others, great!];
}

/**
 * These have to rise, as `milestonePage` looks for the first one that the player has not passed.
 * Ten of them fill two pages of five.
 */
const steps = [10, 30, 50, 80, 120, 160, 200, 250, 300, 400];

const milestones = (firstId: number, ticket: number, factor = 1): MilestoneRow[] =>
  steps.map((times, i) => {
    // One of these five is taken in turn, and only the gold grows with `factor`. At factor 1, 10
    // draws give 1 ticket, 30 give `tidy(60)` gold, 50 two lucky bags, 80 four gem bags and 120
    // nine tickets; then it starts again, with 1 + 2 = 3 tickets for 160.
    const reward: Reward[] = [
      [ticket, 1 + Math.floor(i / 2)],
      [GOLD, tidy(2 * times * factor)],
      [LUCKY_BAG, 1 + Math.floor(i / 2)],
      [GEM_BAG, 1 + i],
      [ticket, 5 + i],
    ];
    return { id: firstId + i, group: GROUP, times, reward: [reward[i % reward.length]!] };
  });

/**
 * `age` is the index in `ages`, from which callers can make ids that differ between ages. Four
 * pools become eight rows, four with `areaDay` 1 and four with 15.
 */
const forAges = <Row>(rowsOf: (factor: number, age: number) => Row[]): (Row & { areaDay: number })[] =>
  ages.flatMap(([areaDay, factor], age) => rowsOf(factor, age).map(row => ({ ...row, areaDay })));

const activityGenericStarRef = (): StarRow[] =>
  ages.map(([areaDay]) => ({
    group: GROUP,
    areaDay,
    cost: STAR_STONE,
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
 * Just the big row, id 1401, gets `times`. The factor stays at 1, as this table has no rows by
 * age.
 */
const linglongTreasureRef = (): PrizeRow[] =>
  boardOf(treasurePrizes, 1401).map(row => (row.showType === Show.big ? { ...row, times: SURE } : row));

const linglongTreasureShop = (): TreasureShopRow[] => [
  { group: GROUP, gift: [14_101, 14_102, 14_103, 14_104, 14_105], helpId: Help.treasureOdds },
];

// The alchemy table: four rings of places, from the outermost inwards

const pools: { cost: number; reward: Reward[]; grand: Reward[] }[] = [
  {
    cost: 1,
    reward: [
      [BOX, 20],
      [COIN, 2000],
      [SPEED_UP, 1],
      [COAL, 10],
      [BOX, 30],
      [COIN, 3000],
      [SPEED_UP, 2],
      [COAL, 15],
      [BOX, 40],
      [TALENT, 5],
      [GOLD, 20],
      [SKILL_TICKET, 1],
    ],
    grand: [
      [GEM_BAG, 5],
      [SKILL_TICKET, 10],
      [PET_TICKET, 10],
    ],
  },
  {
    cost: 2,
    reward: [
      [BOX, 50],
      [COIN, 5000],
      [SPEED_UP, 3],
      [COAL, 30],
      [TALENT, 10],
      [GOLD, 40],
      [PET_TICKET, 2],
      [SKILL_TICKET, 2],
    ],
    grand: [
      [LUCKY_BAG, 8],
      [GOLD, 500],
      [TALENT, 150],
    ],
  },
  {
    cost: 3,
    reward: [
      [BOX, 100],
      [COIN, 10_000],
      [GEM_BAG, 1],
      [GOLD, 80],
      [PET_TICKET, 3],
      [SKILL_TICKET, 3],
    ],
    grand: [
      [RUNE2, 1],
      [HALO, 1],
    ],
  },
  {
    cost: 5,
    reward: [
      [GOLD, 200],
      [LUCKY_BAG, 2],
      [GEM_BAG, 3],
    ],
    grand: [
      [UNICORN, 1],
      [PHOENIX, 1],
      [WING, 1],
    ],
  },
];
/** Of a draw to bring a grand prize as well. */
const GRAND = 0.01;

const raised = (rewards: readonly Reward[], factor: number): Reward[] =>
  rewards.map(([itemId, amount]) => [itemId, amount > 1 ? tidy(amount * factor) : amount]);

const activityGenericRotateRef = (): PoolRow[] =>
  forAges(factor =>
    pools.map(({ cost, reward }, i) => ({
      group: GROUP,
      pool: i + 1,
      cost: [ALCHEMY_COIN, cost] as const,
      reward: raised(reward, factor),
    })),
  );

const activityGenericRotateRewardRef = (): GrandPrizeRow[] =>
  forAges(factor =>
    pools.map(({ grand }, i) => ({ group: GROUP, pool: i + 1, reward: raised(grand, factor) })),
  );

/**
 * `GRAND` is a share of 1 and becomes a share of `WHOLE` here, while the help text shows it as 1%.
 */
const activityGenericRotateConfigRef = (): AlchemyRow[] =>
  ages.map(([areaDay]) => ({
    group: GROUP,
    areaDay,
    desc: HELP_VIEW_ID.alchemy_table,
    chance: GRAND * WHOLE,
  }));

// What players read

const percent = (share: number) => `${Number((100 * share).toFixed(1))}%`;

/** A line for each prize. Amounts may change with the age of the server, names and odds don't. */
function oddsText(prizes: readonly Prize[]): string {
  const { itemRef } = readTables();
  const nameOf = (itemId: number) => itemRef.find(({ id }) => id === itemId)?.name ?? '';
  return prizes
    .map(([weight, ...reward], i) => {
      // A single reward is named after its item. With several, the item depends on the player's
      // choice, so a general word stands for it, and index 0 gets the one for the grand prize.
      const name = reward.length === 1 ? nameOf(reward[0]![0]) : i === 0 ? '自选大奖' : '自选奖励';
      // A weight of 150 becomes 15%, one of 10 becomes 1%. This holds just as long as the weights
      // add up to 1000.
      return `${name} ${percent(weight / 1000)}`;
    })
    .join('\n');
}

/**
 * `SURE`, `GRAND` and the odds are filled in from the constants. Other rules, such as the number
 * of rings, are written out and have to be changed by hand with the tables.
 */
const helpTexts = (): HelpTipsRow[] => [
  {
    refId: Help.starRules,
    type: 1,
    title: '万象占星',
    text: '消耗星辉石进行占星，每次获得星盘上的一份奖励。\n占星前请先选择自选大奖，之后可以随时更换。\n累计占星次数可领取额外奖励。\n活动结束时，按占星次数排名发放奖励。',
  },
  { refId: Help.starOdds, type: 1, title: '奖励概率', text: oddsText(starPrizes) },
  {
    refId: HELP_VIEW_ID.exquisite_treasure,
    type: 1,
    title: '玲珑宝藏',
    text: `消耗玲珑币寻宝，每次获得一份宝藏。\n寻宝前请先选择自选奖励，之后可以随时更换。\n每${SURE}次寻宝内必得自选大奖，获得后或活动结束后重新计数。\n累计寻宝次数可领取额外奖励。`,
  },
  {
    refId: Help.treasureOdds,
    type: 1,
    title: '奖励概率',
    text: `${oddsText(treasurePrizes)}\n第${SURE}次仍未获得自选大奖时，必得自选大奖。`,
  },
  {
    refId: HELP_VIEW_ID.alchemy_table,
    type: 1,
    title: '炼金台',
    text: `每次探索随机揭开当前炼金环中的一格，剩余每格概率相同。\n揭开全部奖励后进入下一环，四环全部揭开后重新开始。\n每次探索另有${percent(GRAND)}概率获得一份自选大奖；最后一环全部揭开时，必得剩余的自选大奖。`,
  },
];

export const formulas = {
  activityGenericStarRef,
  // Prizes of day 1 have ids from 3001, those of day 15 from 3101, so a choice recorded by id
  // belongs to one age.
  activityGenericStarRewardRef: () => forAges((factor, age) => boardOf(starPrizes, 3001 + 100 * age, factor)),
  activityGenericStarRechargeRef: () =>
    forAges((factor, age) => milestones(3001 + 100 * age, PET_TICKET, factor)),
  activityGenericStarRankRef,
  linglongTreasureRef,
  linglongTreasureReward: () => milestones(1401, SKILL_TICKET),
  linglongTreasureShop,
  activityGenericRotateRef,
  activityGenericRotateRewardRef,
  activityGenericRotateConfigRef,
  'HelpTipsRef.draws': helpTexts,
} satisfies Formulas;

/**
 * A number in a path picks a place within a pair: `reward.0` is the item id. The cost of the stars
 * is a bare item id and needs none, that of the alchemy table is a pair.
 */
export const references: References = [
  ['activityGenericStarRef.cost', 'itemRef.id'],
  ['activityGenericStarRef.gift', 'shopRef.id'],
  ['activityGenericStarRef.help', 'HelpTipsRef.refId'],
  ['activityGenericStarRef.helpId', 'HelpTipsRef.refId'],
  ['activityGenericStarRewardRef.reward.0', 'itemRef.id'],
  ['activityGenericStarRechargeRef.reward.0', 'itemRef.id'],
  ['activityGenericStarRankRef.reward.0', 'itemRef.id'],
  ['linglongTreasureRef.reward.0', 'itemRef.id'],
  ['linglongTreasureReward.reward.0', 'itemRef.id'],
  ['linglongTreasureShop.gift', 'shopRef.id'],
  ['linglongTreasureShop.helpId', 'HelpTipsRef.refId'],
  ['activityGenericRotateRef.cost.0', 'itemRef.id'],
  ['activityGenericRotateRef.reward.0', 'itemRef.id'],
  ['activityGenericRotateRewardRef.reward.0', 'itemRef.id'],
  ['activityGenericRotateConfigRef.desc', 'HelpTipsRef.refId'],
];
