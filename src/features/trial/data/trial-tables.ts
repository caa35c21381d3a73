/*
 * Computes the tables of the trial: 150 floors with their monsters and awards, the rewards of 15
 * chapters, and the bonuses with their groups. A floor number is first split into chapter and
 * place, and from these and the power of its monsters `climb` gets the waves and the row of each
 * floor. The results leave through `formulas`, keyed by table, while `references` names the ids
 * that have to agree between two of them.
 */
import type { RefreshRow } from '#battle/field/ff';
import type { MonsterCampEntry } from '#battle/field/monster-rows';
import { campId, climb, turnsOf } from '#features/copies/data/copy-tables';
import type { ChapterRewardRow, CopyLevelRow } from '#features/copies/rows';
import { GEM_BAG } from '#features/equipment/items';
import { AWAKENING_STONE, STAMP_DUST, TALENT_DROP } from '#features/role/items';
import { stageWith } from '#features/stages/data/stage-tables';
import { DungeonAttrType } from '#features/trial/bonuses/dungeon-attr-type';
import type { BonusGroupRow, BonusRow } from '#features/trial/rows';
import { AttrType } from '#state/public-def/attributes';
import { CopyType } from '#state/public-def/copies';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import { levels, sale, saleGrowth, strength, tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { CopyTypeTrial } = CopyType;
const { ItemIdBox, ItemIdCoin, ItemIdGold } = ItemIdStatic;

const CHAPTERS = 15;
/** Floors of a chapter. */
const FLOORS = 10;

/**
 * `wavesOf` asks with the floor number plus an offset, so neighbouring waves of a floor ask for
 * different turns.
 */
const beasts = turnsOf([1008, 1013, 1004, 1011, 1006, 1015, 1019, 1012, 1007, 1020, 1017]);
const bosses = turnsOf([2006, 2001, 2007, 2005, 2003, 2002, 2008, 2004]);

/**
 * Floors count from 1, hence the rounding up: floor 10 still belongs to chapter 1, floor 11 to
 * chapter 2.
 */
const chapterOf = (floor: number): number => Math.ceil(floor / FLOORS);
/**
 * Runs from 1 to 10 and never gives 0: floor 20 is in chapter 2, and 20 - 10 leaves place 10.
 */
const placeOf = (floor: number): number => floor - (chapterOf(floor) - 1) * FLOORS;

/** Of the monsters. Players come here at about this level. */
const powerOf = (floor: number): number => Math.round(19 + 0.8 * floor);

/** The boss of a wave stands last. */
function wavesOf(floor: number, power: number): MonsterCampEntry[][] {
  // An entry holds the monster, its power and how many of it come.
  const first: MonsterCampEntry[] = [[beasts(floor), power, 4]];
  const last: MonsterCampEntry[] = [
    [beasts(floor + 1), power, 3],
    [bosses(floor), power, 1],
  ];
  // The last floor of a chapter has two bosses, one after the other.
  if (placeOf(floor) < FLOORS) return [first, last];
  // On floor 10 the beasts are asked for with 10, 12 and 11 and the bosses with 13 and 10, so the
  // boss of the last wave is chosen as on any other floor.
  return [
    first,
    [
      [beasts(floor + 2), power, 2],
      [bosses(floor + 3), power, 1],
    ],
    last,
  ];
}

/** In the middle of each chapter, the boss is helped by those of the first wave. */
const HELPED = 5;
/**
 * Points at the camp of wave 1 of the same floor, so no camp of its own is needed for the helpers.
 */
const helpers = (floor: number): RefreshRow => [2, 10, 12, campId(CopyTypeTrial, floor, 1)];

/** Who is ahead on the main line can go on here: each chapter begins behind a stage with weaker monsters. */
const LEAD = 8;
/**
 * Floor 11 has power 28 and so asks for the stage found for power 20. The first chapter gets 0,
 * which means no condition.
 */
const stageBefore = (floor: number, power: number): number =>
  floor > FLOORS && placeOf(floor) === 1 ? stageWith(power - LEAD) : 0;

/** By how much stronger than usual somebody has to be who need not fight. */
const CRUSHING = 30_000;

/**
 * One call yields both the floors and their camps, which keeps the camp ids in the rows in step
 * with the camps themselves.
 */
const trial = climb({
  copy: CopyTypeTrial,
  levels: CHAPTERS * FLOORS,
  strength: powerOf,
  waves: wavesOf,
  // A condition that fails spreads `false`, which adds no column at all; `lockOf` then takes the
  // missing stage as 0. Floor 10, for example, awards 60 gold, 18 of the talent item and box 11.
  row: (floor, power) => ({
    ...(placeOf(floor) === HELPED && { baseCamp2: [helpers(floor)] }),
    ...(stageBefore(floor, power) > 0 && { unlockingConditions2: stageBefore(floor, power) }),
    index: [chapterOf(floor), placeOf(floor)] as const,
    crushScore: tidy(CRUSHING * strength(power)),
    award: [
      [ItemIdGold, placeOf(floor) === FLOORS ? 60 : 20],
      [TALENT_DROP, 8 + floor],
      [ItemIdBox, 10 + chapterOf(floor)],
      [ItemIdCoin, tidy(8 * sale.coins * saleGrowth(power))],
    ],
  }),
});

/**
 * Odd and even chapters differ in the third item. Chapter 3 gives 2 gem bags, 140 gold and 8
 * awakening stones; chapter 4 gives 2 bags, 160 gold and 400 stamp dust.
 */
const chapterRewards = (chapter: number): ItemPair[] => [
  [GEM_BAG, 1 + Math.floor(chapter / 3)],
  [ItemIdGold, 80 + 20 * chapter],
  chapter % 2 === 0 ? [STAMP_DUST, 100 * chapter] : [AWAKENING_STONE, 5 + chapter],
];

function copyChapterRewardRef(): ChapterRewardRow[] {
  // A reward is tied to the last floor of its chapter, so chapter 3 needs floor 30.
  // `hasChapterReward` compares this `level` with the floors cleared and `index` with the last
  // chapter claimed.
  return levels(CHAPTERS).map(chapter => ({
    copyId: CopyTypeTrial,
    index: chapter,
    level: chapter * FLOORS,
    isShow: 1,
    monsterAtk: chapterRewards(chapter),
  }));
}

const { atk_bonus, hp_bonus, def_bonus, cri, boss_inc, all_avo } = AttrType;

/** In units of 100,000. */
const bonuses: [id: number, text: string, icon: string, attribute: number, value: number][] = [
  [1, '攻击', 'atk', atk_bonus, 15_000],
  [2, '生命', 'hp', hp_bonus, 20_000],
  [3, '防御', 'def', def_bonus, 25_000],
  [11, '首领伤害', 'boss', boss_inc, 25_000],
  [12, '暴击率', 'cri', cri, 12_000],
  [13, '伤害减免', 'avo', all_avo, 12_000],
];

function copyTrialAttrBuffRef(): BonusRow[] {
  // The text is derived from the same number as the effect: 15,000 of 100,000 shows as +15%.
  // Dividing by 1000 is right only for that unit.
  return bonuses.map(([id, text, icon, attribute, value]) => ({
    id,
    icon,
    attr: [[attribute, value]] as const,
    desc: `${text}<color=#3f9a3d>+${value / 1000}%</color>`,
  }));
}

/**
 * The numbers in `group` are ids from `bonuses`. A video keeps a basic bonus for 1800 seconds,
 * half an hour, and after 20 videos it stays; the other group has no videos, hence the zeros.
 */
const copyTrialAttrRef = (): BonusGroupRow[] => [
  {
    id: DungeonAttrType.Basic,
    name: '基础属性',
    group: [1, 2, 3],
    active: DungeonAttrType.Basic,
    activeMax: 20,
    time: 1800,
  },
  {
    id: DungeonAttrType.Power,
    name: '特权属性',
    group: [11, 12, 13],
    active: DungeonAttrType.Power,
    activeMax: 0,
    time: 0,
  },
];

export const formulas = {
  'copyLevelRef.trial': (): CopyLevelRow[] => trial.levels,
  'monsterCampRef.trial': () => trial.camps,
  'copyChapterRewardRef.trial': copyChapterRewardRef,
  copyTrialAttrRef,
  copyTrialAttrBuffRef,
} satisfies Formulas;

/**
 * A bonus removed from `bonuses` has to leave its group as well.
 */
export const references: References = [['copyTrialAttrRef.group', 'copyTrialAttrBuffRef.id']];
