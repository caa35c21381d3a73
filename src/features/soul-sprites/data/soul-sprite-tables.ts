/*
 * Works out the tables for soul sprites from short lists of names, kinds and gifts. `sprites`
 * joins the names and teachers into one flat list, and the rows for sprites, their skills, items
 * and chests are mapped from it. Ids are computed from quality and place, so rows of different
 * tables find each other without a lookup. `formulas` hands out the builders by table, and
 * `references` names the columns that have to match.
 */
import type { SkillBuffRow } from '#battle/buffs/skill-buff-row';
import type { SkillRow } from '#battle/units/casts/f-skill-data';
import type { AttrPair } from '#features/equipment/rows';
import {
  CALL_ITEMS,
  CHANGING_STONE,
  GREAT_SPRITE_CHEST,
  SOUL_JADE,
  SPRITE_CHEST,
} from '#features/soul-sprites/items';
import {
  SoulCall,
  type SoulCallRow,
  type SoulLevelRow,
  type SoulParameters,
  type SoulQualityRow,
  type SoulSpriteRow,
} from '#features/soul-sprites/rows';
import { FIGHT_SEATS } from '#features/soul-sprites/seats';
import { AttrNames } from '#state/public-def/attributes';
import { ItemType } from '#state/public-def/items';
import type { ItemRow } from '#state/tables/sys-item';
import { WHOLE } from '#state/utils/number-texts';
import type { Collected, Formulas } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import { type Highest, most, sum } from '#tools/tables/highest';
import type { References } from '#tools/tables/references';

const { all_avo, atk_bonus, hp_bonus, def_bonus } = AttrNames;

/**
 * Qualities count from 1, so lists kept by quality are read at `quality - 1`.
 */
const QUALITIES = levels(9);

/** Of each skeleton. */
const LOOKS = 9;

/** Kinds of sprites, with what they do to an enemy. */
const kinds = {
  fire: { icon: 'fire', skill: '烈焰', sign: 'fire-wave' },
  water: { icon: 'droplet', skill: '激流', sign: 'droplets' },
  leaf: { icon: 'four-leaf-clover', skill: '叶刃', sign: 'vine-leaf' },
  snow: { icon: 'snowman-without-snow', skill: '雪崩', sign: 'snowflake-1' },
  wind: { icon: 'wind-face', skill: '风刃', sign: 'whirlwind' },
  storm: { icon: 'cloud-with-lightning', skill: '惊雷', sign: 'lightning-storm' },
  star: { icon: 'glowing-star', skill: '流星', sign: 'star-swirl' },
  moon: { icon: 'full-moon-face', skill: '月蚀', sign: 'moon' },
  sun: { icon: 'sun-with-face', skill: '日耀', sign: 'sun' },
  ghost: { icon: 'ghost', skill: '魂击', sign: 'ghost' },
  jellyfish: { icon: 'jellyfish', skill: '水刺', sign: 'jellyfish' },
  bee: { icon: 'honeybee', skill: '蜂针', sign: 'bee' },
} as const;
/**
 * Taken from the keys above, so a name or teacher with an unknown kind doesn't compile.
 */
type Kind = keyof typeof kinds;

/** Four of each quality, the lowest first. */
const names: [Kind, string][][] = [
  [
    ['fire', '小火苗'],
    ['water', '小水珠'],
    ['leaf', '小叶子'],
    ['bee', '小蜜蜂'],
  ],
  [
    ['snow', '雪团'],
    ['wind', '微风'],
    ['ghost', '游魂'],
    ['jellyfish', '小水母'],
  ],
  [
    ['fire', '炽火灵'],
    ['storm', '雷云灵'],
    ['leaf', '青木灵'],
    ['star', '星尘灵'],
  ],
  [
    ['water', '碧波灵'],
    ['moon', '新月灵'],
    ['bee', '金翅蜂'],
    ['wind', '旋风灵'],
  ],
  [
    ['sun', '朝阳灵'],
    ['snow', '寒霜灵'],
    ['ghost', '幽夜灵'],
    ['jellyfish', '幻海灵'],
  ],
  [
    ['storm', '苍雷使'],
    ['fire', '焚天使'],
    ['star', '流星使'],
    ['leaf', '长青使'],
  ],
  [
    ['moon', '望月仙'],
    ['water', '听潮仙'],
    ['wind', '御风仙'],
    ['bee', '百花仙'],
  ],
  [
    ['sun', '曜日神'],
    ['snow', '玄冰神'],
    ['ghost', '冥渊神'],
    ['storm', '霆霓神'],
  ],
  [
    ['star', '永恒星辰'],
    ['fire', '永恒圣火'],
    ['moon', '永恒冰轮'],
    ['sun', '永恒骄阳'],
  ],
];

/** Sprites that others learn gifts from, by their quality. */
const teachers: Readonly<Record<number, { kind: Kind; name: string; exp: number }>> = {
  2: { kind: 'star', name: '启智星', exp: 30 },
  4: { kind: 'sun', name: '明慧阳', exp: 150 },
  6: { kind: 'moon', name: '通灵月', exp: 800 },
};

/** Gifts of sprites, each by its place; better sprites have more of them. */
const gifts: {
  name: string;
  sign: string;
  /**
   * Goes into the buff row only; the skill row of a gift has a fixed type of its own.
   */
  type: number;
  /**
   * Attributes that the buff works on; left out, the row gets an empty list.
   */
  attr?: number[];
  /**
   * Receives the finished percentage, such as "3%", and serves both the skill and the buff.
   */
  text(value: string): string;
  /**
   * For quality 1, in thousandths of a percent; `giftRows` multiplies it by the quality.
   */
  value: number;
  /**
   * Put behind the value in `addAttr` as they are, without growing with the quality.
   */
  more?: number[];
}[] = [
  {
    name: '魂之力',
    sign: 'muscle-up',
    type: 111,
    attr: [atk_bonus],
    text: value => `战斗中攻击提高${value}。`,
    value: 600,
  },
  {
    name: '魂之护',
    sign: 'shield',
    type: 111,
    attr: [all_avo],
    text: value => `战斗中受到的伤害降低${value}。`,
    value: 100,
  },
  {
    name: '魂之寒',
    sign: 'snowflake-1',
    type: 75,
    // Only qualities from 6 on have this third gift, so its chance starts at 500 * 6 = 3000, or
    // 3%, and reaches 4.5% at quality 9.
    text: value => `普通攻击有${value}概率冻结目标1秒。`,
    value: 500,
    more: [1],
  },
];
/**
 * Levels that open the first, second and third gift; there must be one for each gift a sprite can
 * have.
 */
const GIFT_LEVELS = [1, 10, 20];
/**
 * One gift for qualities 1 and 2, two for 3 to 5, three from 6 on. A number beyond the length of
 * `gifts` would put ids into `magicList` that have no rows.
 */
const giftsOf = (quality: number) => (quality < 3 ? 1 : quality < 6 ? 2 : 3);

/**
 * Places have to stay below 10, or ids run into the next quality. Quality 4, place 5 gives
 * 1,161,045.
 */
const idOf = (quality: number, place: number) => 1_161_000 + 10 * quality + place;
const skillOf = (quality: number, place: number) => 44_000 + 10 * quality + place;
/**
 * Starts 500 above the skills of `skillOf`, whose highest id is 44,094, so the two ranges don't
 * meet.
 */
const giftId = (quality: number, place: number) => 44_500 + 10 * quality + place;

/** The last of a quality is the one to learn from. */
const sprites = QUALITIES.flatMap(quality => {
  // Each quality needs its list of names. Sprites from these lists have no `exp`; only teachers
  // bring some.
  const own = names[quality - 1]!.map(([kind, name]) => ({ kind, name, exp: 0 }));
  const teacher = teachers[quality];
  // Places count from 1 in the order of the list. A teacher comes after the four names and so has
  // place 5.
  return [...own, ...(teacher ? [teacher] : [])].map((sprite, i) => ({ ...sprite, quality, place: i + 1 }));
});

/**
 * `magicList` holds the ids of the first gifts of the quality, while `characteristicSkills` is a
 * single id that belongs to this sprite alone.
 */
const soulSpiritRef = (): SoulSpriteRow[] =>
  sprites.map(({ kind, name, exp, quality, place }) => ({
    id: idOf(quality, place),
    name,
    quality,
    exp,
    magicList: levels(giftsOf(quality)).map(gift => giftId(quality, gift)),
    characteristicSkills: skillOf(quality, place),
    modle: `spirit_${kind}`,
    skin: `skin_${Math.min(quality, LOOKS)}`,
    icon: `emoji/${kinds[kind].icon}`,
    series: place,
  }));

/**
 * Quality 1 ends at level 20, quality 9 at level 100.
 */
const bestLevel = (quality: number) => 10 * (quality + 1);

/**
 * One row for each level of each quality, 540 in all. The three attributes get the same amount:
 * quality 3 at level 11 gives 3 * (200 + 12 * 10) = 960 of each.
 */
const soulSpiritLvRef = (): SoulLevelRow[] =>
  QUALITIES.flatMap(quality =>
    levels(bestLevel(quality)).map(level => ({
      quality,
      exp: tidy(2 + quality * level ** 1.15),
      magicList: [atk_bonus, hp_bonus, def_bonus].map(
        (id): AttrPair => [id, quality * (200 + 12 * (level - 1))],
      ),
    })),
  );

/** Of 100,000 calls so many bring the quality above. */
const chances = [28_000, 16_000, 8000, 3000, 1000, 250, 50, 10, 0];
/**
 * Amounts of soul jade, one for each quality; both lists have to be as long as `QUALITIES`, since
 * they are read by its index.
 */
const rewards = [5, 10, 20, 40, 80, 150, 300, 600, 1200];

/**
 * The unlock levels are cut to the number of gifts, so they match the sprite's `magicList` place
 * by place.
 */
const soulSpiritQualityRef = (): SoulQualityRow[] =>
  QUALITIES.map((quality, i) => ({
    quality,
    magicListUnlock: GIFT_LEVELS.slice(0, giftsOf(quality)),
    probability: chances[i]!,
    reward: [SOUL_JADE, rewards[i]!],
  }));

/**
 * The descriptions of the items for the fine and great calls promise a lowest quality in words, so
 * they have to change along with `least`.
 */
const soulSpiritCallRef = (): SoulCallRow[] => [
  { type: SoulCall.plain, name: '聚魂', costItem: CALL_ITEMS[0], cost: 0, free: 3, least: 1 },
  { type: SoulCall.fine, name: '灵犀召唤', costItem: CALL_ITEMS[1], cost: 80, free: 1, least: 2 },
  { type: SoulCall.great, name: '神启召唤', costItem: CALL_ITEMS[2], cost: 0, free: 0, least: 4 },
];

const soulSpiritParameterRef = (): SoulParameters => ({
  baby: 0.5,
  packNumbers: 10,
  packUnlock: [100, 200, 300, 500, 800],
  promptQuality: [4, 5, 6, 7, 8, 9],
  levelUpItem: SOUL_JADE,
  transferItem: [CHANGING_STONE, 1],
});

/** Skills of pets, halos and sprites show the grounds of equipment, which go no further. */
const BEST_GROUND = 6;
/**
 * Qualities 7 to 9 share the ground of 6.
 */
const groundOf = (quality: number) => Math.min(quality, BEST_GROUND);

/**
 * Two sorts of rows: the attack of each sprite, and the gifts. The attack grows with quality,
 * 20,000 + 5000 * 4 = 40,000 for quality 4, and its text keeps a placeholder for the number. The
 * text of a gift already holds its share, so it needs no `effect`. The six seconds stand both in
 * `skillCd` and in the text, and have to be changed together.
 */
const skills = (): SkillRow[] => [
  ...sprites.map(({ kind, quality, place }) => ({
    Id: skillOf(quality, place),
    name: kinds[kind].skill,
    type: 10,
    icon: `skill/${kinds[kind].sign}`,
    equipQualityId: groundOf(quality),
    effect: [0, 20_000 + 5000 * quality],
    lvEffect: 2000,
    txt: '每6秒攻击一名敌人，造成攻击#{1}的伤害。',
    attackScope: 0,
    harmRatio: [100_000],
    skillAction: '',
    skillCd: 6,
    specialEffects: '',
  })),
  ...giftRows(({ id, quality, gift, share }) => ({
    Id: id,
    name: gift.name,
    type: 10,
    icon: `skill/${gift.sign}`,
    equipQualityId: groundOf(quality),
    txt: gift.text(share),
    attackScope: 0,
    skillAction: '',
    skillCd: 0,
    specialEffects: '',
  })),
];

/**
 * The key is the same id as that of the gift's skill, so one entry of `magicList` finds both rows,
 * and the two show the same text.
 */
const buffs = (): SkillBuffRow[] =>
  giftRows(({ id, value, gift, share }) => ({
    key: id,
    type: gift.type,
    name: gift.name,
    text: gift.text(share),
    numType: [1],
    icon: `skill/${gift.sign}`,
    attr: gift.attr ?? [],
    addAttr: [value, ...(gift.more ?? [])],
    sustainTime: -1,
    specialEffects: '',
    target: 1,
    superposition: 5,
  }));

/** One row for each gift of each quality. */
function giftRows<T>(
  rowOf: (of: {
    id: number;
    quality: number;
    gift: (typeof gifts)[number];
    value: number;
    share: string;
  }) => T,
): T[] {
  // Goes through the gifts by quality and makes 20 rows: 2 * 1 + 3 * 2 + 4 * 3. Skills and buffs
  // both come from here, which keeps their ids and numbers alike.
  return QUALITIES.flatMap(quality =>
    gifts.slice(0, giftsOf(quality)).map((gift, i) => {
      // The second gift at quality 6 has 100 * 6 = 600, written as 0.6%.
      const value = gift.value * quality;
      return rowOf({ id: giftId(quality, i + 1), quality, gift, value, share: `${value / 1000}%` });
    }),
  );
}

const MAIN_LINE = 1;
const SHOP = 3;
const CALLS = 81;
const OPENS = 34;

/**
 * A list given as `itemWay` replaces the shop, so an item that is also sold there has to name
 * `SHOP` again.
 */
const plain = (
  id: number,
  name: string,
  quality: number,
  icon: string,
  manual: string,
  itemWay = [SHOP],
): ItemRow => ({
  id,
  name,
  type: ItemType.ItemTypeNormal,
  show: 1,
  showlevel: OPENS,
  quality,
  icon,
  manual,
  itemWay,
});

/** A chest holds sprites of these qualities, each so much rarer than the one before. */
function chest(id: number, name: string, quality: number, icon: string, from: number, to: number): ItemRow {
  // Teachers within the range are held too: from 2 to 4 that makes 5, 4 and 5 sprites.
  const held = sprites.filter(sprite => sprite.quality >= from && sprite.quality <= to);
  // A sprite weighs a quarter of one of the quality below: 1, then 0.25, then 0.0625.
  const weightOf = (sprite: { quality: number }) => 1 / 4 ** (sprite.quality - from);
  // For qualities 2 to 4 the weights add up to 5 + 1 + 0.3125 = 6.3125. One sprite of quality 2
  // then has about 15.8% of the whole, one of quality 4 about 1%. Each share is rounded by itself,
  // so together they may miss the whole by a little.
  const all = held.reduce((sum, sprite) => sum + weightOf(sprite), 0);
  return {
    id,
    name,
    type: ItemType.ItemTypeSoulSpiritRandomGift,
    show: 1,
    quality,
    icon,
    manual: '打开后随机获得一个魂灵。',
    itemWay: [MAIN_LINE],
    // Players are shown these as parts of the whole.
    effectExtra: held.map(sprite => [
      ...[idOf(sprite.quality, sprite.place), 1, Math.round((WHOLE * weightOf(sprite)) / all)],
    ]),
  };
}

/**
 * The sprites themselves are items as well, under the very id of their sprite row, which
 * `references` asks for.
 */
const items = (): ItemRow[] => [
  plain(CALL_ITEMS[0], '聚魂符', 3, 'emoji/red-paper-lantern', '用于召唤魂灵。'),
  plain(CALL_ITEMS[1], '灵犀符', 4, 'emoji/prayer-beads', '用于灵犀召唤，必得高级以上的魂灵。', [MAIN_LINE]),
  plain(CALL_ITEMS[2], '神启符', 6, 'emoji/dove', '用于神启召唤，必得稀有以上的魂灵。'),
  plain(SOUL_JADE, '魂玉', 4, 'skill/floating-crystal#d7a8ff', '提升魂灵的等级。重置魂灵时全部返还。', [
    MAIN_LINE,
    SHOP,
  ]),
  plain(CHANGING_STONE, '化灵石', 5, 'emoji/mirror', '将一个魂灵转换成同品质的另一个魂灵。'),
  chest(SPRITE_CHEST, '魂灵宝匣', 4, 'emoji/wrapped-gift', 2, 4),
  chest(GREAT_SPRITE_CHEST, '珍稀魂灵宝匣', 6, 'emoji/magic-wand', 4, 6),
  ...sprites.map(({ kind, name, quality, place }) => ({
    id: idOf(quality, place),
    name,
    type: ItemType.ItemTypeSoulSpirit,
    quality,
    icon: `emoji/${kinds[kind].icon}`,
    manual: '在战斗中陪伴主角的魂灵。',
    itemWay: [CALLS],
  })),
];

export const formulas = {
  soulSpiritRef,
  soulSpiritLvRef,
  soulSpiritQualityRef,
  soulSpiritCallRef,
  soulSpiritParameterRef,
  'itemRef.soul-sprites': items,
  'skillRef.soul-sprites': skills,
  'skillbuffRef.soul-sprites': buffs,
} satisfies Formulas;

/**
 * Values of the first column are to be found in the second. `magicList` stands here twice because
 * a gift needs a skill row and a buff row. The `.0` picks the id out of a pair and leaves the
 * amount aside.
 */
export const references: References = [
  ['soulSpiritRef.id', 'itemRef.id'],
  ['soulSpiritRef.characteristicSkills', 'skillRef.Id'],
  ['soulSpiritRef.magicList', 'skillRef.Id'],
  ['soulSpiritRef.magicList', 'skillbuffRef.key'],
  ['soulSpiritLvRef.magicList.0', 'attrRef.id'],
  ['soulSpiritQualityRef.reward.0', 'itemRef.id'],
  ['soulSpiritCallRef.costItem', 'itemRef.id'],
];

/**
 * Takes the sprite whose gifts add up to the most and counts it once for each seat in a fight, as
 * if all seats held one that good.
 */
export const highest: Highest = ({ byBuff }, { soulSpiritRef }) =>
  FIGHT_SEATS.length * most(soulSpiritRef.map(({ magicList }) => sum(magicList.map(key => byBuff([key])))));

export const collected: Collected = ['soulSpiritRef'];
