import type { MonsterLevelRow } from '#battle/field/sys-monster';
import { ARTIFACT_DUST, ARTIFACT_SCROLL, SOUL_STONE_BOX } from '#features/artifacts/items';
import {
  BRIGHT_HOLY_CHEST,
  GREAT_HOLY_CHEST,
  GREAT_HOLY_CHOICE,
  HOLY_CHEST,
  HOLY_CHOICE,
  HOLY_STONE,
  REFINING_STONE,
} from '#features/holy-equipment/items';
import { RELIC_DUST } from '#features/relics/items';
import { AWAKENING_STONE, STAMP_DUST, TALENT_DROP } from '#features/role/items';
import type { ChapterRow, Income, StageRow } from '#features/stages/main-line/rows';
import { STATUE_STONE } from '#features/statue/items';
import {
  CUSTOM_WING,
  GREAT_CUSTOM_WING,
  GREAT_WING_CHOICE,
  WING_BOX,
  WING_CHOICE,
  WING_DUST,
} from '#features/wings/items';
import { WHOLE } from '#state/number-texts';
import { ItemIdStatic } from '#state/public-def/items';
import { artifactCores } from './artifact-tables';
import { GIFT } from './equipment-tables';
import type { Formulas } from './formulas';
import { levels, sale, saleGrowth, strength, tidy } from './growth';
import { formulas as petTables } from './pet-tables';
import type { References } from './references';

const {
  ItemIdBox,
  ItemIdCoin,
  ItemIdExp,
  ItemIdSpeedUp,
  ItemIdGongpin,
  ItemIdHomePrayAdvance,
  ItemReliqueCoin,
} = ItemIdStatic;

/** The hero comes through one after the other, again and again; the bosses take turns, and the last guards the way out. */
const places = [
  {
    ...{ map: 'meadow', monsters: [1001, 1002, 1003, 1008], bosses: [2001, 2006], last: 2005 },
    pets: ['赤尾灵狐', '夜巡枭', '玄甲龟'],
  },
  {
    ...{ map: 'forest', monsters: [1004, 1005, 1006, 1007, 1013], bosses: [2005, 2007], last: 2002 },
    pets: ['霜牙狼', '林间灵鹿', '竹影熊猫'],
  },
  {
    ...{ map: 'desert', monsters: [1011, 1012, 1014, 1015, 1017], bosses: [2002, 2008], last: 2004 },
    pets: ['裂空虎', '幼龙', '涅槃雏凤'],
  },
  {
    ...{ map: 'shore', monsters: [1010, 1008, 1015, 1006, 1009], bosses: [2006, 2001], last: 2008 },
    pets: ['玄甲龟', '月光独角兽', '赤尾灵狐'],
  },
  {
    ...{ map: 'snow', monsters: [1003, 1020, 1016, 1019, 1004], bosses: [2005, 2006], last: 2003 },
    pets: ['霜牙狼', '竹影熊猫', '裂空虎'],
  },
  {
    ...{ map: 'volcano', monsters: [1017, 1014, 1019, 1011, 1005], bosses: [2008, 2002], last: 2004 },
    pets: ['幼龙', '涅槃雏凤', '月光独角兽'],
  },
  {
    ...{ map: 'night', monsters: [1016, 1018, 1012, 1007, 1013], bosses: [2007, 2004], last: 2003 },
    pets: ['夜巡枭', '林间灵鹿', '月光独角兽'],
  },
];

const CHAPTERS = 40;
/** Chapters of a land, whose name and map they share. */
const LAND = 10;

/** On later rounds others have joined those who live there. */
const chapters = levels(CHAPTERS).map(chapter => {
  const index = chapter - 1;
  const place = places[index % places.length]!;
  const round = Math.floor(index / places.length);
  const guests = places[(index + 2 * round) % places.length]!;
  if (round === 0) return place;
  return {
    ...place,
    monsters: [...new Set([...place.monsters.slice(round % 3), ...guests.monsters.slice(0, 3)])],
    bosses: [...place.bosses, guests.bosses[round % 2]!],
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
const slopes = [
  { to: 30, growth: 2 },
  { to: 60, growth: 1.2 },
  { to: 100, growth: 0.8 },
  { to: Number.POSITIVE_INFINITY, growth: 0.45 },
];

/** Of its monsters. */
function levelOf(stage: number): number {
  let [level, from] = [1, 1];
  for (const { to, growth } of slopes) {
    level += growth * Math.max(0, Math.min(stage, to) - from);
    from = to;
  }
  return Math.round(level);
}

/** The id of the first stage whose monsters have that level; 0 if there is none. */
export function stageWith(level: number): number {
  const stage = levels(chapters.length * STAGES).find(stage => levelOf(stage) >= level);
  return stage ? FIRST_ID + stage - 1 : 0;
}

const WAVES = 5;
const monstersOf = (stage: number): number => Math.min(7, 5 + Math.floor(stage / 2));

/** What talents and stamps take, from the stages on at which a player comes to them. */
function forHero(stage: number, level: number): [itemId: number, amount: number][] {
  const forTalents: [number, number] = [TALENT_DROP, 10 + level];
  const forStamps: [number, number][] = [
    [AWAKENING_STONE, 6],
    [STAMP_DUST, 5 * level],
  ];
  return [...(stage >= 8 ? [forTalents] : []), ...(stage >= 16 ? forStamps : [])];
}

/** What guards the way out of three chapters, one after the other. */
const holyChests = [HOLY_CHEST, BRIGHT_HOLY_CHEST, HOLY_CHOICE, GREAT_HOLY_CHEST, GREAT_HOLY_CHOICE];
const CHAPTERS_A_CHEST = 3;

/** From about level 30 on: what raises holy equipment, and chests with it at the end of a chapter. */
function forHolyEquipment(stage: number, level: number, isLast: boolean): [itemId: number, amount: number][] {
  if (stage < 16) return [];
  if (!isLast) return [[HOLY_STONE, 5 + Math.floor(level / 2)]];
  const kind = Math.floor(stage / STAGES / CHAPTERS_A_CHEST);
  const chest = holyChests[kind] ?? GREAT_HOLY_CHOICE;
  return [[chest, 2], ...(chest === GREAT_HOLY_CHOICE ? [[REFINING_STONE, 3] as [number, number]] : [])];
}

const wingGifts = [WING_BOX, WING_CHOICE, GREAT_WING_CHOICE, CUSTOM_WING, GREAT_CUSTOM_WING];

/** From about level 35 on: what strengthens wings, and gifts with pieces at the end of a chapter. */
function forWings(stage: number, level: number, isLast: boolean): [itemId: number, amount: number][] {
  if (stage < 18) return [];
  if (!isLast) return [[WING_DUST, 5 + Math.floor(level / 4)]];
  const kind = Math.floor(stage / STAGES / CHAPTERS_A_CHEST);
  return [[wingGifts[kind] ?? GREAT_CUSTOM_WING, 2]];
}

/** From about level 27 on, in turn for artifacts and for the statue; the last boss of a chapter guards a core. */
function forArtifactsAndStatue(
  stage: number,
  level: number,
  isLast: boolean,
): [itemId: number, amount: number][] {
  if (stage < 14) return [];
  if (isLast) {
    const core = artifactCores[(stage / STAGES) % artifactCores.length]!;
    return [
      [core, 10],
      [SOUL_STONE_BOX, 5],
      [ItemIdHomePrayAdvance, 5],
    ];
  }
  if (stage % 2 === 0)
    return [
      [ARTIFACT_DUST, 5 + level],
      [ARTIFACT_SCROLL, 2],
    ];
  return [
    [STATUE_STONE, 10 + level],
    [ItemIdGongpin, 20 + level],
  ];
}

/** From about level 32 on: draws of relics, and what strengthens their slots. */
function forRelics(stage: number, level: number, isLast: boolean): [itemId: number, amount: number][] {
  if (stage < 17 || (stage % 2 === 1 && !isLast)) return [];
  return isLast ? [[ItemReliqueCoin, 10]] : [[RELIC_DUST, 10 + level]];
}

export function lordLevelRef(): StageRow[] {
  return chapters.flatMap(({ bosses, last, pets: native }, chapter) =>
    Array.from({ length: STAGES }, (_, i): StageRow => {
      const stage = chapter * STAGES + i + 1;
      const level = levelOf(stage);
      const isLast = i === STAGES - 1;
      return {
        id: FIRST_ID + stage - 1,
        baseCamp: [WAVES * monstersOf(stage), WAVES, level],
        boss: [isLast ? last : bosses[i % bosses.length]!, level + (isLast ? 2 : 0)],
        award: [
          [ItemIdBox, isLast ? 30 : 5],
          [ItemIdCoin, tidy(10 * sale.coins * saleGrowth(level))],
          [pets.get(native[i % native.length]!)!, CAPTIVES],
          ...forHero(stage, level),
          ...forHolyEquipment(stage, level, isLast),
          ...forArtifactsAndStatue(stage, level, isLast),
          ...forWings(stage, level, isLast),
          ...forRelics(stage, level, isLast),
          ...(isLast ? [[ItemIdSpeedUp, 5] as [number, number]] : []),
        ],
        score: tidy(12_000 * strength(level)),
      };
    }),
  );
}

/** A minute brings what some sold pieces do, and half a box. */
function incomeOf(level: number, factor: number): [Income, Income, Income] {
  const growth = saleGrowth(level) * factor;
  return [
    [ItemIdCoin, Math.round(sale.coins * growth)],
    [ItemIdBox, Math.round(0.5 * WHOLE * factor)],
    [ItemIdExp, Math.round(0.5 * sale.experience * growth * WHOLE)],
  ];
}

export function lordLevelChapterRef(): ChapterRow[] {
  return chapters.map(({ map, monsters, pets: [native = ''] }, i) => {
    const level = levelOf(i * STAGES + 1);
    const [idleDrop, idleDrop1, idleDrop2] = incomeOf(level, 1);
    const [offlineDrop, offlineDrop1, offlineDrop2] = incomeOf(level, 0.8);
    return {
      ...{ id: i + 1, refId: Math.floor(i / LAND) + 1, chapterMap: map, MonsterCamp2: monsters },
      awardShow: [GIFT, ItemIdSpeedUp, pets.get(native)!],
      ...{ idleDrop, idleDrop1, idleDrop2, offlineDrop, offlineDrop1, offlineDrop2 },
    };
  });
}

/** Monsters of level 1 meet a hero with bare hands; by level 6 he wears something everywhere. */
const DRESSED = 6;
const kinds = [
  { growthType: 1, hp: 90, atk: 14, def: 2 },
  { growthType: 2, hp: 1300, atk: 30, def: 4 },
];
const bands = [
  { from: 1, to: DRESSED - 1, growth: 0.22 },
  { from: DRESSED, to: 20, growth: 0.08 },
  { from: 21, to: 60, growth: 0.06 },
  { from: 61, to: 300, growth: 0.04 },
];

export function monsterLevelRef(): MonsterLevelRow[] {
  return kinds.flatMap(({ growthType, ...first }) => {
    let reached = 1;
    return bands.map(({ from, to, growth }) => {
      const at = (value: number) => Math.round(value * reached);
      const rate = growth * WHOLE;
      const row = {
        ...{ growthType, lvMin: from, lvMax: to, monsterAtkId: growthType, spd: WHOLE },
        ...{
          hp: at(first.hp),
          lv_hp: rate,
          atk: at(first.atk),
          lv_atk: rate,
          def: at(first.def),
          lv_def: rate,
        },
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
  ['lordLevelChapterRef.MonsterCamp2', 'monsterRef.*.id'],
  ['lordLevelChapterRef.awardShow', 'itemRef.id'],
  ['lordLevelChapterRef.idleDrop.0', 'itemRef.id'],
  ['lordLevelChapterRef.idleDrop1.0', 'itemRef.id'],
  ['lordLevelChapterRef.idleDrop2.0', 'itemRef.id'],
];
