/*
 * Computes four tables from short rules instead of storing their rows: vouchers for levels
 * reached, gifts for days checked in, previews of functions that open later, and the buttons those
 * previews belong to. The last two hang together through `buttons`, whose order gives both the ids
 * of the path rows and the numbers by which previews refer to them. Names and opening conditions
 * of the previews come from the function table, so they follow it when it changes.
 */
import type { PreviewPathRow, PreviewRow } from '#features/activities/rows';
import type { LevelAwardRow } from '#features/level-welfare/sys-level-welfare';
import type { CheckinRow } from '#features/pavilion/rows';
import { FunctionOpenId } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import type { Formulas } from './formulas';
import { levels, MAX_LEVEL } from './growth';
import { readTables } from './read-tables';
import type { References } from './references';

const { ItemIdBox, ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold, ItemIdGoldEx, ItemIdSpeedUp } =
  ItemIdStatic;

/**
 * Row 3, for example, is for level 30 and gives Math.ceil(3 / 2) = 2 vouchers. MAX_LEVEL divided
 * by this is the number of rows, so it should come out whole.
 */
const LEVELS_APART = 10;

/** Vouchers, of which each stands for a yuan. */
const LvWelfareAwardRef = (): LevelAwardRow[] =>
  levels(MAX_LEVEL / LEVELS_APART).map(id => ({
    id,
    LV: id * LEVELS_APART,
    award: [ItemIdGoldEx, Math.ceil(id / 2)],
  }));

/** Days of the rounds. */
const ROUNDS = [7, 10, 14];

/** The usual gifts take turns; a round ends with vouchers. */
function ContinuousCheckinRef(): CheckinRow[] {
  const gifts = [
    [ItemIdBox, 20],
    [ItemIdSpeedUp, 2],
    [ItemIdGold, 30],
    [ItemIdExtractSkill, 1],
    [ItemIdExtractPet, 1],
  ] as const;
  return ROUNDS.flatMap((length, i) =>
    levels(length).map((days): CheckinRow => {
      // Days count from 1, so day 1 takes the first gift and day 6 starts over with it: (6 - 1) %
      // 5 = 0.
      const [itemId, amount] = gifts[(days - 1) % gifts.length]!;
      const isLast = days === length;
      // Later rounds multiply the usual amounts: day 3 of round 2 gives 30 * 2 = 60 gold. Vouchers
      // grow by one a round instead, so the three rounds end with 2, 3 and 4.
      return { stage: i + 1, days, gift: [isLast ? [ItemIdGoldEx, 2 + i] : [itemId, amount * (i + 1)]] };
    }),
  );
}

/** Functions that are announced, in the order in which they open, with their buttons on the home screen. */
const announced: readonly [FunctionOpenId, icon: string, button: string][] = [
  [FunctionOpenId.openid_700002, 'emoji/clipboard', 'quest_node'],
  [FunctionOpenId.openid_169001, 'emoji/magic-wand', 'summon_node'],
  [FunctionOpenId.openid_10030, 'emoji/crossed-swords', 'skill_enter'],
  [FunctionOpenId.openid_160001, 'emoji/shopping-cart', 'shop_node'],
  [FunctionOpenId.openid_10050, 'emoji/fox', 'pet_node'],
  [FunctionOpenId.openid_10001, 'part/swordsman', 'hero_enter'],
  [FunctionOpenId.openid_300001, 'emoji/castle', 'dungeon_enter'],
  [FunctionOpenId.openid_300005, 'emoji/crystal-ball', 'dungeon_enter'],
  [FunctionOpenId.openid_300004, 'emoji/busts-in-silhouette', 'dungeon_enter'],
];

/** All ids are equally long: whether one is claimed is looked up in the text of all that are. */
const FIRST_PREVIEW = 1101;

/**
 * A set keeps the order of first appearance, so the three functions behind `dungeon_enter` share
 * one place, the seventh. Reordering `announced` can therefore change the ids of the path rows.
 */
const buttons = [...new Set(announced.map(([, , button]) => button))];

function systemForecastRef(): PreviewRow[] {
  const functions = readTables().FunctionOpenRef;
  return announced.map(([functionId, icon, button], i) => {
    // Each announced function needs a row in FunctionOpenRef; without one, this destructuring
    // throws.
    const { name, open, openTips } = functions.find(({ refId }) => refId === functionId)!;
    // The first preview gets id 1101 and 20 gold, the ninth 1109 and 100 gold. `animationPath` is
    // the Id of the button's row in `systemForecastPathRef`, written as text; both add 1 to the
    // same index and must change together.
    return {
      ...{
        Id: FIRST_PREVIEW + i,
        name,
        icon,
        effectName: openTips,
        eventConfig: open?.map(each => [...each]),
      },
      ...{ rewards: [ItemIdGold, 20 + 10 * i], animationPath: `${buttons.indexOf(button) + 1}` },
    };
  });
}

const systemForecastPathRef = (): PreviewPathRow[] => buttons.map((name, i) => ({ Id: i + 1, name }));

export const formulas = {
  LvWelfareAwardRef,
  ContinuousCheckinRef,
  systemForecastRef,
  systemForecastPathRef,
} satisfies Formulas;

export const references: References = [
  ['LvWelfareAwardRef.award.0', 'itemRef.id'],
  ['systemForecastRef.rewards.0', 'itemRef.id'],
];
