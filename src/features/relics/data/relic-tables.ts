/*
 * Builds the rows of the relic tables from one short list, kinds: seven types with four relics
 * apiece, each with a talent. The list is flattened into relics, where the position gives the
 * relic id, and that id in turn gives the unlocking item and the buff key. Star rows scale the
 * talent's values, buff rows describe the talents that act through a buff, and slot, master, draw,
 * item and price rows are worked out beside them. The functions are collected in formulas, while
 * references names the columns that point into other tables.
 */
import type { SkillBuffRow } from '#battle/buffs/skill-buff-row';
import { worthOf } from '#features/equipment/data/equipment-tables';
import type { AttrPair } from '#features/equipment/rows';
import { relicItemOf } from '#features/relics/items';
import {
  type Effect,
  type RelicDrawSettings,
  type RelicMasterRow,
  type RelicOddsRow,
  RelicPool,
  type RelicRow,
  type RelicSlotRow,
  type RelicStarRow,
  type RelicTypeRow,
} from '#features/relics/rows';
import { AttrNames } from '#state/public-def/attributes';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { RELIC_DUST } from '#state/public-def/materials';
import type { ItemRow } from '#state/tables/sys-item';
import type { Formulas } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import { type Highest, mostOfEach } from '#tools/tables/highest';
import type { References } from '#tools/tables/references';
import type { ItemPriceRow } from '#ui/common/shop/shop-row';

const { all_avo, atk_bonus, hp_bonus, def_bonus, cri, crd, doe, tha, rec } = AttrNames;
const { skill_inc, skll_avo, pet_inc, boss_inc, stun, stun_avo, nomal_rat, counter_rat } = AttrNames;

/** A talent at its first level, and what each further level adds. */
interface Talent {
  /**
   * The marks #{1}, #{2} and so on stand for the entries of values in order, so text and values
   * must be changed together.
   */
  text: string;
  /** An attribute of the hero, or the type of a buff with the attributes it raises. */
  attribute?: number;
  /**
   * In the buff rows a missing attr becomes an empty list and a missing addAttr falls back to
   * values. A talent needs either attribute or buff, since a star row without an attribute points
   * to a buff key.
   */
  buff?: { type: number; attr?: number[]; addAttr?: number[] };
  /**
   * Star rows add growth[n] to values[n] for each talent level after the first, so both lists need
   * the same length; a missing growth would give NaN. A value that stays put has growth 0.
   */
  values: number[];
  growth: number[];
}

/**
 * A quarter of the first value is added per further level, so 1000 reaches 1000 + 5 * 250 = 2250
 * at talent level 6, the highest.
 */
const raises = (attribute: number, text: string, value: number): Talent => ({
  attribute,
  text: `${text}提高#{1}。`,
  values: [value],
  growth: [value / 4],
});

/**
 * Has the same buff type as armour; the attribute in attr tells the two apart.
 */
const power = (value: number): Talent => ({
  buff: { type: 111, attr: [atk_bonus] },
  text: '战斗中攻击提高#{1}。',
  values: [value],
  growth: [value / 4],
});
const armour = (value: number): Talent => ({
  buff: { type: 111, attr: [all_avo] },
  text: '战斗中受到的伤害降低#{1}。',
  values: [value],
  growth: [value / 4],
});
/**
 * The chance grows, from 2500 by 625 a level, while the seconds of freezing stay at 1.
 */
const frost = (chance: number): Talent => ({
  buff: { type: 75 },
  text: '普通攻击有#{1}概率冻结目标#{2}秒。',
  values: [chance, 1],
  growth: [chance / 4, 0],
});
/**
 * Growth of 0 keeps damage and duration at their first-level values; the stronger fire relic
 * starts with higher damage instead.
 */
const fire = (chance: number, damage: number): Talent => ({
  buff: { type: 67 },
  text: '普通攻击有#{1}概率灼伤目标，每秒造成#{2}攻击的伤害，持续#{3}秒。',
  values: [chance, damage, 4],
  growth: [chance / 4, 0, 0],
});
/**
 * Just the size of the shield grows: 8000 gains 2000 a level up to 18,000, while the life
 * threshold and the interval stay fixed.
 */
const shield = (share: number): Talent => ({
  buff: { type: 401 },
  text: '生命低于#{1}时，获得生命上限#{2}的护盾，每#{3}秒最多一次。',
  values: [40_000, share, 20],
  growth: [0, share / 4, 0],
});
const rebirth = (life: number): Talent => ({
  buff: { type: 74 },
  text: '抵挡一次致命伤害，并恢复#{1}生命。',
  values: [life],
  growth: [life / 4],
});
/** Raises damage and attack speed of pets of these types. */
const pack = (names: string, types: number[], value: number): Talent => ({
  buff: { type: 107, attr: [1, 2], addAttr: types },
  text: `宠物${names}的伤害提高#{1}，攻击速度提高#{2}。`,
  values: [value, value / 2],
  growth: [value / 4, value / 8],
});

/** Relics of type k have quality k + 1. */
const kinds: { name: string; icon: string; relics: [name: string, icon: string, talent: Talent][] }[] = [
  {
    name: '启程符文',
    icon: 'skill/rune-stone',
    relics: [
      ['锋刃', 'broadsword', raises(cri, '暴击', 1000)],
      ['轻羽', 'feather', raises(doe, '闪避', 1000)],
      ['鹰眼', 'hawk-emblem', raises(tha, '命中', 1000)],
      ['磐石', 'stone-block', raises(stun_avo, '抗晕', 1000)],
    ],
  },
  {
    name: '磨砺符文',
    icon: 'skill/rune-sword',
    relics: [
      ['连击', 'crossed-swords', raises(nomal_rat, '连击', 1200)],
      ['荆棘', 'thorny-vine', raises(counter_rat, '反击', 1200)],
      ['重锤', 'thor-hammer', raises(stun, '击晕', 1200)],
      ['晨露', 'droplets', raises(rec, '回复', 400)],
    ],
  },
  {
    name: '守护符文',
    icon: 'skill/shield',
    relics: [
      ['坚盾', 'shield', armour(500)],
      ['静心', 'meditation', raises(skll_avo, '技能减伤', 2000)],
      ['猎王', 'crown', raises(boss_inc, '首领增伤', 3000)],
      ['兽语', 'paw', raises(pet_inc, '宠物增伤', 3000)],
    ],
  },
  {
    name: '战斗符文',
    icon: 'skill/sword-clash',
    relics: [
      ['怒意', 'muscle-up', power(3000)],
      ['寒霜', 'snowflake-1', frost(2500)],
      ['裂甲', 'cracked-shield', raises(crd, '暴击伤害', 5000)],
      ['狼群', 'wolf-head', pack('霜牙狼、赤尾灵狐', [1, 5], 8000)],
    ],
  },
  {
    name: '魔力符文',
    icon: 'skill/magic-swirl',
    relics: [
      ['烈焰', 'flame', fire(6000, 8000)],
      ['奥术', 'unstable-orb', raises(skill_inc, '技能增伤', 5000)],
      ['雷鸣', 'lightning-bow', power(5000)],
      ['冰魂', 'ice-bolt', frost(4000)],
    ],
  },
  {
    name: '智慧符文',
    icon: 'skill/brain',
    relics: [
      ['星盾', 'star-swirl', shield(8000)],
      ['预见', 'third-eye', armour(1200)],
      ['龙语', 'dragon-head', pack('幼龙、裂空虎、涅槃雏凤', [6, 8, 9], 20_000)],
      ['日冕', 'sun', fire(12_000, 12_000)],
    ],
  },
  {
    name: '神赐符文',
    icon: 'skill/holy-grail',
    relics: [
      ['不朽', 'holy-grail', rebirth(15_000)],
      ['天罚', 'lightning-storm', power(12_000)],
      ['圣域', 'holy-symbol', shield(15_000)],
      ['永恒', 'infinity', armour(2000)],
    ],
  },
];

/**
 * The position in this flat list is the relic's id less one, and the star, buff and item rows
 * count it in the same way. Moving or inserting a relic in kinds therefore shifts the ids, items
 * and buff keys of those after it; adding one at the very end leaves them alone. 轻羽 comes second,
 * so it has id 2, type 1 and quality 2.
 */
const relics = kinds.flatMap(({ relics: ofKind }, kind) =>
  ofKind.map(([name, icon, talent]) => ({
    name: `${name}符文`,
    type: kind + 1,
    quality: kind + 2,
    icon: `skill/${icon}`,
    talent,
  })),
);

/**
 * Star rows and buff rows must agree on this key. 坚盾 is relic 9, so its buff has key 28009.
 */
const buffOf = (relicId: number) => 28_000 + relicId;

const reliqueTypeRef = (): RelicTypeRow[] => kinds.map(({ name, icon }, i) => ({ id: i + 1, name, icon }));

/**
 * Takes the text out of the talent and drops the rest; values and growth go into the star rows
 * instead.
 */
const reliqueRef = (): RelicRow[] =>
  relics.map(({ talent: { text }, ...relic }, i) => ({
    id: i + 1,
    ...relic,
    text,
    unlock: relicItemOf(i + 1),
  }));

/** All three by the same value, so that one number tells of them. */
const allThree = (value: number): AttrPair[] => [
  [atk_bonus, value],
  [hp_bonus, value],
  [def_bonus, value],
];

/**
 * The last entry of talentStars equals this, so the talent reaches its highest level at the last
 * star.
 */
const STARS = 15;
/** Stars at which the talent rises. */
const talentStars = [1, 3, 5, 8, 11, 15];

/**
 * One row per relic and star. Relic 1 (quality 2, talent 1000 growing by 250) at star 8 has talent
 * level 4, a talent value of 1000 + 3 * 250 = 1750, 15 * 8 = 120 of each attribute, and a consume
 * of 4.
 */
const reliqueStarRef = (): RelicStarRow[] =>
  relics.flatMap(({ quality, talent: { attribute, values, growth } }, i) =>
    levels(STARS).map(star => {
      // Counts the thresholds already reached. Star 1 is one of them, so the level is at least 1
      // and a relic starts with its ungrown values.
      const skillLv = talentStars.filter(at => at <= star).length;
      const grown = values.map((value, n) => Math.round(value + growth[n]! * (skillLv - 1)));
      // The first entry is either an attribute id or a buff key, which is why the row stores the
      // effect under extraAttr in one case and under buffEffect in the other.
      const effect: Effect = [attribute ?? buffOf(i + 1), ...grown];
      // The share of one star, from 15 at quality 2 to 105 at quality 8. attr holds the total of
      // the stars so far, whereas ComatRef is the worth of this single share.
      const each = 15 * (quality - 1);
      return {
        id: i + 1,
        star,
        attr: allThree(each * star),
        ...(attribute ? { extraAttr: effect } : { buffEffect: effect }),
        skillLv,
        consume: Math.ceil(star / 2),
        ComatRef: Math.round(worthOf(allThree(each))),
      };
    }),
  );

const LEVELS = 100;
/**
 * Gain of one level in each of the three attributes; level 100 gives 4000.
 */
const A_LEVEL = 40;

/**
 * attr is the total at the level, ComatRef the worth of one level. The dust needed grows a little
 * faster than the level: before tidy it is 6.5 at level 1 and about 382 at level 100. Slots are
 * numbered like the relic types.
 */
const reliqueStrengthRef = (): RelicSlotRow[] =>
  kinds.flatMap((_, i) =>
    levels(LEVELS).map(level => ({
      slot: i + 1,
      level,
      attr: allThree(A_LEVEL * level),
      consume: [RELIC_DUST, tidy(5 + 1.5 * level ** 1.2)],
      ComatRef: Math.round(worthOf(allThree(A_LEVEL))),
    })),
  );

/** Levels of all slots together for each step of the master. */
const STEP = 35;

/**
 * Seven slots of 100 levels make 700, so there are 20 steps, and the last requires all slots at
 * full level. Keep the division whole when changing LEVELS, STEP or the number of types.
 */
const reliqueStrengthMaster = (): RelicMasterRow[] =>
  levels((kinds.length * LEVELS) / STEP).map(level => {
    // The total at this step, 250 at the first and 5000 at the twentieth; ComatRef here is the
    // worth of that total.
    const characteristic = allThree(250 * level);
    return {
      level,
      requirement: STEP * level,
      characteristic,
      ComatRef: Math.round(worthOf(characteristic)),
    };
  });

const { ItemReliqueCoin: COIN } = ItemIdStatic;

/**
 * expend is the number of points that a score draw needs, and drawAd the number shown beside the
 * advertisement button.
 */
const reliqueCfgRef = (): RelicDrawSettings => ({
  drawConsume: [[COIN, 1]],
  moreDrawConsume: [[COIN, 5]],
  drawAd: 3,
  drawScore: 1,
  expend: 60,
  protectNum: 50,
});

/** By quality, from 2 on and from 5 on. */
const odds = {
  [RelicPool.draw]: { from: 2, weights: [3800, 2700, 1800, 1080, 480, 120, 20] },
  [RelicPool.score]: { from: 5, weights: [5500, 3300, 1000, 200] },
};

/**
 * Qualities run upward from the pool's first one. Both lists of weights add up to 10,000, so
 * quality 8 has a chance of 0.2% in the draw pool and 2% in the score pool.
 */
const reliqueProbRef = (): RelicOddsRow[] =>
  [RelicPool.draw, RelicPool.score].flatMap(pool =>
    odds[pool].weights.map((weight, i) => ({ pool, quality: odds[pool].from + i, weight })),
  );

/**
 * Relics whose talent raises an attribute yield an empty list, which flatMap drops, but the index
 * still counts them, so keys stay tied to relic ids. The values put in here are those of the first
 * level; the grown ones are in buffEffect of the star rows.
 */
const buffs = (): SkillBuffRow[] =>
  relics.flatMap(({ name, icon, talent: { buff, text, values } }, i) =>
    buff
      ? {
          key: buffOf(i + 1),
          type: buff.type,
          name,
          text,
          numType: [1],
          icon,
          attr: buff.attr ?? [],
          addAttr: buff.addAttr ?? values,
          sustainTime: -1,
          specialEffects: '',
          target: 0,
          superposition: 5,
        }
      : [],
  );

const MAIN_LINE = 1;
const SHOP = 3;
const DRAWS = 80;

/**
 * The relic items take their ids from relicItemOf, as unlock in reliqueRef does, so the two must
 * keep the same index.
 */
const items = (): ItemRow[] => [
  {
    id: COIN,
    name: '寻符令',
    type: ItemType.ItemTypeNormal,
    show: 1,
    showlevel: 32,
    quality: 5,
    icon: 'emoji/magnifying-glass-tilted-left',
    manual: '用于寻找符文。',
    itemWay: [MAIN_LINE, SHOP],
  },
  {
    id: RELIC_DUST,
    name: '符文精粹',
    type: ItemType.ItemTypeNormal,
    show: 1,
    showlevel: 32,
    quality: 4,
    icon: 'skill/powder#a9b6ff',
    manual: '提升符文槽位的共鸣等级。',
    itemWay: [MAIN_LINE, SHOP],
  },
  ...relics.map(({ name, quality, icon }, i) => ({
    id: relicItemOf(i + 1),
    name,
    type: ItemType.ItemTypeRelique,
    quality,
    icon,
    manual: '激活符文，或提升它的星级。',
    itemWay: [DRAWS],
  })),
];

/**
 * Sets both the length of the price list and the quota. The prices are all equal, and onBuyRelique
 * relies on that when it multiplies the first one.
 */
const TICKETS_A_DAY = 20;

/** As much as in the shop. */
const prices = (): ItemPriceRow[] => [
  {
    itemId: COIN,
    costItemId: ItemIdStatic.ItemIdGold,
    price: Array.from({ length: TICKETS_A_DAY }, () => [ItemIdStatic.ItemIdGold, 20]),
    quota: 1,
    quotaNumber: TICKETS_A_DAY,
  },
];

export const formulas = {
  reliqueTypeRef,
  reliqueRef,
  reliqueStarRef,
  reliqueStrengthRef,
  reliqueStrengthMaster,
  reliqueCfgRef,
  reliqueProbRef,
  'ItemPriceRef.relics': prices,
  'itemRef.relics': items,
  'skillbuffRef.relics': buffs,
} satisfies Formulas;

/**
 * The values in the first column of a pair are to be found in the second. A number after the dot
 * is a position inside a list, so consume.0 is the item and not its amount.
 */
export const references: References = [
  ['reliqueRef.type', 'reliqueTypeRef.id'],
  ['reliqueRef.unlock', 'itemRef.id'],
  ['reliqueStarRef.id', 'reliqueRef.id'],
  ['reliqueStarRef.attr.0', 'attrRef.id'],
  ['reliqueStarRef.buffEffect.0', 'skillbuffRef.key'],
  ['reliqueStarRef.extraAttr.0', 'attrRef.id'],
  ['reliqueStrengthRef.attr.0', 'attrRef.id'],
  ['reliqueStrengthRef.consume.0', 'itemRef.id'],
  ['reliqueStrengthMaster.characteristic.0', 'attrRef.id'],
];

/** By one relic of each type. */
export const highest: Highest = ({ by, byBuff }, { reliqueRef, reliqueStarRef }) => {
  // Star rows carry just the relic's id, so its type is looked up here to serve as the group.
  const types = new Map(reliqueRef.map(({ id, type }) => [id, type]));
  return mostOfEach(
    reliqueStarRef,
    ({ id }) => types.get(id),
    ({ extraAttr, buffEffect }) => by(extraAttr) + byBuff(buffEffect),
  );
};
