import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { worthOf } from '#features/equipment/data/equipment-tables';
import type { AttrPair } from '#features/equipment/rows';
import type { CardRow, LevelGroupRow, StarAttrRow } from '#features/skills/rows';
import { AttrNames } from '#state/public-def/attributes';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import type { ItemRow } from '#state/tables/sys-item';
import type { Formulas } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import { readTables } from '#tools/tables/read-tables';
import type { References } from '#tools/tables/references';

const QUALITIES = [1, 2, 3, 4, 5, 6, 7];

/** Each star opens ten more levels. */
const FIRST_CAP = 20;
const STARS = 5;
const capOf = (star: number) => FIRST_CAP + 10 * (star - 1);

/** What better skills cost and bring against those of the lowest quality. */
const gradeOf = (quality: number) => 1 + 0.25 * (quality - 1);

const { hp_bonus, atk_bonus, def_bonus } = AttrNames;
const all = (share: number): AttrPair[] =>
  [hp_bonus, atk_bonus, def_bonus].map(id => [id, Math.round(share)]);

/** What a level and a star of every owned skill add to the hero, in units of 100,000. */
const LEVEL = 30;
const STAR = 300;

/** The fight power of a step: what its attributes are worth beyond those of the step before. */
const powerOf = (now: AttrPair[], before: AttrPair[]) => Math.round(worthOf(now) - worthOf(before));

function skillLvRef(): LevelGroupRow[] {
  const attrOf = (quality: number, level: number) => all(LEVEL * level * gradeOf(quality));
  return QUALITIES.flatMap(quality =>
    levels(capOf(STARS)).map(level => ({
      Id: quality,
      ComatRef: powerOf(attrOf(quality, level), attrOf(quality, level - 1)),
      consumption: tidy(10 * level ** 1.2 * gradeOf(quality)),
      attr: attrOf(quality, level),
    })),
  );
}

const starAttr = (quality: number, star: number) => all(STAR * (star - 1) * gradeOf(quality));

function skillStarattr(): StarAttrRow[] {
  return QUALITIES.flatMap(quality =>
    levels(STARS).map(star => ({ quality, star, attr: starAttr(quality, star) })),
  );
}

/** From star to star: own pieces, and pieces of other skills. */
const prices: { cost1: number; cost2: [quality: number, count: number][] }[] = [
  { cost1: 10, cost2: [] },
  { cost1: 20, cost2: [] },
  { cost1: 40, cost2: [[4, 10]] },
  {
    cost1: 180,
    cost2: [
      [4, 20],
      [6, 10],
    ],
  },
  { cost1: 0, cost2: [] },
];

/**
 * The lower a skill, the sooner summons bring its pieces, so its last stars take so many times as many of them: by star,
 * for each quality. Of the lowest only a few come at a time. An hour of play a day wins the first last star in three weeks.
 */
const heaps: Record<number, readonly number[]> = {
  3: [2.5, 7, 4, 3, 2, 1, 1],
  4: [12.5, 25, 13, 6, 3, 2, 1],
};

const heapOf = (quality: number, star: number): number => heaps[star]?.[quality - 1] ?? 1;

/** What stars have to do with levels and prices; their effects stand in their own table. */
export function starGrowth(quality: number, star: number) {
  const { cost1, cost2 } = prices[star - 1]!;
  return {
    ComatRef: powerOf(starAttr(quality, star), starAttr(quality, star - 1)),
    Maxlevel: capOf(star),
    cost1: cost1 * heapOf(quality, star),
    cost2,
  };
}

/** Cards get a golden edge with the fourth star. */
function skillStaraQuality(): CardRow[] {
  return QUALITIES.flatMap(quality => [
    { skillQuality: quality, star: 1, quality: `kit/card_${quality}` },
    { skillQuality: quality, star: 4, quality: `kit/card_star_${quality}` },
  ]);
}

const MAIN_LINE = 1;
const SUMMON = 5;
const SHOP = 3;
const toolbox = { type: ItemType.ItemTypeNormal, show: 1, itemWay: [SUMMON] };

/** What raises skills. */
const materials: ItemRow[] = [
  {
    id: ItemIdStatic.ItemIdSkillLvExp,
    name: '技能心得',
    ...toolbox,
    quality: 3,
    showlevel: 20,
    icon: 'emoji/open-book',
    manual: '用于提升技能等级。',
    itemWay: [SUMMON, SHOP],
  },
  ...(
    [
      [ItemIdStatic.ItemIdSkillPiece_4, 4, '稀有碎片'],
      [ItemIdStatic.ItemIdSkillPiece_6, 6, '精品碎片'],
      [ItemIdStatic.ItemIdSkillPiece_7, 7, '极品碎片'],
    ] as const
  ).map(
    ([id, quality, name]): ItemRow => ({
      id,
      name,
      ...toolbox,
      type: ItemType.ItemTypeSkillPiece,
      quality,
      icon: 'emoji/puzzle-piece',
      manual: '技能升星时，可代替同品质的任意技能碎片。',
    }),
  ),
];

/** A skill as an item, and the pieces that make it. */
function itemsOf({ item = 0, name, icon = '', equipQualityId = 1, txt = '' }: SkillRow): ItemRow[] {
  const piece = item + 10_000;
  const common = { quality: equipQualityId, icon, itemWay: [MAIN_LINE, SUMMON] };
  return [
    {
      id: item,
      name,
      type: ItemType.ItemTypeSkill,
      ...common,
      sell: [piece, 10],
      manual: txt.replace('#{1}#{2}', ''),
    },
    {
      id: piece,
      name: `${name}碎片`,
      type: ItemType.ItemTypeSkillPiece,
      show: 1,
      ...common,
      manual: `10个碎片可激活技能${name}，也用于升星。`,
      effect: [item],
    },
  ];
}

function skillItems(): ItemRow[] {
  const skills = (readTables().skillRef ?? []).filter(({ item }) => item);
  return [...materials, ...skills.flatMap(itemsOf)];
}

export const formulas = {
  skillLvRef,
  skillStarattr,
  skillStaraQuality,
  'itemRef.skills': skillItems,
} satisfies Formulas;

export const references: References = [
  ['skillLvRef.attr.0', 'attrRef.id'],
  ['skillRecommend.position', 'skillRef.Id'],
  ['skillRecommend.award.1', 'itemRef.id'],
  ['skillRecommend.career', 'roleCareerRef.id'],
];
