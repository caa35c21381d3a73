/*
 * Generates the tables for suits and fashion: the looks that equipment can have, the suits they
 * and other items form, the bonuses of those suits, and the shop rows that sell fashion. Short
 * lists hold what differs, and the functions below expand them into full rows. Ids are mostly
 * counted from the place in a list, so the order of suits and offers is part of the data: new
 * entries belong at the end, or later ids shift.
 */
import { type SuitAttrRow, type SuitRow, SuitType } from '#features/dress-book/rows';
import { worthOf } from '#features/equipment/data/equipment-tables';
import type { AttrPair, ExteriorRow } from '#features/equipment/rows';
import { AttrNames } from '#state/public-def/attributes';
import { ItemIdStatic } from '#state/public-def/items';
import { _ShopType } from '#state/public-def/shops';
import { TaskConditionType } from '#state/public-def/tasks';
import type { Formulas } from '#tools/tables/formulas';
import type { References } from '#tools/tables/references';
import type { ShopRow } from '#ui/common/shop/shop-row';

const { atk_bonus, hp_bonus, def_bonus } = AttrNames;

/**
 * Looks that belong together, one for each part that shows. Suits name them by `sort` alone, so that it holds the part
 * as well: 104 is a weapon, 304 a robe.
 */
interface LookSet {
  sort: number;
  /**
   * Also chooses the model and icon of the weapons. Two sets of quality 6 therefore share
   * `sword_6`, though their names differ.
   */
  quality: number;
  /** Where it comes from, as `skinType` counts. */
  source: number;
  /** Of sword, staff and gun. */
  weapons: [string, string, string];
  /**
   * One for all heroes, unlike weapons and robes.
   */
  hat: string;
  robes: [string, string, string];
  /**
   * Names of emoji pictures; the one for the robe serves all three.
   */
  icons: { hat: string; robe: string };
}

const lookSets: LookSet[] = [
  {
    sort: 4,
    quality: 4,
    source: 1,
    weapons: ['影舞利刃', '影舞咒杖', '影舞短铳'],
    hat: '影舞面罩',
    robes: ['影舞夜衣', '影舞夜衣', '影舞夜衣'],
    icons: { hat: 'ninja', robe: 'martial-arts-uniform' },
  },
  {
    sort: 5,
    quality: 5,
    source: 1,
    weapons: ['炎阳大剑', '炎阳权杖', '炎阳重炮'],
    hat: '炎阳战盔',
    robes: ['炎阳战甲', '炎阳法袍', '炎阳披风'],
    icons: { hat: 'military-helmet', robe: 'coat' },
  },
  {
    sort: 6,
    quality: 6,
    source: 1,
    weapons: ['星穹圣剑', '星穹圣杖', '星穹圣枪'],
    hat: '星穹冠冕',
    robes: ['星穹礼袍', '星穹礼袍', '星穹礼袍'],
    icons: { hat: 'crown', robe: 'kimono' },
  },
  {
    sort: 7,
    quality: 6,
    source: 3,
    weapons: ['圣主光剑', '自然祷歌', '无言裁决'],
    hat: '阿波罗的头盔',
    robes: ['梵风战衣', '梵风天裙', '梵风战袍'],
    icons: { hat: 'top-hat', robe: 'kimono' },
  },
];

/**
 * In the order of `weapons` in a set, as `bodies` is in that of `robes`. The place in the list
 * also gives the series, counted from 1.
 */
const weaponModels = ['sword', 'staff', 'gun'];
const bodies = ['jian', 'fashi', 'qiang'];

function exteriors({ sort, quality, source, weapons, hat, robes, icons }: LookSet): ExteriorRow[] {
  // The first digit of the id is the series, then come part and sort. In set 4 the first weapon
  // gets 10104 and the third robe 30304. The hat has series 0, which would leave its id without
  // that digit, so 4 stands in and gives 40204. A sort has to stay below 100 to keep out of the
  // digits of the part.
  const look = (part: number, series: number) => ({
    id: 10_000 * (series || 4) + 100 * part + sort,
    type: part,
    sort: 100 * part + sort,
    quality,
    roleRefid: [series],
    skinType: source,
  });
  // Seven rows for each set: three weapons, one hat and three robes.
  return [
    ...weapons.map((name, i) => ({
      ...look(1, i + 1),
      name,
      icon: `part/${weaponModels[i]}_item_${quality}`,
      model: `${weaponModels[i]}_${quality}`,
    })),
    { ...look(2, 0), name: hat, icon: `emoji/${icons.hat}`, model: '' },
    ...robes.map((name, i) => ({
      ...look(3, i + 1),
      name,
      icon: `emoji/${icons.robe}`,
      model: `${bodies[i]}_2`,
    })),
  ];
}

/**
 * Labels go with the pieces of packageContent by place, so a suit with a fourth piece has to add a
 * fourth label.
 */
const PARTS = ['武器', '头盔', '衣服'];
const EQUIPMENT_PAGE = 1;
const FASHION_PAGE = 2;

interface Suit extends Omit<SuitRow, 'book_id' | 'attrForever'> {
  attrForever?: number[];
  /** What the whole suit adds to the attributes, in units of 100,000; half of it comes with two pieces. */
  bonus: AttrPair[];
}

/**
 * The contents are values of `sort` and not ids of items: 4 gives 104, 204 and 304, which the rows
 * made by exteriors carry for every series.
 */
const ofLooks = (sort: number, name: string, bonus: AttrPair[]): Suit => ({
  tab: EQUIPMENT_PAGE,
  type: SuitType.equipment,
  packageContent: [100 + sort, 200 + sort, 300 + sort],
  label: PARTS,
  name,
  bonus,
});

/**
 * Here the ids of the pieces are given one by one, and there may be more than three.
 */
const ofFashions = (name: string, packageContent: number[], bonus: AttrPair[]): Suit => ({
  tab: FASHION_PAGE,
  type: SuitType.fashion,
  packageContent,
  name,
  bonus,
});

/** `equipRef.suit` counts the first three from 1 on. */
const suits: Suit[] = [
  ofLooks(4, '影舞套装', [[atk_bonus, 2000]]),
  ofLooks(5, '炎阳套装', [[atk_bonus, 4000]]),
  ofLooks(6, '星穹套装', [
    [atk_bonus, 4000],
    [hp_bonus, 4000],
  ]),
  {
    tab: EQUIPMENT_PAGE,
    type: SuitType.items,
    packageContent: [13_101, 13_103, 13_102, 13_001],
    label: [...PARTS, '护盾'],
    name: '神恩套装',
    bonus: [[hp_bonus, 6000]],
  },
  { ...ofFashions('骑士套装', [4001, 5001, 6001], [[atk_bonus, 3000]]), attrForever: [1, 2] },
  ofFashions('贤者套装', [4002, 5002, 6002], [[atk_bonus, 3000]]),
  ofFashions('猎风套装', [4003, 5003, 6003], [[atk_bonus, 3000]]),
  ofFashions('闲谈时光', [9002, 9003, 9004, 9005], [[def_bonus, 4000]]),
  ofFashions('声名远扬', [7001, 8002, 8003], [[hp_bonus, 3000]]),
];

function fashionIllustratedRef(): SuitRow[] {
  // The empty attrForever comes before the suit's own fields, so a suit that has one keeps it, as
  // the fifth does with [1, 2]. The bonus is taken out because it belongs to the other table.
  return suits.map(({ bonus: _, ...suit }, i) => ({ book_id: i + 1, attrForever: [], ...suit }));
}

function IllustratedRef(): SuitAttrRow[] {
  // Each suit has two steps, one at two pieces and one when it is complete. A suit needs more than
  // two pieces, or both steps would ask for the same.
  return suits.flatMap(({ packageContent, bonus }, i) =>
    [2, packageContent.length].map((activationConditions, step) => {
      const addition = bonus.map(([id, value]): AttrPair => [id, 1.5 * value]);
      const ComatRef = Math.round(worthOf(addition));
      // The place of the suit gives the tens and the step the last digit: the first suit has 11
      // and 12, the ninth 91 and 92. The book_id is counted as in fashionIllustratedRef, which
      // ties the steps to their suit.
      return { id: 10 * (i + 1) + step + 1, book_id: i + 1, activationConditions, addition, ComatRef };
    }),
  );
}

interface Offer {
  name: string;
  itemId: number;
  /**
   * When set, the offer is sold for money and `price` is not used.
   */
  yuan?: number;
  /** In gold, for what money does not buy. */
  price?: number;
  /** Comes along. */
  gold?: number;
  /** Tickets for skills that come with the purchase. */
  tickets?: number;
  /** Is offered once that one has been bought. */
  after?: number;
  /** Of the hero, from which on it is offered. */
  level?: number;
}

/** Fashion items in the order of the page. */
const offers: Offer[] = [
  { name: '骑士战袍', itemId: 26_001, yuan: 30, gold: 300 },
  { name: '星辰法袍', itemId: 26_007, yuan: 30, gold: 300 },
  { name: '猎风披肩', itemId: 26_008, yuan: 30, gold: 300 },
  { name: '骑士之剑', itemId: 26_002, yuan: 18, gold: 180 },
  { name: '贤者之杖', itemId: 26_005, yuan: 18, gold: 180 },
  { name: '龙息火炮', itemId: 26_006, yuan: 18, gold: 180 },
  { name: '骑士羽盔', itemId: 26_041, yuan: 6, tickets: 5 },
  { name: '贤者尖帽', itemId: 26_042, price: 680, level: 20 },
  { name: '猎风礼帽', itemId: 26_043, yuan: 6, after: 3 },
];

/**
 * Offers are numbered from here by their place, and `after` counts places from 1. An `after` of 3
 * thus points to 43003, the third offer, and moving offers about would change what it means.
 */
const FIRST_OFFER = 43_001;
const FOR_GOOD = 4;
const GOOD_VALUE = 2;
const WITH_TICKETS = 4;

/**
 * Offers with yuan get canMoney 1 and no item to pay with; the others cost gold, such as the hat
 * for 680. Tickets decide the value of `super` before gold does: 5 tickets give 4, 300 gold gives
 * 2, and 180 gold gives 0. The columns for tickets, an earlier offer and a level are left out
 * altogether when the offer does not name them.
 */
function fashionShop(): ShopRow[] {
  return offers.map(({ name, itemId, yuan, price = 0, gold, tickets, after, level }, i) => ({
    id: FIRST_OFFER + i,
    type: _ShopType.FASHION,
    name,
    picture: '0',
    canMoney: yuan ? 1 : 2,
    itemId: yuan ? 0 : ItemIdStatic.ItemIdGold,
    amount: yuan ?? price,
    rewards: [[itemId, 1], ...(gold ? [[ItemIdStatic.ItemIdGold, gold] as [number, number]] : [])],
    quota: FOR_GOOD,
    quotaNumber: 1,
    showType: 1,
    position: i + 1,
    super: tickets ? WITH_TICKETS : gold === 300 ? GOOD_VALUE : 0,
    ...(tickets && { firstRewards: [[ItemIdStatic.ItemIdExtractSkill, tickets] as [number, number]] }),
    ...(after && { prevId: [FIRST_OFFER + after - 1] }),
    ...(level && { limitation: [[TaskConditionType.value_playerLevel, level]] }),
  }));
}

export const formulas = {
  fashionIllustratedRef,
  IllustratedRef,
  'equipExteriorRef.suits': () => lookSets.flatMap(exteriors),
  'shopRef.fashion': fashionShop,
} satisfies Formulas;

/**
 * Each step has to name a suit that exists, and each bonus an attribute.
 */
export const references: References = [
  ['IllustratedRef.book_id', 'fashionIllustratedRef.book_id'],
  ['IllustratedRef.addition.0', 'attrRef.id'],
];
