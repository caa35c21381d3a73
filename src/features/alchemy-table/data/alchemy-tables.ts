/*
 * Makes the rows of the alchemy tables from one list of four rings. `forAges` supplies a factor
 * for the amounts, and `raised` applies it to ordinary and grand prizes alike, while prices stay
 * as written. The chance of a grand prize is a single constant that feeds both the table and the
 * help text. The exports at the end hand over the formulas by table name, along with the columns
 * that refer to other tables.
 */
import type { AlchemyRow, GrandPrizeRow, PoolRow } from '#features/alchemy-table/rows';
import { GEM_BAG } from '#features/equipment/items';
import {
  ages,
  BOX,
  COAL,
  COIN,
  forAges,
  GOLD,
  GROUP,
  HALO,
  LUCKY_BAG,
  PET_TICKET,
  PHOENIX,
  percent,
  RUNE2,
  SKILL_TICKET,
  SPEED_UP,
  TALENT,
  UNICORN,
  WING,
} from '#features/prize-draws/data/prizes';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import type { ItemPair } from '#state/public-def/items';
import type { HelpTipsRow } from '#state/tables/sys-help-tips';
import { WHOLE } from '#state/utils/number-texts';
import type { Formulas } from '#tools/tables/formulas';
import { tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

/**
 * The item that draws are paid with; `cost` in the rings below counts pieces of it.
 */
const ALCHEMY_COIN = 112_002;

/** Four rings of places, from the outermost inwards. */
const pools: { cost: number; reward: ItemPair[]; grand: ItemPair[] }[] = [
  {
    cost: 1,
    reward: [
      [BOX, 20],
      [COIN, 2000],
      [SPEED_UP, 1],
      [COAL, 10],
      [BOX, 30],
      [COIN, 3000],
      [SPEED_UP, 2],
      [COAL, 15],
      [BOX, 40],
      [TALENT, 5],
      [GOLD, 20],
      [SKILL_TICKET, 1],
    ],
    grand: [
      [GEM_BAG, 5],
      [SKILL_TICKET, 10],
      [PET_TICKET, 10],
    ],
  },
  {
    cost: 2,
    reward: [
      [BOX, 50],
      [COIN, 5000],
      [SPEED_UP, 3],
      [COAL, 30],
      [TALENT, 10],
      [GOLD, 40],
      [PET_TICKET, 2],
      [SKILL_TICKET, 2],
    ],
    grand: [
      [LUCKY_BAG, 8],
      [GOLD, 500],
      [TALENT, 150],
    ],
  },
  {
    cost: 3,
    reward: [
      [BOX, 100],
      [COIN, 10_000],
      [GEM_BAG, 1],
      [GOLD, 80],
      [PET_TICKET, 3],
      [SKILL_TICKET, 3],
    ],
    grand: [
      [RUNE2, 1],
      [HALO, 1],
    ],
  },
  {
    cost: 5,
    reward: [
      [GOLD, 200],
      [LUCKY_BAG, 2],
      [GEM_BAG, 3],
    ],
    grand: [
      [UNICORN, 1],
      [PHOENIX, 1],
      [WING, 1],
    ],
  },
];
/** Of a draw to bring a grand prize as well. */
const GRAND = 0.01;

/**
 * An amount of 1 is left alone, so single items such as a halo or a wing do not multiply. With a
 * factor of 2, 20 boxes become `tidy(40)`, and 1 speed-up stays 1.
 */
const raised = (rewards: readonly ItemPair[], factor: number): ItemPair[] =>
  rewards.map(([itemId, amount]) => [itemId, amount > 1 ? tidy(amount * factor) : amount]);

/**
 * Pools are numbered from 1 here, and the lookups add 1 to match. `areaDay` is not set in these
 * rows although `PoolRow` requires it, so it has to come from `forAges`.
 */
const activityGenericRotateRef = (): PoolRow[] =>
  forAges(factor =>
    pools.map(({ cost, reward }, i) => ({
      group: GROUP,
      pool: i + 1,
      cost: [ALCHEMY_COIN, cost] as const,
      reward: raised(reward, factor),
    })),
  );

/**
 * A player's choice is stored as pool and position in these lists. Putting the prizes of a ring in
 * another order would therefore change what a stored choice points to.
 */
const activityGenericRotateRewardRef = (): GrandPrizeRow[] =>
  forAges(factor =>
    pools.map(({ grand }, i) => ({ group: GROUP, pool: i + 1, reward: raised(grand, factor) })),
  );

/**
 * One row for each age, with no pool, as help and chance are the same for the four rings. The
 * chance is stored in parts of `WHOLE`: with 100,000 parts, 0.01 becomes 1,000.
 */
const activityGenericRotateConfigRef = (): AlchemyRow[] =>
  ages.map(([areaDay]) => ({
    group: GROUP,
    areaDay,
    desc: HELP_VIEW_ID.alchemy_table,
    chance: GRAND * WHOLE,
  }));

/**
 * The percentage follows `GRAND`, but the number of rings and the rules are plain words that have
 * to be changed by hand.
 */
const helpTexts = (): HelpTipsRow[] => [
  {
    refId: HELP_VIEW_ID.alchemy_table,
    type: 1,
    title: '炼金台',
    text: `每次探索随机揭开当前炼金环中的一格，剩余每格概率相同。\n揭开全部奖励后进入下一环，四环全部揭开后重新开始。\n每次探索另有${percent(GRAND)}概率获得一份自选大奖；最后一环全部揭开时，必得剩余的自选大奖。`,
  },
];

export const formulas = {
  activityGenericRotateRef,
  activityGenericRotateRewardRef,
  activityGenericRotateConfigRef,
  'HelpTipsRef.alchemy-table': helpTexts,
} satisfies Formulas;

/**
 * Pairs a column with the one its values must be found in. The `.0` picks the item id, the first
 * half of an item pair.
 */
export const references: References = [
  ['activityGenericRotateRef.cost.0', 'itemRef.id'],
  ['activityGenericRotateRef.reward.0', 'itemRef.id'],
  ['activityGenericRotateRewardRef.reward.0', 'itemRef.id'],
  ['activityGenericRotateConfigRef.desc', 'HelpTipsRef.refId'],
];
