import { LookItemType } from '#features/advanced-looks/looks';
import { points } from '#features/equipment/data/equipment-tables';
import type { AttrPair } from '#features/equipment/rows';
import {
  type HaloAdvanceRow,
  type HaloLookRow,
  type HaloRefineRow,
  type HaloRefineTotalRow,
  type HaloSkillRow,
  type HaloStrengthenRow,
  HaloType,
  type HaloUpgradeRow,
} from '#features/halos/rows';
import { AttrNames } from '#state/public-def/attributes';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { HALO_CHARM, HALO_DUST, HALO_SCROLL, HALO_STONE } from '#state/public-def/materials';
import type { ItemRow } from '#state/tables/sys-item';
import type { Formulas } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import { type Highest, most, mostOfEach } from '#tools/tables/highest';
import { type EffectLevels, effectBuffs, effectSkills, type LookEffect } from '#tools/tables/look-effects';
import type { References } from '#tools/tables/references';

const { atk, hp, def, atk_bonus, hp_bonus, def_bonus, all_inc, all_avo } = AttrNames;

const GOLD = '#ffe9a8';

/** From 0 on. */
const steps = (most: number) => [0, ...levels(most)];

// Levels, with a look for each class

const STARS = 10;
const classes: { name: string; sign: string }[] = [
  { name: '萤光阵', sign: 'aura' },
  { name: '碧叶阵', sign: 'circle-forest' },
  { name: '沧浪阵', sign: 'big-wave' },
  { name: '紫电阵', sign: 'lightning-tree' },
  { name: '曜日阵', sign: 'sun' },
  { name: '赤霄阵', sign: 'fire-ring' },
];
const LEVELS = STARS * classes.length;
const usualLook = (stage: number) => 100 + stage;

/** Fight power that a level has given in all, without the bonus of its class. */
const powerAt = (level: number) => 2000 + 900 * (level - 1) + 1.2 * (level - 1) ** 3;

function haloUpgradeRef(): HaloUpgradeRow[] {
  return levels(LEVELS).map(level => {
    const stage = Math.ceil(level / STARS);
    const power = powerAt(level);
    return {
      class: stage,
      star: level - (stage - 1) * STARS,
      exp: tidy(5 + 1.5 * (level - 1) + 0.009 * (level - 1) ** 3),
      magicList: [
        [atk, points(atk, 0.4 * power)],
        [hp, points(hp, 0.4 * power)],
        [def, points(def, 0.2 * power)],
      ],
      characteristic: [all_inc, 500 * stage],
      appearanceId: usualLook(stage),
      allElfAttrBonus: [
        [atk_bonus, 2500 * level],
        [hp_bonus, 2500 * level],
      ],
      // The fairy of the first look grows old with the player.
      spElfAttrrBonus: [[atk_bonus, 1000 * level]],
    };
  });
}

// Advanced looks

interface Advanced {
  name: string;
  sign: string;
  quality: number;
  attribute: number;
  /** Its model has the colour of this quality. */
  color: number;
  skill: LookEffect;
}

const advanced: Advanced[] = [
  {
    name: '玄冰阵',
    color: 3,
    sign: 'snowflake-1',
    quality: 4,
    attribute: def_bonus,
    skill: {
      name: '冰封千里',
      type: 75,
      values: [3000, 1],
      growth: 1000,
      text: '普通攻击有#{1}概率冻结目标1秒。',
    },
  },
  {
    name: '炎狱阵',
    color: 6,
    sign: 'fire-wave',
    quality: 5,
    attribute: atk_bonus,
    skill: {
      name: '业火焚身',
      type: 67,
      values: [10_000, 12_000, 4],
      growth: 3000,
      text: '普通攻击有#{1}概率灼伤目标，持续造成伤害。',
    },
  },
  {
    name: '金刚阵',
    color: 5,
    sign: 'templar-shield',
    quality: 5,
    attribute: hp_bonus,
    skill: {
      name: '金刚护体',
      type: 111,
      attr: [all_avo],
      values: [2000],
      growth: 500,
      text: '受到的伤害降低#{1}。',
    },
  },
  {
    name: '灵光阵',
    color: 2,
    sign: 'embrassed-energy',
    quality: 6,
    attribute: all_avo,
    skill: {
      name: '灵光护盾',
      type: 401,
      values: [30_000, 8000, 20],
      growth: 6000,
      text: '生命低于#{1}时，获得一层护盾。',
    },
  },
  {
    name: '涅槃阵',
    color: 4,
    sign: 'angel-wings',
    quality: 6,
    attribute: all_inc,
    skill: {
      name: '浴火涅槃',
      type: 74,
      values: [12_000],
      growth: 5000,
      text: '抵挡一次致命伤害，并恢复#{1}生命。',
    },
  },
];

const MOST_STARS = 5;
const advancedLook = (index: number) => 201 + index;
const unlockItem = (index: number) => 186_101 + index;
/** Of a look at a star; the shared skill stands behind them. */
const skillId = (index: number, star: number) => 72_000 + 10 * (index + 1) + star;

/** In a minute of practice, and what else that can bring. */
const yields = (quality: number): Pick<HaloLookRow, 'immobilizationRewards' | 'hangupRewardsShow'> => ({
  immobilizationRewards: [
    [ItemIdStatic.ItemIdPratice, 4 + 2 * quality],
    [ItemIdStatic.ItemIdMountExp, Math.ceil(quality / 3)],
  ],
  hangupRewardsShow: [
    ItemIdStatic.ItemIdPratice,
    ItemIdStatic.ItemIdMountExp,
    ItemIdStatic.ItemIdPraticeQiyu,
  ],
});

function haloAppearanceRef(): HaloLookRow[] {
  return [
    ...classes.map(({ name, sign }, i) => ({
      id: usualLook(i + 1),
      type: HaloType.normal,
      name,
      icon: `skill/${sign}${GOLD}`,
      quality: i + 1,
      modle: `halo_${i + 1}`,
      unlockLevel: i * STARS + 1,
      ...yields(i + 1),
    })),
    ...advanced.map(({ name, sign, quality, color }, i) => ({
      id: advancedLook(i),
      type: HaloType.advanced,
      name,
      icon: `skill/${sign}${GOLD}`,
      quality,
      modle: `star_halo_${color}`,
      characteristicSkills: skillId(i, 1),
      unlockItem: unlockItem(i),
      ...yields(quality),
    })),
  ];
}

/** Only the best of them brings one already when it is unlocked. */
const hasGift = (i: number, level: number): boolean =>
  level < MOST_STARS && (level > 0 || i === advanced.length - 1);

function haloAdvanceRef(): HaloAdvanceRow[] {
  return advanced.flatMap(({ quality, attribute }, i) =>
    steps(MOST_STARS).map(level => ({
      id: advancedLook(i),
      level,
      magicList: [attribute, points(attribute, 560 * (quality - 2) * level)] as const,
      characteristicSkills: skillId(i, Math.max(1, level)),
      ...(level > 0 && level < MOST_STARS && { consumeItem: [HALO_DUST, 10 * (quality - 2) * level] }),
      elfAttrBonus: [
        [atk_bonus, 10_000 * level],
        [hp_bonus, 10_000 * level],
      ],
      ...(hasGift(i, level) && { lvGift: [ItemIdStatic.ItemIdGold, 50 * Math.max(1, level)] }),
    })),
  ) as HaloAdvanceRow[];
}

// The skill that all advanced looks share

const MOST_SKILL = 30;
const sharedSkill = (level: number) => 72_100 + Math.max(1, level);
function haloSkillRef(): HaloSkillRow[] {
  return steps(MOST_SKILL).map(level => ({
    buffid: sharedSkill(level),
    addAttr2: level > 0 ? [[atk, points(atk, 500 * level)]] : [],
    ...(level < MOST_SKILL && { consumeItem: [HALO_SCROLL, 5 * (level + 1)] as const }),
  }));
}

const effects: EffectLevels[] = [
  ...advanced.map(({ sign, quality, skill }, i) => ({
    ...skill,
    icon: `skill/${sign}${GOLD}`,
    quality,
    most: MOST_STARS,
    idOf: (star: number) => skillId(i, star),
  })),
  {
    name: '万阵归一',
    type: 111,
    attr: [all_avo],
    text: '受到的伤害降低#{1}。',
    values: [500],
    growth: 150,
    icon: `skill/aura${GOLD}`,
    quality: 5,
    most: MOST_SKILL,
    idOf: sharedSkill,
  },
];

// Refining

const LINE_LEVELS = 60;

function haloRefineRef(): HaloRefineRow[] {
  const at = (attribute: number, level: number): AttrPair[] => [
    [attribute, points(attribute, 250 * level + 10 * level ** 2)],
  ];
  return steps(LINE_LEVELS).map(level => ({
    attribute1: at(atk, level),
    attribute2: at(hp, level),
    attribute3: at(def, level),
  }));
}

const haloRefineTotalRef = (): HaloRefineTotalRow[] =>
  steps(3 * LINE_LEVELS).map(total => ({
    successRate: Math.max(30_000, 100_000 - 1000 * total),
    consumeNum: 2 + Math.floor(total / 6),
    allElfAttrBonus: [
      [atk_bonus, 500 * total],
      [hp_bonus, 500 * total],
    ],
  }));

// Enhancement

const STRENGTHS = 60;
/** What fairies can have of them. */
const ELF_ENTRIES = 5;

const haloStrengthenRef = (): HaloStrengthenRow[] =>
  steps(STRENGTHS).map(level => ({
    exp: 50 * (level + 1),
    magicList: [
      [atk, points(atk, 60 * level + 8 * level ** 2)],
      [hp, points(hp, 60 * level + 8 * level ** 2)],
    ],
    elfEntrys: Math.min(ELF_ENTRIES, 1 + Math.floor(level / 5)),
  }));

// Items

/** The halo copy; see `itemWay.halos`. */
const COPY = 61;
const SHOP = 3;
const PRACTICE = 74;

function items(): ItemRow[] {
  const tool = (
    id: number,
    name: string,
    quality: number,
    icon: string,
    manual: string,
    itemWay = [COPY, SHOP],
  ): ItemRow => ({
    id,
    name,
    type: ItemType.ItemTypeNormal,
    show: 1,
    showlevel: 36,
    quality,
    icon,
    manual,
    itemWay,
  });
  return [
    tool(HALO_STONE, '阵石', 3, 'emoji/moai', '提升阵法等级。'),
    tool(HALO_CHARM, '炼阵符', 4, 'emoji/firecracker', '炼化阵法，有一定成功率。', [COPY]),
    tool(HALO_DUST, '星砂', 5, 'emoji/star', '提升高级阵法的星级。'),
    tool(HALO_SCROLL, '幻阵卷', 5, 'skill/tied-scroll#8d4fe0', '提升阵法的幻化技能。'),
    tool(ItemIdStatic.ItemIdMountExp, '阵灵', 4, 'emoji/ghost', '强化任意一个阵法。', [COPY, PRACTICE]),
    ...advanced.map(({ name, sign, quality }, i) => ({
      id: unlockItem(i),
      name: `${name}图`,
      type: LookItemType.halo,
      show: 1,
      showlevel: 35,
      quality,
      icon: `skill/${sign}${GOLD}`,
      manual: `解锁高级阵法“${name}”。`,
      itemWay: [SHOP],
    })),
  ];
}

export const formulas = {
  haloAppearanceRef,
  haloUpgradeRef,
  haloAdvanceRef,
  haloRefineRef,
  haloRefineTotalRef,
  haloStrengthenRef,
  haloSkillRef,
  'itemRef.halos': items,
  'skillRef.halos': () => effectSkills(effects),
  'skillbuffRef.halos': () => effectBuffs(effects),
} satisfies Formulas;

export const references: References = [
  ['haloUpgradeRef.appearanceId', 'haloAppearanceRef.id'],
  ['haloUpgradeRef.magicList.0', 'attrRef.id'],
  ['haloUpgradeRef.characteristic.0', 'attrRef.id'],
  ['haloAppearanceRef.unlockItem', 'itemRef.id'],
  ['haloAdvanceRef.id', 'haloAppearanceRef.id'],
  ['haloAdvanceRef.magicList.0', 'attrRef.id'],
  ['haloAdvanceRef.characteristicSkills', 'skillRef.Id'],
  ['haloAdvanceRef.characteristicSkills', 'skillbuffRef.key'],
  ['haloAdvanceRef.consumeItem.0', 'itemRef.id'],
  ['haloAdvanceRef.lvGift.0', 'itemRef.id'],
  ['haloSkillRef.buffid', 'skillRef.Id'],
  ['haloSkillRef.buffid', 'skillbuffRef.key'],
  ['haloSkillRef.consumeItem.0', 'itemRef.id'],
];

export const highest: Highest = ({ by, byBuff }, { haloAdvanceRef, haloSkillRef }) =>
  mostOfEach(
    haloAdvanceRef,
    ({ id }) => id,
    ({ magicList }) => by(magicList),
  ) +
  most(haloAdvanceRef.map(({ characteristicSkills }) => byBuff([characteristicSkills]))) +
  most(haloSkillRef.map(({ buffid }) => byBuff([buffid])));
