/*
 * Makes the tables of the collection from one list of cards: the cards with their levels, stars
 * and books, then the pool with its prizes and odds, and the items for pieces and whole cards.
 * `rows` gives each card an id by its place, and most tables are worked out from it. `pieceOf` and
 * `wholeCardOf` turn that id into item ids, which is how costs, prizes and items refer to the same
 * things. `PIECES` sets the scale for unlocking, stars and prizes alike.
 */
import { CARD_DUST, CARD_TICKET, pieceOf, wholeCardOf } from '#features/collection/items';
import type {
  CollectionBookRow,
  CollectionLevelRow,
  CollectionRow,
  CollectionStarRow,
} from '#features/collection/rows';
import type { AttrPair } from '#features/equipment/rows';
import type { MilestoneRow, OddsRow, PoolRow, PrizeRow, Tier } from '#features/summon/rows';
import { AttrNames } from '#state/public-def/attributes';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';
import type { ItemRow } from '#state/tables/sys-item';
import type { Collected, Formulas } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { atk_bonus, hp_bonus, def_bonus, cri, crd, doe, tha, rec } = AttrNames;
const { skill_inc, skll_avo, pet_inc, boss_inc, stun_avo, nomal_rat, counter_rat } = AttrNames;

/** What makes a special effect grow; `times` stands in the text as its first number. */
interface Trigger {
  /**
   * Becomes the first value of `condition` in the star rows, and `times` the third, where
   * `effectText` reads it.
   */
  kind: number;
  times: number;
  text: string;
  /** Growths at the first star, and how many more each further star allows. */
  max: number;
  /**
   * With 50 at first and 25 more, the third star allows 50 + 2 * 25 = 100.
   */
  more: number;
}

/**
 * The text ends in a comma because `collectionRef` puts the attribute right after it.
 */
const boxes = (times: number, max: number, more: number): Trigger => ({
  kind: TaskConditionType.alone_openBox,
  times,
  text: '每开启#{1}个宝箱，',
  max,
  more,
});
const growing = (max: number, more: number): Trigger => ({
  kind: TaskConditionType.value_playerLevel,
  times: 1,
  text: '等级每提升#{1}级，',
  max,
  more,
});
const feathers = (times: number, max: number, more: number): Trigger => ({
  kind: TaskConditionType.total_wing_cost,
  times,
  text: '每消耗#{1}个翎羽，',
  max,
  more,
});

interface Card {
  name: string;
  icon: string;
  quality: number;
  /**
   * The value holds for the first star; `collectionStarRef` raises it for the others.
   */
  effect: [attribute: number, name: string, value: number];
  /** Without one the effect holds from the beginning. */
  trigger?: Trigger;
}

/**
 * The order matters: a card's place makes its id, and `books` names cards by these ids. New cards
 * belong at the end, or the later ones change their ids and items.
 */
const cards: Card[] = [
  { name: '旧罗盘', icon: 'compass', quality: 4, effect: [tha, '命中', 20], trigger: boxes(20, 50, 25) },
  { name: '铜铃铛', icon: 'bell', quality: 4, effect: [doe, '闪避', 20], trigger: boxes(20, 50, 25) },
  { name: '游吟琴', icon: 'violin', quality: 4, effect: [rec, '回复', 200] },
  { name: '航海灯', icon: 'diya-lamp', quality: 4, effect: [stun_avo, '抗晕', 20], trigger: growing(20, 10) },
  {
    name: '时之沙漏',
    icon: 'hourglass-done',
    quality: 6,
    effect: [nomal_rat, '连击', 25],
    trigger: boxes(30, 60, 30),
  },
  { name: '占星仪', icon: 'telescope', quality: 6, effect: [cri, '暴击', 25], trigger: boxes(30, 60, 30) },
  {
    name: '海皇戟',
    icon: 'trident-emblem',
    quality: 6,
    effect: [boss_inc, '首领增伤', 60],
    trigger: growing(25, 15),
  },
  {
    name: '云游靴',
    icon: 'hiking-boot',
    quality: 6,
    effect: [counter_rat, '反击', 40],
    trigger: feathers(10, 25, 25),
  },
  {
    name: '命运水晶',
    icon: 'crystal-ball',
    quality: 7,
    effect: [skill_inc, '技能增伤', 50],
    trigger: boxes(40, 80, 40),
  },
  {
    name: '不死鸟',
    icon: 'phoenix-bird',
    quality: 7,
    effect: [skll_avo, '技能减伤', 50],
    trigger: boxes(40, 80, 40),
  },
  { name: '王之冠', icon: 'crown', quality: 7, effect: [pet_inc, '宠物增伤', 80], trigger: growing(40, 15) },
  {
    name: '创世之卵',
    icon: 'egg',
    quality: 8,
    effect: [hp_bonus, '生命加成', 60],
    trigger: boxes(50, 100, 50),
  },
  {
    name: '星海之钥',
    icon: 'old-key',
    quality: 8,
    effect: [atk_bonus, '攻击加成', 60],
    trigger: boxes(50, 100, 50),
  },
  {
    name: '双生日轮',
    icon: 'sun',
    quality: 8,
    effect: [crd, '暴击伤害', 150],
    trigger: feathers(20, 40, 20),
  },
];

const rows = cards.map((card, i) => ({ ...card, id: i + 1 }));

/** By quality: pieces that make a card. */
const PIECES: Readonly<Record<number, number>> = { 4: 20, 6: 30, 7: 40, 8: 50 };

/**
 * The numbers in `desc` must fit `effectText`, which puts `times` first if there is a condition.
 * With a trigger #{1} is therefore `times` and #{2} the value; without one the value is #{1}.
 * `desc1` is for the sum and has only that one number.
 */
const collectionRef = (): CollectionRow[] =>
  rows.map(({ id, name, icon, quality, effect: [, attribute], trigger }) => ({
    id,
    itemId: wholeCardOf(id),
    pieceId: [pieceOf(id), PIECES[quality]!],
    name,
    icon: `big/${icon}`,
    quality,
    desc: trigger ? `${trigger.text}${attribute}+#{2}` : `${attribute}+#{1}`,
    desc1: `${attribute}+#{1}`,
  }));

const LEVELS = 30;
const STARS = 5;

/**
 * Both bonuses grow evenly: quality 4 gives 280 at level 1 and 2800 at level 10. The cost grows
 * faster than the level, about 63 dust at level 10 before `tidy`, and is what reaching that level
 * takes.
 */
const collectionUpgradeRef = (): CollectionLevelRow[] =>
  rows.flatMap(({ id, quality }) =>
    levels(LEVELS).map(level => ({
      id,
      spEffectsBonus: [
        [atk_bonus, 70 * quality * level],
        [hp_bonus, 70 * quality * level],
      ] as AttrPair[],
      cost: [[CARD_DUST, tidy(quality * level ** 1.2)]],
    })),
  );

/**
 * Each star adds a quarter of the first value: 20 becomes 25, then 30. Rounding is needed for
 * values such as 25, where the second star would give 31.25. The cost is half of `PIECES` times
 * the star, so the second star at quality 6 takes 30 pieces; even numbers in `PIECES` keep it
 * whole. Without a trigger `max` is 0 and `condition` is left out.
 */
const collectionStarRef = (): CollectionStarRow[] =>
  rows.flatMap(({ id, quality, effect: [attribute, , value], trigger }) =>
    levels(STARS).map(star => ({
      id,
      baseEffect: [[def_bonus, 150 * quality * star]] as AttrPair[],
      effect: [[attribute, Math.round(value * (1 + 0.25 * (star - 1)))]] as AttrPair[],
      max: trigger ? trigger.max + trigger.more * (star - 1) : 0,
      ...(trigger && { condition: [trigger.kind, 0, trigger.times] as [number, number, number] }),
      cost: [[pieceOf(id), PIECES[quality]! * star * 0.5]],
    })),
  );

/**
 * `cards` holds ids, which are places in the list above counted from 1: [1, 4, 7] means 旧罗盘, 航海灯
 * and 海皇戟.
 */
const books: { name: string; cards: number[]; attribute: number; value: number }[] = [
  { name: '旅人的行囊', cards: [1, 2, 3, 4], attribute: def_bonus, value: 500 },
  { name: '远航', cards: [1, 4, 7], attribute: hp_bonus, value: 600 },
  { name: '观星者', cards: [5, 6, 9], attribute: atk_bonus, value: 900 },
  { name: '神话', cards: [10, 12, 13, 14], attribute: atk_bonus, value: 2000 },
];

/**
 * A book has as many tiers as a card has stars, and its value grows with the tier: 600 becomes
 * 1800 at the third. Its `type` comes from its place, so the order of `books` matters, too.
 */
const collectionBookRef = (): CollectionBookRow[] =>
  books.flatMap(({ name, cards: condition, attribute, value }, i) =>
    levels(STARS).map(tier => ({ type: i + 1, name, condition, attr: [[attribute, value * tier]] })),
  );

// Where cards come from

const POOL = 4001;
/**
 * `CollectionData.pool` finds this row by its `id` and takes the pool from it.
 */
const collectionAwardRef = () => [{ id: 1, pool: POOL }];

const { ItemIdGold: GOLD } = ItemIdStatic;
const TICKET = 30;
const HELP = 2050;

/**
 * Each cost stands once for the single amount and once for ten times as much: 1 ticket or 30 gold,
 * 10 tickets or 300 gold. Ten at once are no cheaper.
 */
const pools = (): PoolRow[] => [
  {
    type: POOL,
    openType: 2,
    gamePlayType: Functions.COLLECTION,
    showName: '藏品',
    helpTip: HELP,
    itemCost: [
      [CARD_TICKET, 1],
      [CARD_TICKET, 10],
    ],
    moneyCost: [
      [GOLD, TICKET],
      [GOLD, TICKET * 10],
    ],
    itemMax: 1000,
    moneyMax: 100,
    free: [1, 0],
    ad: 2,
    baseReward: [[CARD_DUST, 10]],
  },
];

/**
 * A prize has the id of the item it gives, and `odds` refers to it by that id. Pieces come as a
 * tenth of what a card needs, 3 of 30 at quality 6, so `PIECES` has to be divisible by ten.
 */
const prizes = (): PrizeRow[] =>
  rows.flatMap(({ id, quality }) => [
    { id: pieceOf(id), reward: [[pieceOf(id), PIECES[quality]! / 10]] },
    { id: wholeCardOf(id), reward: [[wholeCardOf(id), 1]] },
  ]);

/** Of quality, in units of 100,000; whole cards come among the pieces of the two best ones. */
const chances: Tier[] = [
  [4, 62_000],
  [6, 28_000],
  [7, 8000],
  [8, 2000],
];

const odds = (): OddsRow[] => {
  // Qualities 4 and 6 list only pieces here, although `prizes` has rows for their whole cards as
  // well. The three cards of quality 7 give six ids.
  const idsOf = (quality: number) =>
    rows
      .filter(row => row.quality === quality)
      .flatMap(({ id }) => (quality < 7 ? [pieceOf(id)] : [pieceOf(id), wholeCardOf(id)]));
  // `show1` and `show2` belong together by position, so both are made from `chances`. Its shares
  // must add up to 100,000: 62,000 + 28,000 + 8000 + 2000.
  return [{ type: POOL, area: 0, show1: chances, show2: chances.map(([quality]) => idsOf(quality)) }];
};

/** Rewards for all draws so far. */
const milestones = (): MilestoneRow[] =>
  [10, 30, 60, 100, 200, 400, 800].map(num => ({
    type: POOL,
    num,
    desc: `累计召唤${num}次`,
    reward: [[CARD_TICKET, Math.max(2, Math.round(num / 20))]],
  }));

/**
 * Numbers for `itemWay`, apart from `LEVEL`, which goes into `showlevel`.
 */
const MAIN_LINE = 1;
const SHOP = 3;
const SUMMON = 150;
const LEVEL = 36;

/**
 * Dust and tickets stand alone, then each card adds two items. Their ids come from the same
 * functions as in `collectionRef`, so a new card gets its items without further changes.
 */
const items = (): ItemRow[] => [
  {
    id: CARD_DUST,
    name: '鉴藏粉',
    type: ItemType.ItemTypeNormal,
    show: 1,
    showlevel: LEVEL,
    quality: 4,
    icon: 'skill/powder#d9822b',
    manual: '提升藏品的等级。',
    itemWay: [SUMMON, SHOP, MAIN_LINE],
  },
  {
    id: CARD_TICKET,
    name: '寻宝函',
    type: ItemType.ItemTypeNormal,
    show: 1,
    showlevel: LEVEL,
    quality: 5,
    icon: 'emoji/love-letter',
    manual: '用于召唤藏品。',
    itemWay: [SHOP],
  },
  ...rows.flatMap(({ id, name, icon, quality }) => [
    {
      id: pieceOf(id),
      name: `${name}碎片`,
      type: ItemType.ItemTypeCollectionPiece,
      quality,
      icon: `emoji/${icon}`,
      manual: `集齐后解锁藏品“${name}”，或提升它的星级。`,
      itemWay: [SUMMON],
    },
    {
      id: wholeCardOf(id),
      name,
      type: ItemType.ItemTypeCollection,
      quality,
      icon: `emoji/${icon}`,
      manual: `解锁藏品“${name}”。已经拥有时变为碎片。`,
      itemWay: [SUMMON],
    },
  ]),
];

export const formulas = {
  collectionRef,
  collectionUpgradeRef,
  collectionStarRef,
  collectionBookRef,
  collectionAwardRef,
  'itemRef.collection': items,
  'callpropType.collection': pools,
  'callpropReward.collection': prizes,
  'callpropBase.collection': odds,
  'callpropGreatReward.collection': milestones,
  'callpropPool.collection': () => [{ id: POOL, draws: 60 }],
} satisfies Formulas;

/**
 * Each pair leads from a column to the one where its values are found. The `.0` takes the item id
 * out of a pair of id and amount.
 */
export const references: References = [
  ['collectionRef.itemId', 'itemRef.id'],
  ['collectionRef.pieceId.0', 'itemRef.id'],
  ['collectionUpgradeRef.cost.0', 'itemRef.id'],
  ['collectionStarRef.cost.0', 'itemRef.id'],
  ['collectionBookRef.condition', 'collectionRef.id'],
  ['collectionAwardRef.pool', 'callpropType.type'],
];

export const collected: Collected = ['collectionRef'];
