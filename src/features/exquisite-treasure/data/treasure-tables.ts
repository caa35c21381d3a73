/*
 * Builds the rows of the treasure's tables from one list of prizes and one number of draws, so
 * that the board and the help text about it agree. The functions in `formulas` are keyed by the
 * table they fill and return its rows, while `references` pairs columns that hold ids with the
 * columns they point to.
 */
import { GEM_BAG } from '#features/equipment/items';
import type { TreasureShopRow } from '#features/exquisite-treasure/rows';
import {
  BOX,
  boardOf,
  COAL,
  COIN,
  DRAGON,
  GOLD,
  GROUP,
  HALO,
  LUCKY_BAG,
  milestones,
  oddsText,
  PET_TICKET,
  PHOENIX,
  type Prize,
  RUNE2,
  Show,
  SKILL_TICKET,
  SPEED_UP,
  TALENT,
  WING,
} from '#features/prize-draws/data/prizes';
import type { PrizeRow } from '#features/prize-draws/rows';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import type { HelpTipsRow } from '#state/tables/sys-help-tips';
import type { Formulas } from '#tools/tables/formulas';
import type { References } from '#tools/tables/references';

/** As many unlock an artifact. */
const ARTIFACT_CORE = 25_012;

const Help = { odds: 1032 } as const;

/**
 * The leading numbers add up to 1000. `boardOf` and `oddsText` both read this list, so a change
 * here reaches the board and the printed odds together.
 */
const treasurePrizes: Prize[] = [
  [10, [PHOENIX, 1], [DRAGON, 1], [RUNE2, 2], [HALO, 1], [WING, 1], [ARTIFACT_CORE, 10]],
  [40, [GEM_BAG, 3], [LUCKY_BAG, 3], [TALENT, 60]],
  [150, [BOX, 50]],
  [100, [SKILL_TICKET, 2]],
  [200, [COIN, 6000]],
  [40, [GOLD, 150]],
  [200, [SPEED_UP, 3]],
  [100, [PET_TICKET, 2]],
  [160, [COAL, 30]],
];
/** The great treasure comes with so many draws at the latest. */
const SURE = 80;

/**
 * Rows shown as big get `times` 80; the others stay as `boardOf` made them.
 */
const linglongTreasureRef = (): PrizeRow[] =>
  boardOf(treasurePrizes, 1401).map(row => (row.showType === Show.big ? { ...row, times: SURE } : row));

const linglongTreasureShop = (): TreasureShopRow[] => [
  { group: GROUP, gift: [14_101, 14_102, 14_103, 14_104, 14_105], helpId: Help.odds },
];

const helpTexts = (): HelpTipsRow[] => [
  {
    refId: HELP_VIEW_ID.exquisite_treasure,
    type: 1,
    title: '玲珑宝藏',
    text: `消耗玲珑币寻宝，每次获得一份宝藏。\n寻宝前请先选择自选奖励，之后可以随时更换。\n每${SURE}次寻宝内必得自选大奖，获得后或活动结束后重新计数。\n累计寻宝次数可领取额外奖励。`,
  },
  {
    refId: Help.odds,
    type: 1,
    title: '奖励概率',
    text: `${oddsText(treasurePrizes)}\n第${SURE}次仍未获得自选大奖时，必得自选大奖。`,
  },
];

export const formulas = {
  linglongTreasureRef,
  linglongTreasureReward: () => milestones(1401, SKILL_TICKET),
  linglongTreasureShop,
  'HelpTipsRef.exquisite-treasure': helpTexts,
} satisfies Formulas;

/**
 * The `.0` stands for the first entry of a reward, which holds the item's id.
 */
export const references: References = [
  ['linglongTreasureRef.reward.0', 'itemRef.id'],
  ['linglongTreasureReward.reward.0', 'itemRef.id'],
  ['linglongTreasureShop.gift', 'shopRef.id'],
  ['linglongTreasureShop.helpId', 'HelpTipsRef.refId'],
];
