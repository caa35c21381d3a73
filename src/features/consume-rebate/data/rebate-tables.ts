/*
 * Builds the tables of payment rewards from formulas instead of listing them by hand. Each
 * function returns the rows of one table, formulas gathers them under the table names, and
 * references names the columns whose ids must exist in other tables.
 */
import type { ContinuousExpense, DailyExpenseStep, ExpenseRow } from '#features/activities/rows';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import { levels, tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdBox, ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold, ItemIdSpeedUp } = ItemIdStatic;

const GROUP = 1;
const WEEK = 7;

/**
 * Alternates the two tickets: odd places give the skill one, even places, 0 included, the pet one.
 */
const ticketOf = (place: number) => (place % 2 === 1 ? ItemIdExtractSkill : ItemIdExtractPet);

/** Each further day in a row is worth more, and the last of each week much more. */
const continuousExpense = (): ContinuousExpense[] =>
  levels(4 * WEEK).map(day => {
    // The first day of the week that this day falls in: for day 10 it is 10 - (9 % 7) = 8, so the
    // group is 8 to 14.
    const first = day - ((day - 1) % WEEK);
    const isLast = day % WEEK === 0;
    return {
      group: [first, first + WEEK - 1],
      day,
      reward: [isLast ? [ItemIdGold, tidy(60 * day ** 0.6)] : [ticketOf(day), 1 + Math.ceil(day / 5)]],
    };
  });

/**
 * Day 3 brings gold and 1 + ceil(3 / 2) = 3 skill tickets.
 */
const everydayExpense = (): ExpenseRow[] =>
  levels(WEEK).map(day => ({
    id: GROUP,
    index: day,
    condition: day,
    reward: [
      [ItemIdGold, tidy(20 * day ** 0.7)],
      [ticketOf(day), 1 + Math.ceil(day / 2)],
    ],
  }));

/**
 * The ticket goes by i, which starts at 0, and not by index: the step of 30 gives ceil(30 / 12) =
 * 3 pet tickets.
 */
const sevenExpense = (): ExpenseRow[] =>
  [30, 68, 128, 256, 512, 1024].map((condition, i) => ({
    id: GROUP,
    index: i + 1,
    condition,
    reward: [
      [ItemIdGold, tidy(2 * condition)],
      [ticketOf(i), Math.ceil(condition / 12)],
    ],
  }));

/**
 * The name is built from the condition, so text and threshold cannot drift apart. Speed-ups grow
 * by one a step, from 2 at the first to 8 at the seventh.
 */
const perpetualEverydayExpense = (): DailyExpenseStep[] =>
  [6, 30, 68, 128, 198, 328, 648].map((condition, i) => ({
    id: i + 1,
    name: `今日累计充值${condition}元`,
    condition,
    jumpId: Functions.GOLD_SHOP,
    reward: [
      [ItemIdGold, tidy(2 * condition)],
      [ItemIdSpeedUp, 2 + i],
      [ItemIdBox, tidy(15 * condition ** 0.5)],
    ],
  }));

/** What payments bring by their days and sums. */
export const formulas = {
  continuousExpense,
  everydayExpense,
  sevenExpense,
  perpetualEverydayExpense,
} satisfies Formulas;

/**
 * Rewards are pairs of item and amount, so position 0 holds the item id.
 */
export const references: References = [
  ['continuousExpense.reward.0', 'itemRef.id'],
  ['everydayExpense.reward.0', 'itemRef.id'],
  ['sevenExpense.reward.0', 'itemRef.id'],
  ['perpetualEverydayExpense.reward.0', 'itemRef.id'],
  ['perpetualEverydayExpense.jumpId', 'FunctionOpenRef.refId'],
];
