import {
  type SprintGiftRow,
  type SprintRankRow,
  SprintTask,
  type SprintTaskRow,
} from '#features/rank-sprint/rows';
import { ActivityRankPromoteGid } from '#features/rank-sprint/sys-activity-rank-promote';
import { ItemIdStatic } from '#state/public-def/items';
import { HALO_STONE, HOLY_STONE, RELIC_DUST } from '#state/public-def/materials';
import type { Formulas } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemChongbanId, ItemIdBox, ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold, ItemIdSpeedUp } =
  ItemIdStatic;
const { fuwenCostId, fuwenId, haloId, holyId, petId, qilingId, skillId, soulSprite, statueId } =
  ActivityRankPromoteGid;

interface Group {
  type: ActivityRankPromoteGid;
  /** Whose use counts. */
  item: number;
  /** What counts, as the conditions of the ranking call it. */
  unit: string;
  /** What the easiest task takes, a multiple of 3. A keen player uses some 15 times as much in three days. */
  step: number;
  /** What one is worth, in jade. */
  worth: number;
}

const groups: readonly Group[] = [
  { type: skillId, item: ItemIdExtractSkill, unit: '技能召唤', step: 15, worth: 18 },
  { type: petId, item: ItemIdExtractPet, unit: '宠物召唤', step: 15, worth: 18 },
  { type: haloId, item: HALO_STONE, unit: '消耗阵石', step: 60, worth: 0.7 },
  { type: statueId, item: ItemIdStatic.ItemIdGongpin, unit: '消耗供品', step: 30, worth: 2 },
  { type: holyId, item: HOLY_STONE, unit: '消耗神石', step: 15, worth: 4 },
  { type: fuwenCostId, item: ItemIdStatic.ItemReliqueCoin, unit: '寻符', step: 6, worth: 20 },
  { type: fuwenId, item: RELIC_DUST, unit: '消耗符文精粹', step: 90, worth: 0.6 },
  { type: soulSprite, item: ItemIdStatic.ItemSoulSpriteItem, unit: '聚魂', step: 3, worth: 20 },
  { type: qilingId, item: ItemIdStatic.ItemIdParkStudy, unit: '消耗晶矿', step: 75, worth: 0.8 },
];

const ROUNDS = 3;
const TASKS = 4;
const EXCHANGE_TICKET = 1046;

/** What is worth as much as so many tickets for skills. */
const worthOf = ({ worth }: Group, tickets: number) => Math.max(1, tidy((tickets * 18) / worth));

/** Each round takes more than the one before, and what ends it opens the next one. */
function tasksOf({ type, item, step }: Group): SprintTaskRow[] {
  const first = type * 100;
  /** A sixth of what the tasks take comes back. */
  const some = (tickets: number): [number, number] => [item, Math.max(1, Math.round((tickets * step) / 15))];
  const rounds = levels(ROUNDS).flatMap(round => [
    ...levels(TASKS).map(
      (nth): SprintTaskRow => ({
        id: first + round * 10 + nth,
        type,
        task: SprintTask.ordinary,
        condition: step * round * nth,
        rewards: [
          [ItemChongbanId, 20 * round * nth],
          nth % 2 === 0 ? some(round + nth) : [ItemIdGold, 20 * round * nth],
        ],
      }),
    ),
    {
      id: first + round * 10,
      type,
      task: SprintTask.openRound,
      condition: 0,
      rewards: [[ItemChongbanId, 100 * round], some(5 * round)],
    } satisfies SprintTaskRow,
  ]);
  const welfare = { id: first + 1, type, task: SprintTask.welfare, condition: 0 };
  return [...rounds, { ...welfare, rewards: [some(2), [ItemIdBox, 30]] }];
}

/** Bands of ranks, the last one without an end, with what they take where the easiest task takes 15. */
const bands = [
  { section: [1, 1], least: 200 },
  { section: [2, 2], least: 150 },
  { section: [3, 3], least: 100 },
  { section: [4, 10], least: 60 },
  { section: [11, 50], least: 30 },
  { section: [51, -1], least: 15 },
] as const;

const awardsOf = (group: Group): SprintRankRow[] =>
  bands.map(({ section, least }, i) => ({
    type: group.type,
    section,
    text: `${group.unit}达到#{1}`,
    condition: (least * group.step) / 15,
    reward: [
      [ItemChongbanId, tidy(1500 / (i + 1))],
      [group.item, worthOf(group, 40 - 6 * i)],
      ...(i < 4 ? ([[EXCHANGE_TICKET, 4 - i]] as const) : []),
    ],
  }));

/** Prices in yuan, which are also the ids of their price rows. */
const giftsOf = (group: Group): SprintGiftRow[] =>
  [6, 30, 68, 128].map((price, i) => ({
    id: group.type * 100 + 90 + i,
    type: group.type,
    name: `${price}元冲榜礼包`,
    price,
    rewards: [
      [group.item, worthOf(group, price * 0.8)],
      [ItemChongbanId, price * 8],
      [ItemIdSpeedUp, Math.ceil(price / 6)],
    ],
    ...(i === 0 ? { buyMax: 1, dayLimit: 1 } : { buyMax: 5 - i, dayLimit: 2 }),
  }));

export const formulas = {
  activitySprintTaskRef: () => groups.flatMap(tasksOf),
  activitySprintRankAwardRef: () => groups.flatMap(awardsOf),
  activitySprintShopRef: () => groups.flatMap(giftsOf),
} satisfies Formulas;

export const references: References = [
  ['activitySprintGroupRef.rank', 'rankingMaxRef.id'],
  ['activitySprintGroupRef.iterm1', 'itemRef.id'],
  ['activitySprintGroupRef.functionId', 'FunctionOpenRef.refId'],
  ['activitySprintTaskRef.type', 'activitySprintGroupRef.id'],
  ['activitySprintTaskRef.rewards.0', 'itemRef.id'],
  ['activitySprintRankAwardRef.reward.0', 'itemRef.id'],
  ['activitySprintShopRef.rewards.0', 'itemRef.id'],
  ['activitySprintShopRef.price', 'recharge.id'],
];
