/*
 * Generates the table rows for home decorations, for what their stars cost and for the attributes
 * that stars give, and lists which columns point into other tables. The names and buffs above feed
 * homeDecorateRef, and homeDecorateStarRef runs over its result, so new decorations get their star
 * rows by themselves.
 */
import { points, worthOf } from '#features/equipment/data/equipment-tables';
import type { AttrPair } from '#features/equipment/rows';
import {
  type DecorationAttrRow,
  type DecorationRow,
  type DecorationStarRow,
  pratice_deco_type,
  type RoomBuff,
} from '#features/practice/rows';
import { AttrNames } from '#state/public-def/attributes';
import { ItemIdStatic } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { atk, hp, def } = AttrNames;
const { stage, point, rack, arch, deco } = pratice_deco_type;

/** Names of the makes, from the one that everybody has. */
const fixed = [
  { type: stage, names: ['木台', '翠玉台', '赤焰台', '星辉台'], picture: 'stage' },
  { type: point, names: ['木阵台', '翠玉阵台', '赤焰阵台', '星辉阵台'], picture: 'pad' },
  { type: rack, names: ['木兵器架', '翠玉兵器架', '赤焰兵器架', '星辉兵器架'], picture: 'rack' },
  { type: arch, names: ['木牌坊', '翠玉牌坊', '赤焰牌坊', '星辉牌坊'], picture: 'arch' },
];

const free = [
  ['迎客松', 'pine-decoration'],
  ['盆栽', 'potted-plant'],
  ['灯笼', 'red-paper-lantern'],
  ['风铃', 'wind-chime'],
  ['陶罐', 'amphora'],
  ['石像', 'moai'],
  ['喷泉', 'fountain'],
  ['水晶球', 'crystal-ball'],
] as const;

/** Each make is for one yield more than for the others. */
const buffs: readonly RoomBuff[] = [
  [0, 0, 0],
  [5, 0, 0],
  [0, 5, 5],
  [8, 5, 5],
];

/**
 * A yield of 0 is falsy and drops out: [0, 5, 5] names experience and encounter, while [0, 0, 0]
 * leaves nothing and gets the plain text.
 */
function effectText([money, experience, encounter]: RoomBuff): string {
  const parts = [
    money && `货币+${money}%`,
    experience && `经验+${experience}%`,
    encounter && `奇遇+${encounter}%`,
  ];
  return parts.filter(Boolean).join('，') || '朴素耐用';
}

/**
 * The place of a name chooses its buff, its picture and the last digit of its id, so names and
 * buffs must keep the same order and length. The first make is the default one, marked by tacitly.
 */
const homeDecorateRef = (): DecorationRow[] => [
  ...fixed.flatMap(({ type, names, picture }) =>
    names.map((name, i) => ({
      id: 10 * type + i,
      type,
      ...(i === 0 && { tacitly: 1 }),
      name,
      txt: effectText(buffs[i]!),
      icon: `scene/${picture}_${i + 1}`,
      mapIcon: `scene/${picture}_${i + 1}`,
      buff: buffs[i]!,
    })),
  ),
  ...free.map(([name, picture], i) => {
    // Even places yield money and odd ones experience, rising by pairs: i = 2 gives [3, 0, 2] and
    // i = 3 gives [0, 3, 2].
    const buff: RoomBuff = [i % 2 ? 0 : 2 + i / 2, i % 2 ? 2 + (i - 1) / 2 : 0, 2];
    return {
      id: 51 + i,
      type: deco,
      name,
      txt: effectText(buff),
      icon: `emoji/${picture}`,
      mapIcon: `big/${picture}`,
      buff,
    };
  }),
];

const STARS = 5;

/**
 * Default makes are left out and have no stars.
 */
const homeDecorateStarRef = (): DecorationStarRow[] =>
  homeDecorateRef()
    .filter(({ tacitly }) => !tacitly)
    .flatMap(({ id, type }) => {
      // Reads the make back from the last digit of the id: one ending in 3 has grade 4 and costs
      // four times as much before tidy.
      const grade = type === deco ? 1 : 1 + (id % 10);
      return levels(STARS).map(lv => ({
        talentTd: id,
        lv,
        consume: [ItemIdStatic.ItemIdPraticeQiyu, tidy(4 * grade * lv ** 1.3)] as const,
      }));
    });

const homeDecorateAttrRef = (): DecorationAttrRow[] =>
  levels(STARS).map(star => {
    // Split 40, 40 and 20 percent: star 1 has 19,000, so 7,600, 7,600 and 3,800.
    const power = 19_000 * star ** 1.4;
    const arrt: AttrPair[] = [
      [atk, points(atk, 0.4 * power)],
      [hp, points(hp, 0.4 * power)],
      [def, points(def, 0.2 * power)],
    ];
    // Strength is worked out from the points in the row and not from power, so it fits what the
    // row grants.
    return { arrt, strength: Math.round(worthOf(arrt)) };
  });

export const formulas = {
  homeDecorateRef,
  homeDecorateStarRef,
  homeDecorateAttrRef,
} satisfies Formulas;

/**
 * A number in a path picks a place in a list: consume.0 is the item of the pair, not its amount.
 */
export const references: References = [
  ['haloAppearanceRef.immobilizationRewards.0', 'itemRef.id'],
  ['haloAppearanceRef.hangupRewardsShow', 'itemRef.id'],
  ['homeDecorateStarRef.talentTd', 'homeDecorateRef.id'],
  ['homeDecorateStarRef.consume.0', 'itemRef.id'],
  ['homeDecorateAttrRef.arrt.0', 'attrRef.id'],
  ['homePractiseBuffRef.attr', 'skillbuffRef.key'],
];
