import type { MonsterCampEntry } from '#battle/field/monster-rows';
import { climb, turnsOf } from '#features/copies/data/copy-tables';
import type { ChapterRewardRow, CopyLevelRow } from '#features/copies/rows';
import { GEM_BAG } from '#features/equipment/items';
import { AWAKENING_STONE, STAMP_DUST, TALENT_DROP } from '#features/role/items';
import { CopyType } from '#state/public-def/copies';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import { sale, saleGrowth, strength, tidy } from '#tools/tables/growth';

const { CopyTypeTower } = CopyType;
const { ItemIdBox, ItemIdCoin, ItemIdGold } = ItemIdStatic;

const FLOORS = 200;
/** Each of these floors has a boss and a great reward. */
const STEP = 10;

const beasts = turnsOf([1005, 1016, 1009, 1014, 1003, 1018, 1010, 1017, 1013, 1020]);
const bosses = turnsOf([2005, 2008, 2001, 2007, 2003, 2006, 2002, 2004]);

/** Of the monsters. Players come here at about this level. */
const powerOf = (floor: number): number => Math.round(21 + 0.65 * floor);

/** Three kinds at once, each with a bar of its own; on great floors a boss comes after them. */
function wavesOf(floor: number, power: number): MonsterCampEntry[][] {
  const guards: MonsterCampEntry[] = [0, 1, 2].map(i => [beasts(floor + 3 * i), power, 1]);
  return floor % STEP === 0 ? [guards, [[bosses(floor / STEP), power, 1]]] : [guards];
}

function awardOf(floor: number, power: number): ItemPair[] {
  const step = floor / STEP;
  const coins: ItemPair = [ItemIdCoin, tidy(6 * sale.coins * saleGrowth(power))];
  if (floor % STEP > 0) return [[TALENT_DROP, 6 + floor], [ItemIdBox, 8 + Math.floor(step)], coins];
  return [
    step % 2 === 0 ? [AWAKENING_STONE, 5 + step] : [STAMP_DUST, 80 * (1 + step)],
    [GEM_BAG, 1 + Math.floor(step / 4)],
    [ItemIdGold, 100 + 10 * step],
    coins,
  ];
}

/** By how much stronger than usual somebody has to be who need not fight. */
const CRUSHING = 30_000;

const tower = climb({
  copy: CopyTypeTower,
  levels: FLOORS,
  strength: powerOf,
  waves: wavesOf,
  row: (floor, power) => ({
    unlockingConditions: 1,
    crushScore: tidy(CRUSHING * strength(power)),
    award: awardOf(floor, power),
  }),
});

/** They are part of the floor's own reward, and pointed out beforehand. */
const milestones = (): ChapterRewardRow[] =>
  tower.levels.flatMap(({ award }, i) => {
    const floor = i + 1;
    if (floor % STEP > 0) return [];
    return [{ copyId: CopyTypeTower, index: floor / STEP, level: floor, isShow: 1, monsterAtk: award }];
  });

export const formulas = {
  'copyLevelRef.tower': (): CopyLevelRow[] => tower.levels,
  'monsterCampRef.tower': () => tower.camps,
  'copyChapterRewardRef.tower': milestones,
} satisfies Formulas;
