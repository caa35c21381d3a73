/*
 * Computes the tables of the rotate tower: bosses, their camps, endless copies of the monsters and
 * the rewards for ranks. `rows` is built once, for two areas with four bosses of ten difficulties
 * each, and keeps every boss row beside its camp, so that the two tables made from it agree on
 * their ids. The last difficulty points to a copy that `lastBosses` adds under the id from
 * `lastOf`.
 */
import type { MonsterCampEntry, MonsterRow } from '#battle/field/monster-rows';
import { GEM_BAG } from '#features/equipment/items';
import { AWAKENING_STONE, STAMP_DUST } from '#features/role/items';
import type { RotateTowerBossRow, RotateTowerRankRow } from '#features/rotate-tower/rows';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import { levels, sale, saleGrowth, tidy } from '#tools/tables/growth';
import monsters from '../../../../assets/data/monsterRef.json' with { type: 'json' };

const { ItemIdCoin, ItemIdGold } = ItemIdStatic;

/** Monster, name, and how he fights. */
const bosses: [monster: number, name: string, trait: string][] = [
  [2003, '雷云巨龙', '召来雷云与陨石，战斗越久越危险。'],
  [2007, '夜之君主', '吸取生命，越战越勇。'],
  [2005, '荒原食人魔', '重击大地，伤害身边的所有敌人。'],
  [2008, '不死神鸟', '浴火重生，灼烧靠近的敌人。'],
];
const ranks = ['一', '二', '三', '四', '五', '六', '七', '八', '九', '十'];

/** The last boss never falls: whoever comes to him is ranked by the damage that he does. */
const ENDLESS = 1_000_000_000;
const lastOf = (monster: number) => 12_000 + monster;

/** How strong the first boss of an area is, and what each difficulty adds. */
const areas = [24, 54];
const STEP = 5;

/**
 * Area 1, type 2, difficulty 3 gives 10203, and its camp is 5020203. Difficulty has two digits, so
 * it must stay below 100 to keep ids apart.
 */
const idOf = (area: number, type: number, difficulty: number) => area * 10_000 + type * 100 + difficulty;
const campOf = (id: number) => 5_010_000 + id;

/**
 * Dust grows from 60 to 240 over ten difficulties. Bags go up at every fourth one: 1 up to
 * difficulty 3, 2 from 4, 3 from 8.
 */
const rewardsOf = (power: number, difficulty: number): ItemPair[] => [
  [STAMP_DUST, 40 + 20 * difficulty],
  [GEM_BAG, 1 + Math.floor(difficulty / 4)],
  [ItemIdCoin, tidy(30 * sale.coins * saleGrowth(power))],
];

const rows = areas.flatMap((base, a) =>
  bosses.flatMap(([monster, name, trait], b) =>
    levels(ranks.length).map(difficulty => {
      const id = idOf(a + 1, b + 1, difficulty);
      // The first area runs from 24 to 69, the second from 54 to 99.
      const power = base + STEP * (difficulty - 1);
      const row: RotateTowerBossRow = {
        id,
        openDays: a + 1,
        type: b + 1,
        difficulty,
        name,
        difficultyName: `${ranks[difficulty - 1]}阶`,
        trait,
        monster: [campOf(id)],
        rewards: rewardsOf(power, difficulty),
        showRewards: rewardsOf(power, ranks.length),
      };
      const isLast = difficulty === ranks.length;
      const camp: MonsterCampEntry[] = [[isLast ? lastOf(monster) : monster, power, 1]];
      return { row, camp };
    }),
  ),
);

/**
 * Both ends belong to the section. Rewards fall with the index: in area 1 the first place gets 500
 * gold and 30 stones, the sixth section 100 and 5. A seventh would get no stones.
 */
const places: [first: number, last: number][] = [
  [1, 1],
  [2, 2],
  [3, 3],
  [4, 10],
  [11, 50],
  [51, 200],
];

const rotateTowerRankRef = (): RotateTowerRankRow[] =>
  areas.flatMap((_, a) =>
    places.map((section, i) => ({
      openDays: a + 1,
      section,
      reward: [
        [ItemIdGold, (a + 1) * (500 - 80 * i)],
        [AWAKENING_STONE, (a + 1) * (30 - 5 * i)],
      ],
    })),
  );

const lastBosses = () =>
  Object.fromEntries(
    bosses.map(([monster]) => {
      // The monster must be in the JSON table; his copy differs in id and health alone, so 2003
      // comes back as 14003.
      const row = (monsters as unknown as Record<string, MonsterRow>)[monster]!;
      return [lastOf(monster), { ...row, id: lastOf(monster), hp: ENDLESS }];
    }),
  );

export const formulas = {
  'monsterRef.rotate-tower': lastBosses,
  rotateTowerBossRef: (): RotateTowerBossRow[] => rows.map(({ row }) => row),
  'monsterCampRef.rotate-tower': () =>
    Object.fromEntries(rows.map(({ row, camp }) => [row.monster[0]!, { Monstercamp: camp }])),
  rotateTowerRankRef,
} satisfies Formulas;
