/*
 * Builds the table rows for a short list of advanced wings: their looks, star rows, skills and
 * unlock items, together with one further skill that has ten levels of its own. Ids are computed
 * from a wing's place in the list, so the small id functions are what ties its rows together
 * across the tables. `effects` feeds both the skill rows and the buff rows, which is why the star
 * rows can use one id for both. `formulas` hands the builders over under table names, and
 * `references` lists the columns whose values have to be found in another table.
 */
import { LookItemType } from '#features/advanced-looks/looks';
import { PHOENIX_FEATHER, WIND_SCROLL } from '#features/wings/advanced/items';
import { type AdvancedWingRow, LookType, type WingLookRow } from '#features/wings/rows';
import { AttrNames } from '#state/public-def/attributes';
import { ItemIdStatic, type ItemPair, ItemType } from '#state/public-def/items';
import type { Configuration } from '#state/tables/configuration';
import type { ItemRow } from '#state/tables/sys-item';
import type { Formulas } from '#tools/tables/formulas';
import { levels } from '#tools/tables/growth';
import { type EffectLevels, effectBuffs, effectSkills, type LookEffect } from '#tools/tables/look-effects';
import type { References } from '#tools/tables/references';

const { atk_bonus, hp_bonus, all_inc } = AttrNames;
const GOLD = '#ffe9a8';

interface Wings {
  name: string;
  sign: string;
  quality: number;
  model: string;
  attribute: number;
  skill: LookEffect;
}

/**
 * The order matters: the index goes into look, item and skill ids, so a new wing belongs at the
 * end. Put in front, it would take over the ids of the present first one.
 */
const wings: Wings[] = [
  {
    name: '苍岚神翼',
    sign: 'windy-stripes',
    quality: 5,
    model: 'great_wing_3',
    attribute: hp_bonus,
    skill: {
      name: '苍岚屏障',
      type: 401,
      values: [30_000, 9000, 20],
      growth: 6000,
      text: '生命低于#{1}时，获得一层护盾。',
    },
  },
  {
    name: '炽天神翼',
    sign: 'flame',
    quality: 6,
    model: 'great_wing_6',
    attribute: atk_bonus,
    skill: {
      name: '炽天烈焰',
      type: 67,
      values: [12_000, 14_000, 4],
      growth: 3000,
      text: '普通攻击有#{1}概率灼伤目标，持续造成伤害。',
    },
  },
  {
    name: '曙光神翼',
    sign: 'sunrise',
    quality: 7,
    model: 'great_wing_5',
    attribute: all_inc,
    skill: {
      name: '曙光庇佑',
      type: 112,
      values: [5000],
      growth: 1500,
      text: '受到的伤害降低#{1}。',
    },
  },
];

const STARS = 5;
const MOST_SKILL = 10;
const lookId = (index: number) => 301 + index;
const unlockItem = (index: number) => 195_101 + index;
/**
 * Ten ids are set aside for each wing: index 2 at star 5 gives 72_235. A tenth wing would start at
 * 72_301, which `sharedSkill(1)` already has, so there is room for nine.
 */
const skillId = (index: number, star: number) => 72_200 + 10 * (index + 1) + star;
const sharedSkill = (level: number) => 72_300 + level;

const effects: EffectLevels[] = [
  ...wings.map(({ sign, quality, skill }, i) => ({
    ...skill,
    icon: `skill/${sign}${GOLD}`,
    quality,
    most: STARS,
    // Keeps the index of its wing, so that the effects get the same ids that `looks` and
    // `AdvancedWingRef` point to.
    idOf: (star: number) => skillId(i, star),
  })),
  {
    name: '御风而行',
    type: 75,
    text: '普通攻击有#{1}概率冻结目标1秒。',
    values: [1500, 1],
    growth: 300,
    icon: `skill/wind-hole${GOLD}`,
    quality: 5,
    most: MOST_SKILL,
    idOf: sharedSkill,
  },
];

/**
 * A look names the skill of star 1; the skills of later stars are found through the star rows.
 */
const looks = (): WingLookRow[] =>
  wings.map(({ name, sign, quality, model }, i) => ({
    id: lookId(i),
    type: LookType.advanced,
    name,
    icon: `skill/${sign}${GOLD}`,
    modle: model,
    quality,
    coordinate: [0, 100],
    characteristicSkills: skillId(i, 1),
  }));

/** Each row says what its own star costs; the first one unlocks the look. */
const AdvancedWingRef = (): AdvancedWingRow[] =>
  wings.flatMap(({ quality, attribute }, i) =>
    levels(STARS).map((level): AdvancedWingRow => {
      // The first star takes the wing's own unlock item, later ones take feathers: quality 7 at
      // star 3 costs 15 * 4 * 2 = 120. The quality has to stay above 3, or the price drops to zero
      // or less.
      const price: ItemPair =
        level === 1 ? [unlockItem(i), 1] : [PHOENIX_FEATHER, 15 * (quality - 3) * (level - 1)];
      // The attribute grows evenly with the star: quality 5 at star 2 gives 500 * 3 * 2 = 3000.
      // Gold comes with stars 1 to 4, from 60 to 240; the last star has no `lvGift` at all.
      return {
        id: lookId(i),
        magicList: [attribute, 500 * (quality - 2) * level],
        characteristicSkills: skillId(i, level),
        consumeItem: [...price],
        ...(level < STARS && { lvGift: [ItemIdStatic.ItemIdGold, 60 * level] }),
      };
    }),
  );

/**
 * Takes the values from the finished buff rows instead of computing them again, so the two tables
 * can't drift apart. The lookup finds a row because `MOST_SKILL` limits both these levels and the
 * shared effect. Level 10 costs 5 * 10 = 50 scrolls.
 */
const windSpskillRef = (): Configuration['windSpskillRef'] =>
  levels(MOST_SKILL).map(level => ({
    buffid: sharedSkill(level),
    addAttr: effectBuffs(effects)
      .find(({ key }) => key === sharedSkill(level))!
      .addAttr.map(Number),
    consumeItem: [WIND_SCROLL, 5 * level],
  }));

/** The shop. */
const itemWay = [3];

/**
 * The two materials, then one unlock item for each wing, under the id that the price of its first
 * star asks for.
 */
const items = (): ItemRow[] => [
  {
    id: PHOENIX_FEATHER,
    name: '凤羽',
    type: ItemType.ItemTypeNormal,
    show: 1,
    showlevel: 42,
    quality: 5,
    icon: 'emoji/peacock',
    manual: '提升高级羽翼的星级。',
    itemWay,
  },
  {
    id: WIND_SCROLL,
    name: '御风卷',
    type: ItemType.ItemTypeNormal,
    show: 1,
    showlevel: 42,
    quality: 5,
    icon: 'emoji/wind-face',
    manual: '提升羽翼的幻化技能。',
    itemWay,
  },
  ...wings.map(({ name, sign, quality }, i) => ({
    id: unlockItem(i),
    name: `${name}之羽`,
    type: LookItemType.wing,
    show: 1,
    showlevel: 41,
    quality,
    icon: `skill/${sign}${GOLD}`,
    manual: `解锁高级羽翼“${name}”。`,
    itemWay,
  })),
];

/**
 * The names with a dot carry a suffix because other features add rows to the same tables, as
 * `itemRef.wings` does.
 */
export const formulas = {
  AdvancedWingRef,
  windSpskillRef,
  'WingAppearanceRef.advanced': looks,
  'itemRef.advanced-wings': items,
  'skillRef.advanced-wings': () => effectSkills(effects),
  'skillbuffRef.advanced-wings': () => effectBuffs(effects),
} satisfies Formulas;

export const references: References = [
  ['AdvancedWingRef.id', 'WingAppearanceRef.id'],
  ['AdvancedWingRef.magicList.0', 'attrRef.id'],
  ['AdvancedWingRef.characteristicSkills', 'skillRef.Id'],
  ['AdvancedWingRef.characteristicSkills', 'skillbuffRef.key'],
  ['AdvancedWingRef.consumeItem.0', 'itemRef.id'],
  ['windSpskillRef.buffid', 'skillbuffRef.key'],
  ['windSpskillRef.consumeItem.0', 'itemRef.id'],
];
