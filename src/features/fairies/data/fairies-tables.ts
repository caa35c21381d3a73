/*
 * Works out the tables of the fairies' mode from short lists of fairies, tiles, monsters, places
 * and terms. The functions gathered in `formulas` each give the rows of one table, with growth by
 * level, chapter and wave computed by small formulas. Chapters and waves draw on the same places,
 * wave counts and boxes, which keeps names, rewards and monsters in step. Several ids follow from
 * the position in a list, so the order of `kinds` and `tiles` is part of the data.
 */
import {
  type Camp,
  type ElfRow,
  jobOf,
  type Shape,
  type TFChapterRow,
  TFJobType,
  type TFMonsterRow,
  type TFRandomRow,
  TFSkillType,
  type TFTermRow,
  type TFWaveRow,
} from '#features/fairies/rows';
import { TFTermEffectId } from '#features/fairies/state/tf-fight-term-mgr';
import { AttrNames } from '#state/public-def/attributes';
import { ItemIdStatic } from '#state/public-def/items';
import { HALO_CHARM, HALO_DUST, HALO_STONE } from '#state/public-def/materials';
import type { Collected, Formulas } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdGold, ItemIdMountExp } = ItemIdStatic;
const { atk, hp, spd } = AttrNames;

// Fairies

const ONE: Shape = [[0, 0]];
/**
 * Squares are [x, y] steps from the anchor, with y upwards. The anchor comes first, because the
 * board places a tile by the cell of its first square.
 */
const WIDE: Shape = [...ONE, [1, 0]];
const HIGH: Shape = [...ONE, [0, 1]];
const CORNER: Shape = [...ONE, [1, 0], [0, 1]];
const LONG: Shape = [...ONE, [1, 0], [-1, 0]];

/**
 * What a fairy gives to her neighbours; it picks one row of `gifts`.
 */
type Gift = 'hp' | 'spd' | 'atk';

/**
 * One entry becomes five fairy rows, one row of the offers and three terms.
 */
interface Kind {
  /**
   * Goes into `sortId` and the paths of model and icon, and links the rows of offers and terms to
   * the fairy.
   */
  id: number;
  name: string;
  type: string;
  skill: TFSkillType;
  desc: string;
  shape: Shape;
  /** At the first level. */
  atk: number;
  /** How much of it each further level brings, if not as usual. */
  growth?: number;
  hp: number;
  /** Between two uses of the skill. */
  seconds: number;
  /**
   * From 320 to 640 for those who hit enemies; those who heal, shield, or bring gold or energy
   * have 6000.
   */
  range: number;
  sound: string;
  color: string;
  gift: Gift;
  /** What makes it special among the terms of a run. */
  special: [effect: keyof typeof TFTermEffectId, value: number, word: string, desc: string];
}

/** In the order in which they join a new line-up. */
const kinds: Kind[] = [
  {
    id: 303,
    name: '露珠仙',
    type: '单体射手',
    skill: TFSkillType.Skill8,
    shape: ONE,
    atk: 11,
    hp: 100,
    seconds: 1,
    range: 520,
    sound: 'bolt',
    color: '#6fd05a',
    gift: 'atk',
    desc: '发射光弹，攻击最近的敌人。',
    special: ['time_to_crit', 3, '蓄光', '每第4次攻击造成3倍伤害'],
  },
  {
    id: 101,
    name: '萤光仙',
    type: '连射手',
    skill: TFSkillType.Skill1,
    shape: WIDE,
    atk: 10.5,
    hp: 150,
    seconds: 1.2,
    range: 480,
    sound: 'bolt',
    color: '#ffc93c',
    gift: 'spd',
    desc: '连续发射三枚光弹。',
    special: ['bullet_add', 1, '连珠', '每次攻击多发射1枚光弹'],
  },
  {
    id: 102,
    name: '碧叶仙',
    type: '治疗',
    skill: TFSkillType.Skill6,
    shape: ONE,
    atk: 12,
    hp: 110,
    seconds: 1.5,
    range: 6000,
    sound: 'heal',
    color: '#45c9a0',
    gift: 'hp',
    desc: '治疗受伤的精灵。',
    special: ['heal_percent', 50_000, '甘露', '治疗量提高50%'],
  },
  {
    id: 103,
    name: '沧浪仙',
    type: '穿透',
    skill: TFSkillType.Skill5,
    shape: WIDE,
    atk: 20,
    hp: 140,
    seconds: 1.6,
    range: 520,
    sound: 'cast',
    color: '#4aa5ff',
    gift: 'atk',
    desc: '放出水光，穿透一条线上的所有敌人。',
    special: ['bullet_add', 1, '分流', '每次攻击多放出1道水光'],
  },
  {
    id: 104,
    name: '紫电仙',
    type: '范围',
    skill: TFSkillType.Skill9,
    shape: HIGH,
    atk: 24,
    hp: 140,
    seconds: 1.9,
    range: 560,
    sound: 'bolt',
    color: '#a06cf5',
    gift: 'spd',
    desc: '召来落雷，伤害一小片敌人。',
    special: ['extra_atk', 1, '连雷', '每次攻击多落下1道雷'],
  },
  {
    id: 105,
    name: '曜日仙',
    type: '产金',
    skill: TFSkillType.Skill3,
    shape: ONE,
    atk: 1.2,
    // Gold: as fast as an attack, it would soon pay for everything.
    growth: 1.5,
    hp: 120,
    seconds: 5,
    range: 6000,
    sound: 'heal',
    color: '#ffa23a',
    gift: 'hp',
    desc: '战斗中不断产出金币。',
    special: ['gold_add', 1, '聚宝', '每次多产出1金币'],
  },
  {
    id: 106,
    name: '赤霄仙',
    type: '炮击',
    skill: TFSkillType.Skill10,
    shape: CORNER,
    atk: 52,
    hp: 220,
    seconds: 2.2,
    range: 640,
    sound: 'throw',
    color: '#f0604c',
    gift: 'atk',
    desc: '抛出火球，在落点炸开一大片。',
    special: ['hurt_add_percent', 30_000, '灼痕', '命中的敌人3秒内受到的伤害提高30%'],
  },
  {
    id: 201,
    name: '玄冰仙',
    type: '散射',
    skill: TFSkillType.Skill4,
    shape: HIGH,
    atk: 8,
    hp: 170,
    seconds: 1.3,
    range: 320,
    sound: 'throw',
    color: '#a8dcf5',
    gift: 'spd',
    desc: '向前散射五枚冰晶，越近越强。',
    special: ['bullet_add', 2, '冰雨', '每次攻击多射出2枚冰晶'],
  },
  {
    id: 202,
    name: '炎狱仙',
    type: '切割',
    skill: TFSkillType.Skill11,
    shape: LONG,
    atk: 10,
    hp: 200,
    seconds: 2.2,
    range: 460,
    sound: 'throw',
    color: '#f57a30',
    gift: 'atk',
    desc: '掷出火轮，不断切割碰到的敌人。',
    special: ['bullet_add', 1, '双轮', '每次攻击多掷出1个火轮'],
  },
  {
    id: 203,
    name: '金刚仙',
    type: '护盾',
    skill: TFSkillType.Skill2,
    shape: ONE,
    atk: 12,
    hp: 200,
    seconds: 2,
    range: 6000,
    sound: 'cast',
    color: '#c9a468',
    gift: 'hp',
    desc: '为上下左右的精灵加上护盾。',
    special: ['shield_percent', 50_000, '坚壁', '护盾提高50%'],
  },
  {
    id: 204,
    name: '灵光仙',
    type: '回能',
    skill: TFSkillType.Skill7,
    shape: ONE,
    atk: 2,
    hp: 120,
    seconds: 2,
    range: 6000,
    sound: 'heal',
    color: '#bcd93c',
    gift: 'spd',
    desc: '战斗中不断恢复能量。',
    special: ['boots_percent', 50_000, '灵泉', '恢复的能量提高50%'],
  },
  {
    id: 205,
    name: '涅槃仙',
    type: '强力穿透',
    skill: TFSkillType.Skill12,
    shape: CORNER,
    atk: 42,
    hp: 230,
    seconds: 2,
    range: 560,
    sound: 'cast',
    color: '#f77bbd',
    gift: 'atk',
    desc: '放出凤凰之光，穿透一条线上的所有敌人。',
    special: ['bullet_add', 1, '双翼', '每次攻击多放出1道凤凰之光'],
  },
];

const LEVELS = 5;
/** One of the next level is worth more than the two that it is made of. */
const GROWTH = { atk: 2.4, hp: 2.1 };
/** In units of 100,000, for each neighbour. */
const gifts: Record<Gift, [hp: number, spd: number, atk: number]> = {
  hp: [15_000, 0, 0],
  spd: [0, 4000, 0],
  atk: [0, 0, 10_000],
};

/**
 * Both bounds are inclusive: 1.2 seconds still counts as fast and 1.6 as medium, while 1.9 is
 * slow.
 */
const speedOf = (seconds: number): string => (seconds <= 1.2 ? '快' : seconds <= 1.7 ? '中' : '慢');
/**
 * One decimal is kept for the sake of low attacks: 1.2 with a growth of 1.5 makes 1.8 at the
 * second level, which a whole number would turn into 2.
 */
const tenths = (value: number) => Math.round(10 * value) / 10;

/**
 * Growth is raised to the level less one, so the first level keeps the listed values. For 303
 * attack goes from 11 over 26.4 to 365 at level 5, and health from 100 over 210 to 1945, with
 * `sortId` from 30301 to 30305. The speed is the time between two uses in thousandths of a second,
 * so a smaller number is faster.
 */
const haloElfRef = (): ElfRow[] =>
  kinds.flatMap(kind =>
    levels(LEVELS).map(level => ({
      id: kind.id,
      sortId: 100 * kind.id + level,
      name: kind.name,
      model: `scene/fairy_${kind.id}`,
      modelSkin: `scene/fairy_${kind.id}`,
      color: kind.color,
      typeDesc: kind.type,
      speedDesc: speedOf(kind.seconds),
      desc: kind.desc,
      attr: [
        [atk, tenths(kind.atk * (kind.growth ?? GROWTH.atk) ** (level - 1))],
        [hp, Math.round(kind.hp * GROWTH.hp ** (level - 1))],
        [spd, 1000 * kind.seconds],
      ],
      range: kind.range,
      skill: kind.skill,
      sound: kind.sound,
      shape: kind.shape,
      adjoin: gifts[kind.gift],
    })),
  );

// Offers

const tiles: [shape: Shape, weight: number][] = [
  [ONE, 8],
  [WIDE, 7],
  [LONG, 4],
  [HIGH, 7],
  [CORNER, 4],
  [[...ONE, [0, 1], [0, -1]], 4],
  [[...ONE, [-1, 0], [0, 1]], 4],
  [[...ONE, [1, 0], [0, 1], [1, 1]], 3],
  [[...ONE, [1, 0], [0, -1]], 4],
];

/** Rows of fairies begin behind those of the tiles. `haloParameterRef.fairies` names some for the guide. */
const FIRST_ELF = 11;

/**
 * Tiles get `id2` 1 to 9 and `Mark` 0, fairies 11 to 22 and their own id as `Mark`. There is room
 * for one more tile; an eleventh would share number 11 with the first fairy. A kind put in the
 * middle of `kinds` shifts the numbers of those behind it, here and among the terms, so a new one
 * belongs at the end. The weights of the tiles add up to 45, against 90 for each single fairy.
 */
const halorandom = (): TFRandomRow[] => [
  ...tiles.map(([shape, weight], i) => ({ id2: i + 1, Mark: 0, weight, shape })),
  ...kinds.map(({ id }, i) => ({ id2: FIRST_ELF + i, Mark: id, weight: 90 })),
];

// Monsters

const monsters: (Omit<TFMonsterRow, 'id' | 'icon'> & { id: number; tough: number; hits: number })[] = [
  {
    id: 1,
    name: '蘑菇怪',
    model: 'mushroom',
    speed: 62,
    range: 70,
    interval: 1.5,
    exp: 1,
    tough: 1,
    hits: 1,
  },
  { id: 2, name: '蝙蝠', model: 'bat', speed: 110, range: 70, interval: 1.2, exp: 1, tough: 0.7, hits: 0.9 },
  { id: 3, name: '蜜蜂', model: 'bee', speed: 95, range: 70, interval: 1, exp: 1, tough: 0.65, hits: 0.75 },
  { id: 4, name: '幽灵', model: 'ghost', speed: 58, range: 210, interval: 2, exp: 1, tough: 0.8, hits: 1.2 },
  {
    id: 5,
    name: '南瓜怪',
    model: 'pumpkin',
    speed: 56,
    range: 70,
    interval: 1.6,
    exp: 1,
    tough: 1.5,
    hits: 1.3,
  },
  { id: 6, name: '巨魔', model: 'troll', speed: 42, range: 80, interval: 2.2, exp: 2, tough: 2.6, hits: 1.9 },
  { id: 7, name: '骷髅', model: 'skull', speed: 70, range: 170, interval: 1.8, exp: 1, tough: 0.9, hits: 1 },
  { id: 8, name: '螃蟹', model: 'crab', speed: 66, range: 70, interval: 1.4, exp: 1, tough: 1.3, hits: 1 },
  {
    id: 21,
    name: '恶魔',
    model: 'demon',
    speed: 34,
    range: 100,
    interval: 1.8,
    exp: 6,
    isBoss: 1,
    tough: 14,
    hits: 4,
  },
  {
    id: 22,
    name: '食人魔王',
    model: 'ogre_king',
    speed: 34,
    range: 100,
    interval: 2.2,
    exp: 6,
    isBoss: 1,
    tough: 17,
    hits: 4.5,
  },
  {
    id: 23,
    name: '吸血鬼',
    model: 'vampire',
    speed: 40,
    range: 190,
    interval: 2,
    exp: 6,
    isBoss: 1,
    tough: 12,
    hits: 3.5,
  },
];

/**
 * Looked up by `model`; a monster without an entry here would get the path `emoji/undefined`.
 */
const icons: Record<string, string> = {
  mushroom: 'mushroom',
  bat: 'bat',
  bee: 'honeybee',
  ghost: 'ghost',
  pumpkin: 'jack-o-lantern',
  troll: 'troll',
  skull: 'skull',
  crab: 'crab',
  demon: 'ogre',
  ogre_king: 'goblin',
  vampire: 'man-vampire',
};

/**
 * `tough` and `hits` are factors for `campOf` and no columns of this table, so they are taken out.
 * The health and attack that result from them stand in the waves.
 */
const haloElfMonsterRef = (): TFMonsterRow[] =>
  monsters.map(({ tough: _, hits: __, ...row }) => ({ ...row, icon: `emoji/${icons[row.model]}` }));

// Chapters: each kind of place asks for another board

const places = [
  {
    name: '花径',
    sky: '#ffffff',
    front: 1,
    flank: 2,
    back: 5,
    boss: 21,
    more: 1,
    tips: '怪物从容前来，适合练习合成。',
  },
  {
    name: '蜂谷',
    sky: '#ffe6b3',
    front: 3,
    flank: 3,
    back: 2,
    boss: 22,
    more: 1.7,
    tips: '怪物又多又快，范围和穿透攻击更有用。',
  },
  {
    name: '渡口',
    sky: '#a9dcff',
    front: 8,
    flank: 7,
    back: 1,
    boss: 23,
    more: 1,
    tips: '骷髅会远远地放箭，记得治疗和护盾。',
  },
  {
    name: '石道',
    sky: '#cfc6dc',
    front: 6,
    flank: 5,
    back: 1,
    boss: 22,
    more: 0.6,
    tips: '巨魔又壮又慢，集中合成高等级的射手。',
  },
  {
    name: '夜宴',
    sky: '#a68df0',
    front: 5,
    flank: 4,
    back: 2,
    boss: 21,
    more: 1,
    tips: '幽灵在远处施法，射程远的精灵先得手。',
  },
  {
    name: '古堡',
    sky: '#ffb3bf',
    front: 7,
    flank: 2,
    back: 6,
    boss: 23,
    more: 0.95,
    tips: '什么怪物都有，攻守要平衡。',
  },
] as const;
const skies = ['晨雾', '星光', '月影', '霜风', '极光'];
/**
 * Each sky covers one round of the six places, so five skies make 30 chapters; another place or
 * sky lengthens the whole mode.
 */
const CHAPTERS = places.length * skies.length;

/**
 * One wave more after every five chapters: 10 in chapters 1 to 5, 11 in 6 to 10, and 15 in 26 to
 * 30. The cap would start to matter at chapter 31.
 */
const wavesOf = (chapter: number): number => Math.min(15, 10 + Math.floor((chapter - 1) / 5));
/** The waves of the three boxes; a boss comes with the second and the third. */
const boxesOf = (chapter: number): [number, number, number] => {
  const waves = wavesOf(chapter);
  // Ten waves give 3, 7 and 10, eleven give 4, 7 and 11. The third box is the last wave itself, so
  // a chapter ends with a boss.
  return [Math.round(waves / 3), Math.round((2 * waves) / 3), waves];
};

/** Of the server, on which the first two chapters open. Then there is a new one each day. */
const FIRST_DAY = 22;

/**
 * Chapter 8 has the second place and the second sky, as 7 % 6 is 1 and 7 / 6 rounds down to 1. The
 * day is 22 for chapters 1 and 2, 23 for chapter 3 and 50 for chapter 30.
 */
const haloElfChapterRef = (): TFChapterRow[] =>
  levels(CHAPTERS).map(chapter => {
    // `halowave` finds its place by the same remainder. The two must agree, or name and tips no
    // longer fit the monsters that come.
    const { name, tips, sky } = places[(chapter - 1) % places.length]!;
    return {
      chapter,
      name: `${skies[Math.floor((chapter - 1) / places.length)]}${name}`,
      tips,
      sky,
      day: FIRST_DAY + Math.max(0, chapter - 2),
      RewardsWave: boxesOf(chapter),
      Rewards1: [[HALO_STONE, tidy(10 + 4 * chapter)]],
      Rewards2: [
        [ItemIdMountExp, tidy(5 + 2 * chapter)],
        [HALO_CHARM, tidy(3 + chapter / 2)],
      ],
      Rewards3: [
        [ItemIdGold, tidy(60 + 6 * chapter)],
        [HALO_DUST, tidy(2 + chapter / 2)],
      ],
    };
  });

/** From this wave on fairies have reached their highest level, and only more of them come. */
const FULL = 6;
/**
 * Wave 1 gives 1. Up to wave 6 `early` is multiplied in once for each further wave; then it stays
 * at its fifth power and `late` takes over. Wave 8 gives early ** 5 * late ** 2, for health 1.48
 * ** 5 * 1.26 ** 2, about 11.3.
 */
const steepness = (wave: number, early: number, late: number) =>
  early ** (Math.min(wave, FULL) - 1) * late ** Math.max(0, wave - FULL);

/** The first chapter is for learning; from the fourth on there is no more mercy. */
const mercy = (chapter: number) => Math.min(1, 0.78 + 0.075 * (chapter - 1));

/** Health and attack of a plain monster. Players have stronger halos in later chapters. */
const strengthAt = (chapter: number, wave: number) => ({
  hp: 156 * mercy(chapter) * 1.02 ** (chapter - 1) * steepness(wave, 1.48, 1.26),
  atk: 45 * mercy(chapter) * 1.01 ** (chapter - 1) * steepness(wave, 1.32, 1.14),
});

/**
 * A camp is id, health, attack and number. For monster 1 in front, in the first wave of chapter 1,
 * health is 156 * 0.78, rounded to 122, attack 45 * 0.78, rounded to 35, and the number 6.1 * 0.6,
 * rounded to 4: [1, 122, 35, 4]. However small the share, one monster comes.
 */
function campOf(id: number, count: number, chapter: number, wave: number): Camp {
  // The id has to be in `monsters`, for an unknown one makes this line throw.
  const { tough, hits } = monsters.find(row => row.id === id)!;
  const usual = strengthAt(chapter, wave);
  return [id, Math.round(usual.hp * tough), Math.round(usual.atk * hits), Math.max(1, Math.round(count))];
}

/**
 * A row carries its chapter but no number of the wave, so the order of the rows within a chapter
 * is what tells the wave.
 */
const halowave = (): TFWaveRow[] =>
  levels(CHAPTERS).flatMap(chapter => {
    const { front, flank, back, boss, more } = places[(chapter - 1) % places.length]!;
    // Leaves out the first box: with ten waves the bosses come in waves 7 and 10.
    const [, ...bossWaves] = boxesOf(chapter);
    return levels(wavesOf(chapter)).map(wave => {
      // Where `more` is 1, wave 3 has 5 + 3.3 = 8.3 to share out: 4.98 become 5 in front, 3.32
      // become 3 at the flank and 2.49 become 2 at the back. The shares add up to 1.3 in such a
      // wave, so the third camp comes on top.
      const count = (5 + 1.1 * wave) * more;
      const camp = (id: number, share: number) => campOf(id, count * share, chapter, wave);
      // The boss is asked for first, because a wave can suit both rules: wave 15 of chapter 30 is
      // a third wave and also the last, and gets the boss in place of the back camp.
      const last = bossWaves.includes(wave)
        ? campOf(boss, 1, chapter, wave)
        : wave % 3 === 0
          ? camp(back, 0.3)
          : undefined;
      // Spreading false or undefined adds nothing, so a camp that doesn't come has no key at all.
      // The first wave has the front camp alone.
      return {
        type: chapter,
        Monstercamp1: camp(front, 0.6),
        ...(wave > 1 && { Monstercamp2: camp(flank, 0.4) }),
        ...(last && { Monstercamp3: last }),
      };
    });
  });

/**
 * Runs from 7 at level 1 in steps of 4 to 63 at level 15.
 */
const haloElfExpRef = () => levels(15).map(level => ({ exp: 3 + 4 * level }));

const haloElfBuffRef = () => [
  { id: 1, name: '冰冻', icon: 'emoji/snowflake' },
  { id: 2, name: '眩晕', icon: 'emoji/dizzy' },
  { id: 3, name: '易伤', icon: 'emoji/broken-heart' },
];

// Terms

const effect = TFTermEffectId;

/**
 * Percentages are in units of 100,000, so 15_000 is 15%, while gold and the number of offers are
 * plain counts such as 8 and 1. The text repeats the value and must change along with it. The
 * omitted columns are filled in by `haloElfTermRef`.
 */
const general: Omit<TFTermRow, 'id' | 'elfType' | 'entry'>[] = [
  {
    effectId: effect.atk_percent,
    value: 15_000,
    quality: 3,
    icon: 'emoji/crossed-swords',
    word: '锋芒',
    desc: '所有精灵的攻击提高15%',
    most: 5,
    recommend: 1,
  },
  {
    effectId: effect.hp_percent,
    value: 25_000,
    quality: 2,
    icon: 'emoji/red-heart',
    word: '强健',
    desc: '所有精灵的生命提高25%',
    most: 4,
  },
  {
    effectId: effect.atk_spd_percent,
    value: 6000,
    quality: 3,
    icon: 'emoji/wind-face',
    word: '轻灵',
    desc: '所有精灵的施法速度提高6%',
    most: 3,
  },
  {
    effectId: effect.friend_num_damage_percent,
    value: 3000,
    quality: 4,
    icon: 'emoji/handshake',
    word: '同心',
    desc: '每有1位精灵上阵，伤害提高3%',
    most: 2,
  },
  {
    effectId: effect.to_boss_damage_percent,
    value: 60_000,
    quality: 3,
    icon: 'emoji/ogre',
    word: '猎王',
    desc: '对首领的伤害提高60%',
    most: 2,
  },
  {
    effectId: effect.revive,
    value: 50_000,
    quality: 4,
    icon: 'emoji/baby-angel',
    word: '重生',
    desc: '本次挑战中，首位倒下的精灵立刻以50%生命复活',
    most: 1,
  },
  {
    effectId: effect.get_gold_wave_end,
    value: 8,
    quality: 2,
    icon: 'emoji/coin',
    word: '丰收',
    desc: '每波胜利多获得8金币',
    most: 3,
  },
  {
    effectId: effect.exp_percent,
    value: 25_000,
    quality: 2,
    icon: 'emoji/open-book',
    word: '好学',
    desc: '获得的经验提高25%',
    most: 2,
  },
  {
    effectId: effect.refresh_num_add,
    value: 1,
    quality: 5,
    icon: 'emoji/wrapped-gift',
    word: '慷慨',
    desc: '每次多提供1件精灵或地块',
    most: 1,
    recommend: 1,
  },
];

/** A kind has three: its special one at once, the others with the first and the third further entry of its halo. */
function termsOf({ id, name, skill, special: [key, value, word, desc] }: Kind, i: number): TFTermRow[] {
  // Ten numbers are set aside for each kind, by its place in `kinds`: 303 gets 1001 to 1003, 101
  // gets 1011 to 1013. Starting this high keeps them clear of the general terms, which count from
  // 1.
  const base = 1000 + 10 * i;
  const icon = `scene/fairy_${id}`;
  const shared = { elfType: id, icon };
  const own: TFTermRow = {
    id: base + 1,
    ...shared,
    effectId: effect[key],
    value,
    quality: 4,
    word,
    desc: `${name}${desc}`,
    entry: 1,
    most: key === 'time_to_crit' ? 1 : 2,
  };
  const life = { effectId: effect.hp_percent, value: 50_000, word: '护体', desc: `${name}的生命提高50%` };
  // The job follows from the skill, so giving a kind another skill may change this term too: 35%
  // attack for attackers, 50% health for everyone else.
  const second =
    jobOf({ skill }) === TFJobType.Attacker
      ? { effectId: effect.atk_percent, value: 35_000, word: '专精', desc: `${name}的攻击提高35%` }
      : life;
  const haste = {
    effectId: effect.atk_spd_percent,
    value: 10_000,
    word: '疾咒',
    desc: `${name}的施法速度提高10%`,
  };
  // Chosen by the special effect and not by the id. At present 104 alone has `extra_atk` and 105
  // alone has `gold_add`; another kind with one of these would also get the words about lightning
  // or gold.
  const third =
    key === 'extra_atk'
      ? { effectId: effect.dizziness, value: 1, word: '惊雷', desc: `${name}的落雷使敌人眩晕2秒` }
      : key === 'gold_add'
        ? { effectId: effect.gold_percent_pbl, value: 50_000, word: '点金', desc: `${name}产出的金币提高50%` }
        : haste;
  // `entry` counts from 1, the halo as it is at first, so the first further entry is 2 and the
  // third is 4.
  return [
    own,
    { id: base + 2, ...shared, ...second, quality: 3, most: 2, entry: 2 },
    { id: base + 3, ...shared, ...third, quality: 5, most: 1, entry: 4 },
  ];
}

/**
 * General terms get ids 1 to 9 and `elfType` 0, which is no fairy's id. `flatMap` also passes the
 * index to `termsOf`, which makes the ids of the kind from it.
 */
const haloElfTermRef = (): TFTermRow[] => [
  ...general.map((row, i) => ({ id: i + 1, elfType: 0, entry: 1, ...row })),
  ...kinds.flatMap(termsOf),
];

/**
 * The keys are the names by which `references` and `collected` speak of these tables, so a renamed
 * function must be renamed there as well.
 */
export const formulas = {
  haloElfRef,
  haloElfMonsterRef,
  haloElfBuffRef,
  haloElfChapterRef,
  haloElfExpRef,
  haloElfTermRef,
  halorandom,
  halowave,
} satisfies Formulas;

/**
 * On the left is a column that holds ids, on the right the column where they are to be found. The
 * `.0` means the first item of a reward or a camp, which is the id; amounts, health and the like
 * follow it.
 */
export const references: References = [
  ['haloElfChapterRef.Rewards1.0', 'itemRef.id'],
  ['haloElfChapterRef.Rewards2.0', 'itemRef.id'],
  ['haloElfChapterRef.Rewards3.0', 'itemRef.id'],
  ['halowave.type', 'haloElfChapterRef.chapter'],
  ['halowave.Monstercamp1.0', 'haloElfMonsterRef.id'],
  ['halowave.Monstercamp2.0', 'haloElfMonsterRef.id'],
  ['halowave.Monstercamp3.0', 'haloElfMonsterRef.id'],
];

export const collected: Collected = ['haloElfRef'];
