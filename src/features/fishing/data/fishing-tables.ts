/*
 * Builds the tables of fish, of book pages and of the matching items from one list of ten kinds
 * with three sorts each. Ids, weights, qualities and chances are computed from a fish's place in
 * that list, so the three tables agree without being kept in step by hand. The tables are exported
 * as functions, together with the columns that refer from one table to another.
 */
import { ItemType } from '#state/public-def/items';
import type { ItemRow } from '#state/tables/sys-item';
import type { Formulas } from '#tools/tables/formulas';
import type { References } from '#tools/tables/references';
import { BookType, type FishBookRow, type FishRow } from '../rows';

interface Kind {
  /** From the common one to the rare one. */
  names: readonly [string, string, string];
  /** Of all three, or of each. */
  icon: string | readonly [string, string, string];
  /** Grams of the lightest one. */
  least: number;
  /** Quality of the common one. */
  quality: number;
  title: string;
  desc: string;
}

/**
 * The order is part of the data: the index sets the fish ids, the kind's number, its page and its
 * reward. The first kind gives 50 of item 1006, the tenth 50 + 15 * 9 = 185. Inserting a kind in
 * the middle would shift those after it.
 */
const kinds: readonly Kind[] = [
  {
    names: ['小锦鲤', '白玉锦鲤', '黄金锦鲤'],
    icon: ['scene/koi_small', 'scene/koi_white', 'scene/koi_gold'],
    least: 200,
    quality: 1,
    title: '锦鲤',
    desc: '湖里最常见的住户，据说钓到金色的那一条会走好运。',
  },
  {
    names: ['河虾', '青玉虾', '水晶虾'],
    icon: 'emoji/shrimp',
    least: 10,
    quality: 1,
    title: '鲜虾',
    desc: '躲在码头木桩下面，夜里会排队散步。',
  },
  {
    names: ['彩纹鱼', '蝶尾鱼', '琉璃仙鱼'],
    icon: 'emoji/tropical-fish',
    least: 80,
    quality: 1,
    title: '彩鱼',
    desc: '晚霞落进水里，就染成了它们的花纹。',
  },
  {
    names: ['溪蟹', '铁钳蟹', '赤焰蟹'],
    icon: 'emoji/crab',
    least: 120,
    quality: 2,
    title: '螃蟹',
    desc: '从来不走直路，却总能找到鱼饵。',
  },
  {
    names: ['斑点河豚', '气球河豚', '星光河豚'],
    icon: 'emoji/blowfish',
    least: 300,
    quality: 2,
    title: '河豚',
    desc: '生气的时候圆滚滚，不生气的时候也是。',
  },
  {
    names: ['墨鱿', '飞鱿', '幽光鱿'],
    icon: 'emoji/squid',
    least: 260,
    quality: 2,
    title: '鱿鱼',
    desc: '会用墨汁在水底写信，可惜没人看得懂。',
  },
  {
    names: ['小章鱼', '花斑章鱼', '深海智者'],
    icon: 'emoji/octopus',
    least: 500,
    quality: 3,
    title: '章鱼',
    desc: '八只手同时抢鱼饵，谁也赢不了谁。',
  },
  {
    names: ['青龙虾', '蓝钻龙虾', '帝王龙虾'],
    icon: 'emoji/lobster',
    least: 400,
    quality: 3,
    title: '龙虾',
    desc: '披着铠甲的贵族，只在安静的夜晚出门。',
  },
  {
    names: ['月光水母', '霓虹水母', '极光水母'],
    icon: 'emoji/jellyfish',
    least: 150,
    quality: 3,
    title: '水母',
    desc: '像一盏盏小灯，跟着灯笼漂到码头边。',
  },
  {
    names: ['长寿龟', '翡翠龟', '玄甲灵龟'],
    icon: 'emoji/turtle',
    least: 2000,
    quality: 3,
    title: '灵龟',
    desc: '它记得这座码头还没有建起来时的样子。',
  },
];

/**
 * Each kind takes a block of ten above this number, so the ids run from 34011 to 34103 with gaps
 * between the kinds.
 */
const FIRST_FISH = 34_000;
/** Of a kind, how much better and heavier each one is. */
const steps = [0, 1, 3];
/**
 * By quality, from 1 to 6. The best possible is a base of 3 plus a step of 3, so a higher base or
 * step would need more entries here.
 */
const chances = [400, 240, 120, 50, 16, 5];

const fishRef = (): FishRow[] =>
  kinds.flatMap(({ names, least, quality: base }, i) =>
    names.map((name, n) => {
      // A base of 1 gives qualities 1, 2 and 4; a base of 3 gives 3, 4 and 6.
      const quality = base + steps[n]!;
      // Hence just the third sort of a kind can be rare: rarity 1 from a base of 2, rarity 2 from
      // a base of 3, and none from a base of 1.
      const rarity = quality >= 6 ? 2 : quality >= 5 ? 1 : 0;
      // The heaviest weighs five times the lightest: for a least weight of 200 the sorts span 200
      // to 1000, 400 to 2000 and 600 to 3000.
      const from = least * (1 + n);
      return {
        id: FIRST_FISH + 10 * (i + 1) + n + 1,
        type: i + 1,
        name,
        quality,
        rarity,
        iconDesc: [rarity === 2 ? '传说中的渔获' : ''],
        weight: [from, 5 * from] as const,
        chance: chances[quality - 1]!,
      };
    }),
  );

/** The last two kinds stand on the page of the event. */
const fishBookRef = (): FishBookRow[] =>
  kinds.map(({ title, desc }, i) => ({
    id: i + 1,
    type: i < 8 ? BookType.Daily : BookType.Activity,
    name: title,
    desc,
    hiddenIcon: [],
    rewards: [
      [1006, 50 + 15 * i],
      [1076, 2],
    ],
  }));

/**
 * Gives every fish an item with the same id, so a fish can be drawn wherever an item can.
 */
const items = (): ItemRow[] =>
  fishRef().map(({ id, name, quality, type }) => {
    // The type of a fish is the index of its kind plus one.
    const { names, icon, desc } = kinds[type - 1]!;
    return {
      id,
      name,
      type: ItemType.ItemTypeFish,
      quality,
      icon: typeof icon === 'string' ? icon : icon[names.indexOf(name)]!,
      manual: `${desc}可以在鱼篓里卖成渔币。`,
      itemWay: [200_008],
    };
  });

export const formulas = { fishRef, fishBookRef, 'itemRef.fish': items } satisfies Formulas;

/**
 * The left column holds ids that the right one must contain. In the last pair, 0 is the first
 * number of a reward, its item; the second is the amount.
 */
export const references: References = [
  ['fishRef.id', 'itemRef.id'],
  ['fishRef.type', 'fishBookRef.id'],
  ['fishBookRef.rewards.0', 'itemRef.id'],
];
