/*
 * Computes the balance tables of the tower defence from a few lists and growth rates, so that
 * pets, monsters, waves, chapters and rewards fit together. Pets grow by quality and star,
 * monsters by a level that follows from chapter and wave, and rewards by chapter. Rows point at
 * each other by computed ids, which is why one helper makes an id both where a row is defined and
 * where it is used. The exports at the end give the builders by table name, and the columns whose
 * values must be found in another table.
 */
import type {
  TDAttrAddRow,
  TDChapterRow,
  TDMonsterLevelRow,
  TDMonsterRow,
  TDPetRow,
  TDRewardRow,
  TDWaveRow,
} from '#features/tower-defence/rows';
import { ItemIdStatic } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import { levels } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdGold, ItemIdCoin, ItemIdExtractPet } = ItemIdStatic;

/** Money of a run. */
const [SUMMON_COIN, LUCK_COIN] = [1051, 1052];

const CHAPTERS = 30;
/**
 * Together with a boss every ten waves this gives three bosses a chapter. The extra awards and the
 * chapters' rewards are written out for exactly three turns, so these numbers can only change
 * along with them.
 */
const WAVES = 30;
const BOSS_EVERY = 10;
const ELITE_EVERY = 5;

// Pets

interface Kind {
  /** As in the table of pets, from 1. */
  type: number;
  /** The lowest quality at which summons bring it. */
  from: 3 | 5;
  location: string;
  locationText: string;
  /** Attacks a second; who strikes seldom strikes harder. */
  spd: number;
  range: number;
  sound: string;
  /** The ordinary attack, and which of the seven special ones. */
  basic: number;
  /**
   * From 1 to 7; added to 100, 110 or 120 it gives the id of the skill at growing strength of the
   * pet.
   */
  special: number;
  /** Buffs that it carries, from the fifth quality on and with its third and sixth star. */
  carries: [usual: number, third: number, sixth: number];
}

const NEAR = 300;
const FAR = 320;

/**
 * The types must run from 1 without a gap, because the summoning recipes go round the list by
 * counting types modulo its length.
 */
const kinds: Kind[] = [
  ...([
    {
      type: 1,
      from: 3,
      location: '单体',
      locationText: '火球伤害高，擅长击败首领。',
      spd: 1,
      range: FAR,
      sound: 'throw',
      basic: 1,
      special: 1,
      carries: [201, 204, 211],
    },
    {
      type: 2,
      from: 3,
      location: '辅助',
      locationText: '提高所有异兽的攻击。',
      spd: 1,
      range: FAR,
      sound: 'bolt',
      basic: 1,
      special: 2,
      carries: [207, 215, 214],
    },
    {
      type: 3,
      from: 3,
      location: '控制',
      locationText: '身边的怪物走得更慢。',
      spd: 0.8,
      range: NEAR,
      sound: 'hit',
      basic: 4,
      special: 3,
      carries: [208, 206, 216],
    },
    {
      type: 4,
      from: 3,
      location: '群体',
      locationText: '一次击中靠在一起的怪物。',
      spd: 0.9,
      range: FAR,
      sound: 'cast',
      basic: 2,
      special: 4,
      carries: [203, 209, 210],
    },
    {
      type: 5,
      from: 3,
      location: '持续',
      locationText: '一边攻击，一边收集召唤币。',
      spd: 1.1,
      range: FAR,
      sound: 'slash',
      basic: 1,
      special: 5,
      carries: [202, 201, 212],
    },
    {
      type: 6,
      from: 5,
      location: '区域',
      locationText: '点燃地面，烧伤路过的怪物。',
      spd: 0.8,
      range: FAR,
      sound: 'blast',
      basic: 5,
      special: 6,
      carries: [214, 206, 201],
    },
    {
      type: 7,
      from: 5,
      location: '破防',
      locationText: '降低所有怪物的防御。',
      spd: 0.8,
      range: NEAR,
      sound: 'hit',
      basic: 4,
      special: 7,
      carries: [206, 208, 212],
    },
    {
      type: 8,
      from: 5,
      location: '成长',
      locationText: '越战越勇，攻击不断提高。',
      spd: 0.9,
      range: NEAR,
      sound: 'cast',
      basic: 3,
      special: 6,
      carries: [212, 213, 214],
    },
    {
      type: 9,
      from: 5,
      location: '贯穿',
      locationText: '一次出手击中一排怪物。',
      spd: 1.2,
      range: FAR,
      sound: 'slash',
      basic: 1,
      special: 1,
      carries: [211, 204, 201],
    },
    {
      type: 10,
      from: 5,
      location: '鼓舞',
      locationText: '提高同一座台上异兽的攻击。',
      spd: 1,
      range: FAR,
      sound: 'bolt',
      basic: 2,
      special: 4,
      carries: [205, 210, 207],
    },
  ] satisfies Kind[]),
];

/**
 * Only pets of quality 7 have stars, so quality and star can share the last two digits: type 3
 * with four stars is 11311. Stars at quality 6 would collide with these, as 6 + 1 is 7 + 0.
 */
const petId = (type: number, quality: number, star = 0) => 11_000 + type * 100 + quality + star;

const MYTH = 7;
const STARS = 10;

/** Three equal pets are worth a little less than the one that they become. */
const ATTACK = 10;
const BETTER = 3.4;
const STAR = 1.09;

/**
 * Dividing by the speed makes the damage per second about equal for all types: at quality 5, type
 * 1 with speed 1 gets 116, and type 4 with speed 0.9 gets 128.
 */
const attackOf = ({ spd }: Kind, quality: number, star: number) =>
  Math.round((ATTACK * BETTER ** (quality - 3) * STAR ** star) / spd);

/**
 * Builds one row from kind, quality and star. Skills pile up with quality: for type 1 they are [1]
 * at 3, [1, 101] at 4, [1, 101, 201] at 5, [1, 111, 201] at 6 and [1, 111, 121, 201] at 7.
 */
function petRow(kind: Kind, quality: number, star: number): TDPetRow {
  const { type, basic, special, carries } = kind;
  const skills = [basic];
  if (quality === 4 || quality === 5) skills.push(100 + special);
  // From quality 6 on the stronger special skill takes the place of the one from 100, whereas the
  // next line adds another beside it.
  if (quality >= 6) skills.push(110 + special);
  if (quality >= MYTH) skills.push(120 + special);
  if (quality >= 5) skills.push(carries[0]);
  const isMyth = quality === MYTH;
  // Pairs of a skill and the star that brings it. The row lists both pairs for show from the
  // start, but the effects take in only those whose star is reached.
  const won: [number, number][] = isMyth
    ? [
        [carries[1], 3],
        [carries[2], 6],
      ]
    : [];
  // What it is called with is near it in the table, so that each pet is wanted by some.
  const next = (by: number) => petId(((type - 1 + by) % kinds.length) + 1, 5);
  // Only quality 7 has a recipe: the same type at quality 6, and two others at quality 5, which
  // every kind has. Type 10 wraps round and asks for 12006, 11105 and 11305. The text for a star
  // gives the total growth: 1.09 to the third power shows as 130%.
  return {
    companion: petId(type, quality, star),
    ...(isMyth && { Mark: type, summon: [petId(type, 6), next(1), next(3)] }),
    lv: star,
    effect: [...skills, ...won.flatMap(([skill, at]) => (star >= at ? [skill] : []))],
    upperlimit: isMyth ? 1 : 3,
    sound: kind.sound,
    location: kind.location,
    locationText: kind.locationText,
    show1: skills,
    show2:
      isMyth && star > 0
        ? `攻击力提高到${Math.round(100 * STAR ** star)}%${star === 3 || star === 6 ? '，学会新技能' : ''}`
        : '',
    show3: won,
    atk: attackOf(kind, quality, star),
    spd: kind.spd,
    range: kind.range,
  };
}

/**
 * A kind that starts at 3 gets four rows below quality 7, one that starts at 5 gets two; eleven
 * rows for 0 to 10 stars follow for each, which makes 140 in all.
 */
const companionlevelAttrRef = (): TDPetRow[] =>
  kinds.flatMap(kind => [
    ...[3, 4, 5, 6].filter(quality => quality >= kind.from).map(quality => petRow(kind, quality, 0)),
    ...Array.from({ length: STARS + 1 }, (_, star) => petRow(kind, MYTH, star)),
  ]);

// Monsters

const Growth = { usual: 1, elite: 2, boss: 3 } as const;

const usual: [modle: string, name: string, speed: number, tough: number, defence: number][] = [
  ['mushroom', '蘑菇怪', 62, 1, 0],
  ['rat', '地穴鼠', 84, 0.75, 0],
  ['snail', '慢慢蜗', 44, 1.4, 20],
  ['goblin', '哥布林', 64, 1, 10],
  ['pumpkin', '南瓜头', 58, 1.1, 10],
  ['bat', '夜蝠', 88, 0.7, 0],
  ['boar', '野猪', 74, 1, 20],
  ['skull', '骷髅兵', 56, 1.2, 20],
  ['ghost', '幽灵', 70, 0.95, 0],
  ['ogre', '食人魔', 50, 1.3, 30],
];
const elites: [modle: string, name: string][] = [
  ['gorilla', '狂暴巨猿'],
  ['troll', '山地巨魔'],
  ['crocodile', '沼泽鳄'],
  ['scorpion', '毒尾蝎'],
];
const bosses: [modle: string, name: string][] = [
  ['goblin_king', '哥布林王'],
  ['ogre_king', '食人魔首领'],
  ['demon', '深渊恶魔'],
  ['rex', '霸王龙'],
  ['mammoth', '猛犸'],
  ['vampire', '夜之君主'],
  ['dragon', '炽焰巨龙'],
  ['kraken', '深海巨怪'],
];

/**
 * First ids of elites and bosses; usual monsters count from 1. An id is a place in its list, so
 * inserting a monster in the middle shifts the ids of those after it, and the lists must stay
 * shorter than the gaps.
 */
const [ELITE, BOSS] = [101, 201];

const companionlevelMonster = (): Record<number, TDMonsterRow> =>
  Object.fromEntries([
    ...usual.map(([modle, name, speed, tough, defence], i) => [
      i + 1,
      { name, modle, growthType: Growth.usual, speed, tough, defence },
    ]),
    ...elites.map(([modle, name], i) => [
      ELITE + i,
      { name, modle, growthType: Growth.elite, speed: 70, tough: 1, defence: 20 },
    ]),
    ...bosses.map(([modle, name], i) => [
      BOSS + i,
      { name, modle, growthType: Growth.boss, speed: 48, tough: 1, defence: 30 },
    ]),
  ]);

/** A wave is four of these steps harder than the last one, a chapter two. */
const STEP = 1.0355;
const [WAVE_STEPS, CHAPTER_STEPS] = [4, 2];
/**
 * Health at level 1, before a usual monster's own toughness has any say.
 */
const health = { [Growth.usual]: 260, [Growth.elite]: 1400, [Growth.boss]: 950 };

/**
 * The first wave of chapter 1 has level 1, the last wave of chapter 30 has 1 + 116 + 58 = 175.
 * Different waves may share a level: wave 2 of chapter 1 and wave 1 of chapter 3 both have 5.
 */
const levelOf = (chapter: number, wave: number) =>
  1 + WAVE_STEPS * (wave - 1) + CHAPTER_STEPS * (chapter - 1);

/**
 * Reaches up to the highest level that a wave can ask for, for each way of growing: 3 times 175
 * rows. A usual monster goes from 260 to 299 health between levels 1 and 5, about 15% for one
 * wave.
 */
const companionlevelmonsterTextRef = (): TDMonsterLevelRow[] =>
  Object.values(Growth).flatMap(growthType =>
    levels(levelOf(CHAPTERS, WAVES)).map(level => ({
      growthType,
      hp: Math.round(health[growthType] * STEP ** (level - 1)),
    })),
  );

// Chapters

const FIRST = 8;
/** Seconds between two waves, and how long a wave may take to come: it takes as long at the higher speed. */
const GAP = 28;
/**
 * Has to stay below the gap between waves, so that a wave has wholly come before the next one
 * starts.
 */
const COMING = 16.5;

/** Whoever comes, the waves of a chapter differ from those of the last one. */
const pick = <T>(list: readonly T[], place: number): number => place % list.length;

function waveRow(chapter: number, wave: number): TDWaveRow {
  const isBoss = wave % BOSS_EVERY === 0;
  // Also true for every boss wave, as 10 is a multiple of 5: the boss then comes with an elite.
  const hasElite = wave % ELITE_EVERY === 0;
  const level = levelOf(chapter, wave);
  // Grows by one every three waves, from 9 to 18. The pause between two monsters is rounded down
  // to a tenth, so the wave never takes longer than allowed: 9 monsters get 1.8 seconds each, 16.2
  // in all.
  const count = 9 + Math.floor(wave / 3);
  // A whole number, 1 to 3, for boss waves only. The branches that use it are all behind isBoss,
  // which matters most where it picks an entry of the extra awards.
  const turn = wave / BOSS_EVERY;
  // Waves start at second 8 and then every 28, the last at 820. Each chapter begins three places
  // further in the list of usual monsters and one further in the bosses: chapter 2 opens with
  // monster 4, and its first boss is 202.
  return {
    type: chapter,
    level: wave,
    num1: FIRST + GAP * (wave - 1),
    minMonster: isBoss
      ? [BOSS + pick(bosses, chapter + turn - 2), level, 1, 1]
      : [1 + pick(usual, wave + 3 * (chapter - 1) - 1), level, count, Math.floor((10 * COMING) / count) / 10],
    minAward: isBoss
      ? [
          [SUMMON_COIN, 60 + 40 * turn],
          [LUCK_COIN, 4],
        ]
      : [[SUMMON_COIN, 3]],
    ...(isBoss && {
      extraAward: (
        [
          [
            [4, 100],
            [5, 40],
            [5, 40],
          ],
          [
            [5, 100],
            [6, 30],
            [6, 30],
          ],
          [
            [5, 100],
            [6, 50],
            [6, 50],
          ],
        ] as const
      )[turn - 1],
    }),
    ...(hasElite && {
      eliteMonster: [ELITE + pick(elites, chapter + wave / ELITE_EVERY), level] as const,
      eliteAward: [[LUCK_COIN, 3]] as const,
    }),
    bossbuff: Number(isBoss && chapter > 3),
  };
}

const companionlevelNextRef = (): TDWaveRow[] =>
  levels(CHAPTERS).flatMap(chapter => levels(WAVES).map(wave => waveRow(chapter, wave)));

/**
 * Unique as long as a chapter has fewer than ten turns: chapter 3, turn 2 is group 32.
 */
const groupOf = (chapter: number, turn: number) => chapter * 10 + turn;

/** Of the server, on which the first three chapters open; the others follow one by one. */
const FIRST_DAY = 11;

/**
 * Chapters 1 to 3 open on day 11, then one or two days lie between openings: 12, 14, 15 and so on
 * up to 51 for chapter 30. The rewards point to their groups after waves 10, 20 and 30.
 */
const companionlevelRef = (): TDChapterRow[] =>
  levels(CHAPTERS).map(id => ({
    id,
    day: FIRST_DAY + Math.floor(1.5 * Math.max(0, id - 3)),
    challenge: 60,
    elite: 40,
    wavezhb: 30,
    levelAward: [1, 2, 3].map(turn => [turn * BOSS_EVERY, groupOf(id, turn)] as const),
  }));

/**
 * Needs a group for every turn that a chapter's row names. For chapter 6 these are 8000 coins in
 * group 61, 6 items for drawing pets in 62, and 160 gold with 9 such items in 63.
 */
const companionlevelAwardRef = (): TDRewardRow[] =>
  levels(CHAPTERS).flatMap(chapter => [
    { group: groupOf(chapter, 1), award: [[ItemIdCoin, 2000 + 1000 * chapter]] },
    { group: groupOf(chapter, 2), award: [[ItemIdExtractPet, 4 + Math.floor(chapter / 3)]] },
    {
      group: groupOf(chapter, 3),
      award: [
        [ItemIdGold, 100 + 10 * chapter],
        [ItemIdExtractPet, 6 + Math.floor(chapter / 2)],
      ],
    },
  ]);

// What draws of pets are worth here

const draws = [10, 50, 150, 300, 600, 1000, 1500, 2500, 4000, 6000];
/**
 * One percent is written as 1000 in the table.
 */
const PERCENT = 1000;
const ATTACK_KEY = 1;

/** What they add to the attack, in percent: a part for all pets, and more for the better ones. */
const worth = [10, 25, 50, 80, 120, 170, 220, 290, 370, 460];

/**
 * From the third step on, about half of the worth goes to all pets, rounded to a multiple of 5,
 * and the rest to each quality, plus one step number per quality above 3. At 150 draws all get
 * 25%, quality 3 another 25% and quality 8 another 40%. Draws and worth are matched by place, so
 * both lists need the same length.
 */
const companionlevelAttrAddRef = (): TDAttrAddRow[] =>
  draws.map((callTimes, i) => {
    const bonus = (percent: number) => [[ATTACK_KEY, percent * PERCENT]] as const;
    const forAll = i < 2 ? 0 : 5 * Math.round(worth[i]! / 10);
    const own = (quality: number) => bonus(worth[i]! - forAll + (quality - 3) * (i + 1));
    return {
      callTimes,
      ...(forAll > 0 && { qualityall: bonus(forAll) }),
      quality3: own(3),
      quality4: own(4),
      quality5: own(5),
      quality6: own(6),
      quality7: own(7),
      quality8: own(8),
    };
  });

/**
 * The keys are the names of the tables, so renaming a function here renames its table.
 */
export const formulas = {
  companionlevelAttrRef,
  companionlevelMonster,
  companionlevelmonsterTextRef,
  companionlevelNextRef,
  companionlevelRef,
  companionlevelAwardRef,
  companionlevelAttrAddRef,
} satisfies Formulas;

/**
 * Values on the left must occur in the column on the right; a number in a path picks a place
 * within a list, so levelAward.1 is the group and not the wave.
 */
export const references: References = [
  ['companionlevelAttrRef.companion', 'companionStarRef.id'],
  ['companionlevelAttrRef.summon', 'companionlevelAttrRef.companion'],
  ['companionlevelAttrRef.effect', 'companionlevelSkillRef.id'],
  ['companionlevelAttrRef.show3.0', 'companionlevelSkillRef.id'],
  ['companionlevelNextRef.type', 'companionlevelRef.id'],
  ['companionlevelRef.levelAward.1', 'companionlevelAwardRef.group'],
  ['companionlevelAwardRef.award.0', 'itemRef.id'],
  ['companionlevelTaskRef.rewards.0', 'itemRef.id'],
  ['companionlevelEnhRef.consume.0', 'itemRef.id'],
];
