/*
 * Computes the table rows for artifacts, their levels, stars and shared skill, for soul stones,
 * and for the items, skills and buffs that go with them. The short lists `forms`, `won`, `souls`
 * and `sorts` are the source, and the builders expand them by level or star. Ids come from
 * positions in these lists through shared helpers, so rows of different tables meet without ids
 * being written twice. Attribute values come from a power budget through `points`, and `worthOf`
 * turns attributes back into the power figures. `formulas` hands out the builders, and
 * `references` names the columns that must match ids elsewhere.
 */
import type { SkillBuffRow } from '#battle/buffs/skill-buff-row';
import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { LookItemType } from '#features/advanced-looks/looks';
import { ARTIFACT_DUST, ARTIFACT_SCROLL, SOUL_STONE_BOX, soulItemOf } from '#features/artifacts/items';
import {
  type ArtifactSkillRow,
  type GodEquipLevelRow,
  type GodEquipRow,
  type GodEquipStarRow,
  GodEquipType,
  type SoulLevelRow,
  type SoulRow,
} from '#features/artifacts/rows';
import { points, worthOf } from '#features/equipment/data/equipment-tables';
import type { AttrPair } from '#features/equipment/rows';
import { AttrNames } from '#state/public-def/attributes';
import { ItemType } from '#state/public-def/items';
import type { ItemRow } from '#state/tables/sys-item';
import type { Collected, Formulas } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { atk, hp, def, atk_bonus, hp_bonus, def_bonus, all_inc } = AttrNames;
const { cri, crd, doe, tha, skill_inc, skll_avo } = AttrNames;

/** What the hero's own artifact looks like, from a level on. */
const forms = [
  { from: 1, name: '启明宝珠', icon: 'emoji/crystal-ball', prefab: 'orb', quality: 3 },
  { from: 20, name: '翠羽秘典', icon: 'emoji/green-book', prefab: 'book', quality: 4 },
  { from: 45, name: '长明灯', icon: 'emoji/diya-lamp', prefab: 'lamp', quality: 5 },
  { from: 75, name: '天穹之晶', icon: 'emoji/gem-stone', prefab: 'gem', quality: 6 },
];

/** Artifacts to be won, with the attribute of their stars and what they do in fights; `growth` is what each star adds to its values. */
const won = [
  {
    name: '王者之冠',
    icon: 'emoji/crown',
    prefab: 'crown',
    quality: 5,
    attribute: atk_bonus,
    buff: { type: 111, attr: [atk_bonus], values: [6000], growth: [2000], text: '攻击提高#{1}。' },
  },
  {
    name: '冰海戟',
    icon: 'emoji/trident-emblem',
    prefab: 'trident',
    quality: 5,
    attribute: hp_bonus,
    buff: {
      type: 75,
      attr: [],
      values: [4000, 1],
      growth: [1000, 0],
      text: '普通攻击有#{1}概率冻结目标#{2}秒。',
    },
  },
  {
    name: '炽焰之心',
    icon: 'emoji/heart-on-fire',
    prefab: 'heart',
    quality: 6,
    attribute: atk_bonus,
    buff: {
      type: 67,
      attr: [],
      values: [12_000, 12_000, 4],
      growth: [3000, 0, 0],
      text: '普通攻击有#{1}概率灼伤目标，每秒造成#{2}攻击的伤害。',
    },
  },
  {
    name: '流光沙漏',
    icon: 'emoji/hourglass-not-done',
    prefab: 'hourglass',
    quality: 6,
    attribute: def_bonus,
    buff: {
      type: 401,
      attr: [],
      values: [40_000, 8000, 20],
      growth: [0, 2000, 0],
      text: '生命低于#{1}时，获得生命上限#{2}的护盾。',
    },
  },
  {
    name: '不灭圣杯',
    icon: 'emoji/trophy',
    prefab: 'grail',
    quality: 7,
    attribute: hp_bonus,
    buff: {
      type: 74,
      attr: [],
      values: [15_000],
      growth: [5000],
      text: '抵挡一次致命伤害，并恢复#{1}生命。',
    },
  },
];

/**
 * Ids follow from the position in `won`: the first artifact is 101, its core 25011 and its buff
 * 27001. New artifacts belong at the end, since one inserted earlier would shift the ids of all
 * that follow.
 */
const WON = 100;
const CORES = 25_010;
const BUFFS = 27_000;
const wonId = (index: number) => WON + index + 1;
const coreOf = (index: number) => CORES + index + 1;
const buffOf = (index: number) => BUFFS + index + 1;

/** Cores that unlock an artifact. */
const UNLOCKING = 10;

/**
 * The hero's forms get the ids 1 to 4 by position, and `from` is left out of their rows. The won
 * ones start at 101 and sort after them. Their `consume` is the price of unlocking, not of a star.
 */
const deityEquipRef = (): GodEquipRow[] => [
  ...forms.map(({ from, ...form }, i) => ({ refId: i + 1, ...form, type: GodEquipType.normal, sort: i + 1 })),
  ...won.map(({ name, icon, prefab, quality }, i) => ({
    refId: wonId(i),
    name,
    icon,
    prefab,
    quality,
    type: GodEquipType.advance,
    consume: [coreOf(i), UNLOCKING] as const,
    sort: WON + i + 1,
  })),
];

const LEVELS = 100;
/**
 * Power grows faster than the level: 80 at level 1 and about 5930 at level 10.
 */
const levelPower = (level: number) => 80 * level ** 1.87;
/** After so many levels the special attribute grows. */
const STEP = 10;

/**
 * Splits the power of a level into shares of 35, 35 and 15 percent, with another 15 for the
 * special attribute. That last share is taken from the next multiple of ten above the level, so it
 * moves in steps: levels 1 to 9 use the power of level 10, levels 10 to 19 that of level 20, and
 * level 100 that of 110.
 */
function attributesAt(level: number): Pick<GodEquipLevelRow, 'attr' | 'exclusiveAttr'> {
  const power = levelPower(level);
  return {
    attr: [
      [atk, points(atk, 0.35 * power)],
      [hp, points(hp, 0.35 * power)],
      // Rounded, the first level would have none of it.
      [def, Math.max(level, points(def, 0.15 * power))],
    ],
    exclusiveAttr: [skill_inc, points(skill_inc, 0.15 * levelPower(STEP * (1 + Math.floor(level / STEP))))],
  };
}

/**
 * The form worn at a level is the last one whose `from` has been reached: level 50 finds index 2,
 * which is id 3. This needs `forms` in ascending order with the first starting at 1; otherwise a
 * low level would find index -1 and get id 0.
 */
const deityEquiplevelRef = (): GodEquipLevelRow[] =>
  levels(LEVELS).map(lv => {
    const own = attributesAt(lv);
    // Attributes are totals for a level, but `ComatRef` is what the level adds to the one before.
    // Level 1 has none before it and counts in full.
    const worth = (of: typeof own) => worthOf([...of.attr, of.exclusiveAttr]);
    return {
      deityEquipId: forms.findLastIndex(({ from }) => from <= lv) + 1,
      lv,
      ...own,
      ComatRef: Math.round(worth(own) - (lv > 1 ? worth(attributesAt(lv - 1)) : 0)),
      consume: [ARTIFACT_DUST, tidy(5 + 1.2 * lv ** 1.6)],
    };
  });

const STARS = 5;

/**
 * A row holds the totals of a star, while `ComatRef` is the share of a single star. `consume` is
 * the price of the next star, so the fifth has none. Unlocking and four raises take 10 + 20 + 30 +
 * 40 + 50 = 150 cores.
 */
const deityEquipStarRef = (): GodEquipStarRow[] =>
  won.flatMap(({ quality, attribute, buff: { values, growth } }, i) =>
    levels(STARS).map(lv => {
      // Each step of quality above 5 multiplies the budget by 1.4, so quality 7 gets 2940 for a
      // star where quality 5 gets 1500.
      const value = tidy(points(attribute, 1500 * 1.4 ** (quality - 5) * lv));
      // The first star has the plain values. The crown starts at 6000 and grows by 2000, so star 3
      // has 10000. `growth` must be as long as `values`, or the sum becomes NaN.
      const grown = values.map((first, n) => first + growth[n]! * (lv - 1));
      return {
        deityEquipId: wonId(i),
        lv,
        attr: [attribute, value] as const,
        buffEffect: [buffOf(i), ...grown] as const,
        ...(lv < STARS && { consume: [coreOf(i), UNLOCKING * (lv + 1)] as const }),
        lvGift: [SOUL_STONE_BOX, lv] as const,
        ComatRef: Math.round(worthOf([[attribute, value / lv]])),
      };
    }),
  );

/**
 * The levels of the shared skill take 27101 to 27110. Buffs of won artifacts count up from 27001,
 * so `won` has room for 100 entries before the two ranges collide.
 */
const SHARED_SKILL = 27_100;
const SHARED_LEVELS = 10;
const SHARED_TEXT = '装备的神器与灵魂共鸣，造成的伤害提高#{1}。';
/**
 * Both the skill rows and the buff rows take their value from here, so they agree: 1500 at level
 * 1, 6000 at level 10.
 */
const sharedValue = (level: number) => 1000 + 500 * level;

/**
 * Here `consume` is the price of reaching the row's own level, 5 scrolls for level 1 and 50 for
 * level 10, whereas a star row holds the price of the star after it.
 */
const deityEquipSpskillRef = (): ArtifactSkillRow[] =>
  levels(SHARED_LEVELS).map(level => ({
    buffid: SHARED_SKILL + level,
    addAttr2: [
      [atk, points(atk, 400 * level ** 1.5)],
      [hp, points(hp, 400 * level ** 1.5)],
    ],
    consume: [ARTIFACT_SCROLL, 5 * level],
  }));

const SHARED = { name: '神器共鸣', icon: 'skill/unstable-orb' };

/**
 * A skill row has the same id as the buff row of its level, because the shared skill's table names
 * both through its single `buffid`.
 */
const skills = (): (SkillRow & { txt: string })[] =>
  levels(SHARED_LEVELS).map(level => ({
    Id: SHARED_SKILL + level,
    ...SHARED,
    type: 10,
    equipQualityId: 6,
    txt: SHARED_TEXT,
    effect: [SHARED_SKILL + level, sharedValue(level)],
    attackScope: 0,
    skillAction: '',
    skillCd: 0,
    specialEffects: '',
  }));

/**
 * Spreading this copies only the outer object, so the rows share one `numType` array and must not
 * change it in place.
 */
const passive = { numType: [1], sustainTime: -1, specialEffects: '', target: 0, superposition: 5 };

/**
 * An artifact has one buff row, with the values of its first star; those of later stars are in
 * `buffEffect` of the star table. The shared skill has one row for each level instead.
 */
const buffs = (): SkillBuffRow[] => [
  ...won.map(({ name, icon, buff: { type, attr, values, text } }, i) => ({
    key: buffOf(i),
    type,
    name,
    text,
    icon,
    attr,
    addAttr: values,
    ...passive,
  })),
  ...levels(SHARED_LEVELS).map(level => ({
    key: SHARED_SKILL + level,
    type: 111,
    ...SHARED,
    text: SHARED_TEXT,
    attr: [all_inc],
    addAttr: [sharedValue(level)],
    ...passive,
  })),
];

/** The same for all: what is coloured is the ground behind them, by quality. */
const STONE = '#fff6dc';

/** Soul stones by their types, from 1. */
const souls: { name: string; icon: string; attributes: number[]; chance: number }[] = [
  { name: '破军', icon: 'fire-gem', attributes: [atk], chance: 20_000 },
  { name: '长生', icon: 'emerald', attributes: [hp], chance: 20_000 },
  { name: '磐石', icon: 'saphir', attributes: [def], chance: 20_000 },
  { name: '裂空', icon: 'topaz', attributes: [cri, crd], chance: 15_000 },
  { name: '幻影', icon: 'crystal-growth', attributes: [tha, doe], chance: 15_000 },
  { name: '星辉', icon: 'cut-diamond', attributes: [skill_inc, skll_avo], chance: 10_000 },
];

const SOUL_LEVELS = 10;
/** Stones look alike over some levels. */
const sorts = [
  { lv: [1, 3], name: '微光', quality: 3 },
  { lv: [4, 6], name: '流光', quality: 4 },
  { lv: [7, 9], name: '曜光', quality: 5 },
  { lv: [10], name: '圣光', quality: 6 },
];

/**
 * Gives every type one row for each sort, 24 in all. The combined name has to come after the
 * spread, or the bare name of the sort would overwrite it.
 */
const soulRef = (): SoulRow[] =>
  souls.flatMap(({ name, icon }, i) =>
    sorts.map(sort => ({
      type: i + 1,
      ...sort,
      name: `${sort.name}·${name}`,
      icon: `skill/${icon}${STONE}`,
    })),
  );

/**
 * Each level has 1.7 times the power of the one before: 250 at level 1, 425 at level 2, 722.5 at
 * level 3. As two stones merge into one of the next level, merging gives less power than the two
 * together but needs a single slot.
 */
const soulPower = (level: number) => 250 * 1.7 ** (level - 1);

const soulLvRef = (): SoulLevelRow[] =>
  souls.flatMap(({ attributes }, i) =>
    levels(SOUL_LEVELS).map(lv => {
      // The power is divided among the attributes, so a type with two of them gets half the budget
      // for each. `comatRef` below counts the whole stone, not its gain over the level before.
      const attr = attributes.map((id): AttrPair => [id, points(id, soulPower(lv) / attributes.length)]);
      return { soulId: i + 1, lv, attr, comatRef: Math.round(worthOf(attr)) };
    }),
  );

/** From the main line. */
const itemWay = [1];

const material = (id: number, name: string, quality: number, icon: string, manual: string): ItemRow => ({
  id,
  name,
  type: ItemType.ItemTypeNormal,
  show: 1,
  showlevel: 44,
  quality,
  icon,
  manual,
  itemWay,
});

function soulItems(): ItemRow[] {
  return souls.flatMap(({ name, icon }, i) => {
    const look = { icon: `skill/${icon}${STONE}`, itemWay };
    const manual = '镶入神器的魂石，两枚同级魂石可以合成更高一级。';
    const stones = levels(SOUL_LEVELS).map(level => {
      // Takes the last sort whose first level has been reached, so level 5 gets the one from 4.
      // `sorts` must stay ascending and start at level 1, or a level would find none.
      const sort = sorts.findLast(({ lv: [from = 1] }) => from <= level)!;
      return {
        id: soulItemOf(i + 1, level),
        name: `${sort.name}·${name} Lv.${level}`,
        quality: sort.quality,
        type: ItemType.ItemTypeGodEquipSoulRef,
        manual,
        ...look,
      };
    });
    // Stands for all of them where the player is told how to get more.
    const any = { id: soulItemOf(i + 1, 0), name: `${name}魂石`, quality: 3, type: ItemType.ItemTypeNormal };
    return [{ ...any, manual, ...look }, ...stones];
  });
}

/**
 * Entries that need another type spread `material` first and then override it. The box yields one
 * first-level stone, and the chances of the six types add up to 100,000: three of 20,000, two of
 * 15,000 and one of 10,000.
 */
const items = (): ItemRow[] => [
  material(ARTIFACT_DUST, '灵髓', 4, 'emoji/bubbles', '提升神器的等级。'),
  material(ARTIFACT_SCROLL, '共鸣卷轴', 5, 'emoji/scroll', '提升神器共鸣的等级。'),
  {
    ...material(SOUL_STONE_BOX, '魂石匣', 4, 'emoji/package', '打开后随机获得一枚魂石。'),
    type: ItemType.ItemTypeRandomGift,
    effectExtra: souls.map(({ chance }, i) => [soulItemOf(i + 1, 1), 1, chance]),
  },
  ...won.map(({ name, icon, quality }, i) => ({
    ...material(coreOf(i), `${name}之核`, quality, icon, `解锁神器“${name}”，或提升它的星级。`),
    type: LookItemType.artifact,
  })),
  ...soulItems(),
];

export const formulas = {
  deityEquipRef,
  deityEquiplevelRef,
  deityEquipStarRef,
  deityEquipSpskillRef,
  soulRef,
  soulLvRef,
  'itemRef.artifacts': items,
  'skillRef.artifacts': skills,
  'skillbuffRef.artifacts': buffs,
} satisfies Formulas;

/** The artifacts that bosses of the main line guard, one after the other. */
export const artifactCores = won.map((_, i) => coreOf(i));

/**
 * The left side names a column and the right side the ids it must match. A trailing `.0` means the
 * first entry of a pair, such as the item id in a price.
 */
export const references: References = [
  ['deityEquipRef.consume.0', 'itemRef.id'],
  ['deityEquiplevelRef.deityEquipId', 'deityEquipRef.refId'],
  ['deityEquiplevelRef.attr.0', 'attrRef.id'],
  ['deityEquiplevelRef.consume.0', 'itemRef.id'],
  ['deityEquipStarRef.deityEquipId', 'deityEquipRef.refId'],
  ['deityEquipStarRef.consume.0', 'itemRef.id'],
  ['deityEquipStarRef.lvGift.0', 'itemRef.id'],
  ['deityEquipSpskillRef.buffid', 'skillbuffRef.key'],
  ['deityEquipSpskillRef.buffid', 'skillRef.Id'],
  ['deityEquipSpskillRef.addAttr2.0', 'attrRef.id'],
  ['soulLvRef.attr.0', 'attrRef.id'],
];

export const collected: Collected = ['deityEquipRef'];
