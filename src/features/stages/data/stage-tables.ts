import type { MonsterLevelRow } from '#battle/field/sys-monster';
import { GIFT } from '#features/equipment/data/equipment-tables';
import { formulas as petTables } from '#features/pets/data/pet-tables';
import type { ChapterRow, Income, StageRow } from '#features/stages/main-line/rows';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import { WHOLE } from '#state/utils/number-texts';
import type { Formulas } from '#tools/tables/formulas';
import {
  coinsAMinute,
  experienceOf,
  heightAt,
  levelOnStage,
  levels,
  piecesAMinute,
  type Slope,
  sale,
  saleGrowth,
  strength,
  tidy,
} from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdBox, ItemIdCoin, ItemIdExp, ItemIdSpeedUp } = ItemIdStatic;

/** The hero comes through one after the other, again and again; the bosses take turns, and the last guards the way out. */
const places = [
  {
    map: 'meadow',
    monsters: [1001, 1002, 1003, 1008],
    bosses: [2001, 2006],
    last: 2005,
    pets: ['赤尾灵狐', '夜巡枭', '玄甲龟'],
  },
  {
    map: 'forest',
    monsters: [1004, 1005, 1006, 1007],
    bosses: [2005, 2001],
    last: 2002,
    pets: ['霜牙狼', '林间灵鹿', '竹影熊猫'],
  },
  {
    map: 'desert',
    monsters: [1011, 1014, 1002, 1006],
    bosses: [2002, 2006],
    last: 2007,
    pets: ['裂空虎', '幼龙', '涅槃雏凤'],
  },
  {
    map: 'shore',
    monsters: [1010, 1008, 1006, 1004],
    bosses: [2006, 2005],
    last: 2001,
    pets: ['玄甲龟', '月光独角兽', '赤尾灵狐'],
  },
  {
    map: 'snow',
    monsters: [1003, 1004, 1020, 1001],
    bosses: [2005, 2007],
    last: 2008,
    pets: ['霜牙狼', '竹影熊猫', '裂空虎'],
  },
  {
    map: 'volcano',
    monsters: [1014, 1011, 1005, 1017],
    bosses: [2008, 2002],
    last: 2002,
    pets: ['幼龙', '涅槃雏凤', '月光独角兽'],
  },
  {
    map: 'night',
    monsters: [1005, 1007, 1012, 1004],
    bosses: [2007, 2001],
    last: 2004,
    pets: ['夜巡枭', '林间灵鹿', '月光独角兽'],
  },
];

/** These come later, one after the other, and stay. Even after weeks the hero meets somebody new. */
const latecomers = [1013, 1015, 1016, 1009, 1019, 1018];
const CHAPTERS_A_LATECOMER = 5;
/** The last boss of all keeps watch from the fifth round on. */
const LATE_BOSS = 2003;
const LATE_ROUND = 4;

const CHAPTERS = 80;
/** Chapters of a land, whose name and map they share. */
const LAND = 10;

/** On later rounds others have joined those who live there. */
const chapters = levels(CHAPTERS).map(chapter => {
  const index = chapter - 1;
  const place = places[index % places.length]!;
  const round = Math.floor(index / places.length);
  const guests = places[(index + 2 * round) % places.length]!;
  if (round === 0) return place;
  const late = latecomers.slice(0, 1 + Math.floor((index - places.length) / CHAPTERS_A_LATECOMER));
  return {
    ...place,
    monsters: [
      ...new Set([...place.monsters.slice(round % 3), ...guests.monsters.slice(0, 2), ...late.slice(-2)]),
    ],
    bosses: [...place.bosses, guests.bosses[round % 2]!],
    last: round >= LATE_ROUND && index % 2 === 0 ? LATE_BOSS : place.last,
  };
});

/** Pets of the lowest quality by their names; players join them to better ones. */
const pets = new Map(
  petTables.companionStarRef().flatMap(({ id, name, quality }) => (quality === 1 ? [[name, id]] : [])),
);
/** In captivity of a boss. */
const CAPTIVES = 2;

const STAGES = 10;
const FIRST_ID = 10_001;

/**
 * By how many levels the monsters grow from stage to stage, up to a stage. They keep pace with a hero who plays all the
 * time; after some hours he gains ever more slowly, and so do they.
 */
const slopes: readonly Slope[] = [
  { to: 35, growth: 1.9 },
  { to: 70, growth: 1.3 },
  { to: 95, growth: 0.7 },
  { to: 135, growth: 0.4 },
  { to: 210, growth: 0.42 },
  { to: Number.POSITIVE_INFINITY, growth: 0.27 },
];

/** Of its boss. */
const levelOf = (stage: number): number => Math.round(heightAt(slopes, stage));

/** The id of the first stage whose monsters have that level; 0 if there is none. */
export function stageWith(level: number): number {
  const stage = levels(chapters.length * STAGES).find(stage => levelOf(stage) >= level);
  return stage ? FIRST_ID + stage - 1 : 0;
}

/** `level` is that of the monsters; `chapter` counts from 0, and `isLast` is its last stage. */
interface StagePlace {
  stage: number;
  level: number;
  chapter: number;
  isLast: boolean;
}

/**
 * What a feature adds to the rewards of the main line, by the function that it is for: whoever doesn't have that yet gets
 * none of it. It stands in `data/stage-rewards.ts` of the feature.
 */
export type StageRewards = Readonly<Record<number, (at: StagePlace) => ItemPair[]>>;

/**
 * Of its other monsters, against its boss: who has beaten the last one can live on the next stage, until he is strong
 * enough to go on.
 */
const WAVE_LEVEL = 0.93;

const WAVES = 5;
/** Heroes of this score can pass a stage by themselves. It grows more slowly than what it stands for. */
const SCORE = 9000;
const SCORE_GROWTH = 0.89;

const monstersOf = (stage: number): number => Math.min(7, 5 + Math.floor(stage / 2));

/** What the bosses guard besides. */
const rewards = Object.values(
  import.meta.glob<StageRewards>('../../*/data/stage-rewards.ts', { eager: true, import: 'default' }),
).flatMap(ofFeature => Object.entries(ofFeature));

/** Bosses who grow stronger while they fight come some levels lower, so that nobody is held up by them for days. */
const growing: Readonly<Record<number, number>> = { 2002: 2 };

/** Each further level is a small step from here on, so that some more or less make all bosses alike. */
const LATE = 140;
const lateSteps: Readonly<Record<number, number>> = {
  2001: 2,
  2002: 2,
  2003: 3,
  2005: 1,
  2006: 3,
  2007: -1,
  2008: -3,
};

/** The last of a chapter is as strong as the one after him. */
const bossOf = (id: number, stage: number): [id: number, level: number] => [
  id,
  Math.max(1, levelOf(stage) - ((levelOf(stage) < LATE ? growing : lateSteps)[id] ?? 0)),
];

export function lordLevelRef(): StageRow[] {
  return chapters.flatMap(({ bosses, last, pets: native }, chapter) =>
    Array.from({ length: STAGES }, (_, i): StageRow => {
      const stage = chapter * STAGES + i + 1;
      const level = levelOf(stage);
      const isLast = i === STAGES - 1;
      return {
        id: FIRST_ID + stage - 1,
        baseCamp: [WAVES * monstersOf(stage), WAVES, Math.round(WAVE_LEVEL * level)],
        boss: bossOf(isLast ? last : bosses[i % bosses.length]!, isLast ? stage + 1 : stage),
        award: [
          [ItemIdBox, isLast ? 30 : 5],
          [ItemIdCoin, tidy(10 * sale.coins * saleGrowth(level))],
          [pets.get(native[i % native.length]!)!, CAPTIVES],
          ...(isLast ? [[ItemIdSpeedUp, 5] as [number, number]] : []),
        ],
        awardOf: Object.fromEntries(
          rewards.flatMap(([functionId, of]) => {
            const own = of({ stage, level, chapter, isLast });
            return own.length > 0 ? [[functionId, own]] : [];
          }),
        ),
        score: tidy(SCORE * strength(level) ** SCORE_GROWTH),
      };
    }),
  );
}

/** Of what a minute of play brings: who plays an hour a day gets a third of all by waiting. */
const IDLE = 0.05;

/** What a minute brings by itself on a stage: coins, experience, and half a box. */
function incomeOf(stage: number, factor: number): [Income, Income, Income] {
  const level = levelOnStage(stage);
  const share = IDLE * factor;
  return [
    [ItemIdCoin, Math.round(share * coinsAMinute(level))],
    [ItemIdBox, Math.round(0.5 * WHOLE * factor)],
    [ItemIdExp, Math.round(share * piecesAMinute(level) * experienceOf(level) * WHOLE)],
  ];
}

export function lordLevelChapterRef(): ChapterRow[] {
  return chapters.map(({ map, monsters, pets: [native = ''] }, i) => {
    const first = i * STAGES + 1;
    const [idleDrop, idleDrop1, idleDrop2] = incomeOf(first, 1);
    const [offlineDrop, offlineDrop1, offlineDrop2] = incomeOf(first, 0.8);
    return {
      id: i + 1,
      refId: Math.floor(i / LAND) + 1,
      chapterMap: map,
      MonsterCamp2: monsters,
      awardShow: [GIFT, ItemIdSpeedUp, pets.get(native)!],
      idleDrop,
      idleDrop1,
      idleDrop2,
      offlineDrop,
      offlineDrop1,
      offlineDrop2,
    };
  });
}

/** Monsters of level 1 meet a hero with bare hands; by level 6 he wears something everywhere. */
const DRESSED = 6;
const kinds = [
  { growthType: 1, hp: 110, atk: 14, def: 2 },
  { growthType: 2, hp: 1500, atk: 30, def: 4 },
];
const bands = [
  { from: 1, to: DRESSED - 1, growth: 0.22 },
  { from: DRESSED, to: 20, growth: 0.08 },
  { from: 21, to: 60, growth: 0.06 },
  { from: 61, to: 140, growth: 0.04 },
  { from: 141, to: 1000, growth: 0.02 },
];

export function monsterLevelRef(): MonsterLevelRow[] {
  return kinds.flatMap(({ growthType, ...first }) => {
    let reached = 1;
    return bands.map(({ from, to, growth }) => {
      const at = (value: number) => Math.round(value * reached);
      const rate = growth * WHOLE;
      const row = {
        growthType,
        lvMin: from,
        lvMax: to,
        monsterAtkId: growthType,
        spd: WHOLE,
        hp: at(first.hp),
        lv_hp: rate,
        atk: at(first.atk),
        lv_atk: rate,
        def: at(first.def),
        lv_def: rate,
      };
      reached *= (1 + growth) ** (to - from + 1);
      return row;
    });
  });
}

export const formulas = { lordLevelRef, lordLevelChapterRef, monsterLevelRef } satisfies Formulas;

export const references: References = [
  ['lordLevelConfigRef.loseWindows', 'windowsTipsRef.refId'],
  ['lordLevelRef.boss.0', 'monsterRef.*.id'],
  ['lordLevelRef.award.0', 'itemRef.id'],
  ['lordLevelRef.awardOf.*.0', 'itemRef.id'],
  ['lordLevelChapterRef.MonsterCamp2', 'monsterRef.*.id'],
  ['lordLevelChapterRef.awardShow', 'itemRef.id'],
  ['lordLevelChapterRef.idleDrop.0', 'itemRef.id'],
  ['lordLevelChapterRef.idleDrop1.0', 'itemRef.id'],
  ['lordLevelChapterRef.idleDrop2.0', 'itemRef.id'],
];
