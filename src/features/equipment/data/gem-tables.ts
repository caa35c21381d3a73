import { GEM_BAG } from '#features/equipment/items';
import type { AttrPair, GemRow, GemSuitRow, WashRow } from '#features/equipment/rows';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import type { ItemRow } from '#state/tables/sys-item';
import type { Formulas } from '#tools/tables/formulas';
import { levels } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';
import { points } from './equipment-tables';

/** What parts of the body are raised with: charms, gems, and the rare entries that retraining draws. */

/** Item sources: opened boxes, and the page where parts are strengthened. */
const BOXES = 11;
const STRENGTHENING = 12;

/** Each part takes gems of its own, which raise one attribute. */
const kinds: { name: string; icon: string; attribute: number }[] = [
  { name: '赤炎石', icon: 'fire-gem#ff7a5c', attribute: 27 },
  { name: '月光石', icon: 'floating-crystal#cfe6ff', attribute: 41 },
  { name: '翡翠', icon: 'emerald#5fd68a', attribute: 20 },
  { name: '黄玉', icon: 'topaz#ffd65a', attribute: 14 },
  { name: '琥珀', icon: 'crystal-bars#ffb04d', attribute: 15 },
  { name: '蓝宝石', icon: 'saphir#6cb8ff', attribute: 10 },
  { name: '金刚石', icon: 'cut-diamond#ffffff', attribute: 35 },
  { name: '红宝石', icon: 'rupee#ff6f8a', attribute: 29 },
  { name: '紫晶', icon: 'crystal-growth#d29bff', attribute: 19 },
  { name: '灵魂石', icon: 'gem-pendant#7fe3e0', attribute: 23 },
];

const GEM_LEVELS = 8;
const gemId = (part: number, level: number) => 50_000 + part * 100 + level;

/** Fight power of a gem of level 1, and from level to level; three gems make one of the next. */
const GEM = 280;
const GEM_GROWTH = 1.45;

function gemlvRef(): GemRow[] {
  return kinds.flatMap(({ name, icon, attribute }, i) =>
    levels(GEM_LEVELS).map(lv => ({
      refId: gemId(i + 1, lv),
      type: i + 1,
      lv,
      name,
      icon: `skill/${icon}`,
      quality: lv,
      attr: [attribute, points(attribute, GEM * GEM_GROWTH ** (lv - 1))],
    })),
  );
}

/** Fight power of 2 to 5 gems on a part. */
const suits = [400, 900, 1600, 2500];

function gemSuitRef(): GemSuitRow[] {
  return kinds.map(({ attribute }, i) => {
    const [attr, attr1, attr2, attr3] = suits.map((power): AttrPair => [attribute, points(attribute, power)]);
    return { refId: i + 1, attr: attr!, attr1: attr1!, attr2: attr2!, attr3: attr3! };
  });
}

/** How strong rare entries are, and how often they come. */
const grades = [
  { power: 280, weight: 40 },
  { power: 560, weight: 30 },
  { power: 980, weight: 18 },
  { power: 1600, weight: 9 },
  { power: 2400, weight: 3 },
];

function equipWashRef(): WashRow[] {
  return grades.flatMap(({ power, weight }, grade) =>
    kinds.map(({ attribute }, i) => ({
      id: grade * kinds.length + i + 1,
      attr: [attribute, points(attribute, power)],
      quality: grade + 2,
      weight,
    })),
  );
}

const tool = { type: ItemType.ItemTypeNormal, show: 1, itemWay: [BOXES] };

/** Each works from the level in `effect` on, until the next one does. */
const protections = [
  { id: ItemIdStatic.ItemIdEquipProtect, name: '初级保护石', from: 6, quality: 3, itemWay: [BOXES] },
  {
    id: ItemIdStatic.ItemIdEquipProtectEx,
    name: '中级保护石',
    from: 10,
    quality: 4,
    itemWay: [STRENGTHENING],
  },
  {
    id: ItemIdStatic.ItemIdEquipProtect3,
    name: '高级保护石',
    from: 13,
    quality: 5,
    itemWay: [STRENGTHENING],
  },
  {
    id: ItemIdStatic.ItemIdEquipProtect4,
    name: '顶级保护石',
    from: 17,
    quality: 6,
    itemWay: [STRENGTHENING],
  },
];

const tools: ItemRow[] = [
  {
    id: ItemIdStatic.ItemIdEquipLuck,
    name: '幸运符',
    ...tool,
    quality: 4,
    showlevel: 8,
    icon: 'emoji/four-leaf-clover',
    manual: '强化时使用，提高成功率。',
  },
  ...protections.map(({ id, name, from, quality, itemWay }, i): ItemRow => {
    const next = protections[i + 1]?.from;
    return {
      id,
      name,
      ...tool,
      type: ItemType.ItemTypeEquipProtect,
      itemWay,
      quality,
      showlevel: 8,
      icon: `skill/shield-echoes@${quality}`,
      effect: [from],
      manual: `强化${next ? `${from}至${next - 1}级` : `${from}级以上`}的部位时使用，失败不会降级。`,
    };
  }),
  {
    id: GEM_BAG,
    name: '宝石袋',
    type: ItemType.ItemTypeRandomGift,
    show: 1,
    quality: 4,
    showlevel: 8,
    icon: 'emoji/clutch-bag',
    manual: '打开随机获得一颗1级宝石。',
    itemWay: [BOXES],
    effectExtra: kinds.map((_, i) => [gemId(i + 1, 1), 1, 10_000]),
  },
];

/** From this level on, light moves around a gem. */
const SHINING = 6;

function gemItems(): ItemRow[] {
  return gemlvRef().map(({ refId, lv, name, icon, quality }) => ({
    id: refId,
    name: `${lv}级${name}`,
    type: ItemType.ItemTypeEquipGem,
    show: 1,
    showlevel: 30,
    quality,
    icon,
    manual: `镶嵌在装备部位上${lv < GEM_LEVELS ? '，3颗可以合成1颗更高级的宝石' : ''}。`,
    itemWay: [BOXES],
    ...(lv >= SHINING && { Special: '1' }),
  }));
}

export const formulas = {
  gemlvRef,
  gemSuitRef,
  equipWashRef,
  'itemRef.equipment': () => [...tools, ...gemItems()],
} satisfies Formulas;

export const references: References = [
  ['equipWashRef.attr.0', 'attrRef.id'],
  ['gemlvRef.refId', 'itemRef.id'],
  ['gemlvRef.type', 'equipPartRef.refId'],
  ['gemlvRef.attr.0', 'attrRef.id'],
  ['gemSuitRef.refId', 'equipPartRef.refId'],
];
