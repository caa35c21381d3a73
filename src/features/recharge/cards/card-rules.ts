import { dayNumber, dayStart } from '#startup/game-calendar';
import type { ItemPair } from '#state/public-def/items';
import { PRIVILEGE_CARD_ID, PRIVILEGE_EFFECT } from '#state/public-def/recharge';
import type { CardRow } from '../rows';

// The client and the server go by the same rules.

const { ATTR_ADD, ATTR_ADD_2, ATTR_ADD_3, GUAJI_COUNT, GUAJI_COUNT_2, GUAJI_COUNT_3 } = PRIVILEGE_EFFECT;
const { COPY_SINGLE, COPY_SINGLE_2, COPY_SINGLE_3, COPY_SINGLE_4 } = PRIVILEGE_EFFECT;
const { TIAOZHAN_MAX, TIAOZHAN_MAX_2, TIAOZHAN_MAX_3, TIAOZHAN_MAX_4 } = PRIVILEGE_EFFECT;

/** Effects that come in grades: who asks for the first one means any of them. */
const grades: Readonly<Record<number, readonly number[]>> = {
  [COPY_SINGLE]: [COPY_SINGLE, COPY_SINGLE_2, COPY_SINGLE_3, COPY_SINGLE_4],
  [TIAOZHAN_MAX]: [TIAOZHAN_MAX, TIAOZHAN_MAX_2, TIAOZHAN_MAX_3, TIAOZHAN_MAX_4],
  [GUAJI_COUNT]: [GUAJI_COUNT, GUAJI_COUNT_2, GUAJI_COUNT_3],
  [ATTR_ADD]: [ATTR_ADD, ATTR_ADD_2, ATTR_ADD_3],
};

const { AUTO_FISHING_CARD, AUTO_FISHING_TRY_CARD, MANOR_CARD, RES_CARD } = PRIVILEGE_CARD_ID;

/** Their rewards are taken, and pointed out, where they are used. */
export const cardsElsewhere: ReadonlySet<number> = new Set([
  MANOR_CARD,
  RES_CARD,
  AUTO_FISHING_CARD,
  AUTO_FISHING_TRY_CARD,
]);

type Granting = Pick<CardRow, 'effect'>;

/** Of the cards in force, the highest grade of an effect that one of them grants. */
export function grantedGrade(cards: readonly Granting[], effect: number): number | undefined {
  const asked = grades[effect] ?? [effect];
  return asked.findLast(grade => cards.some(card => card.effect?.includes(grade)));
}

/** When a card runs out, in server seconds. The day of the purchase counts as a whole one. */
export const cardEnd = ({ effectTime }: Pick<CardRow, 'effectTime'>, buyTime: number): number =>
  dayStart(dayNumber(buyTime) + effectTime);

/** Days; what runs longer is called lifelong. */
const FOR_GOOD = 3650;
export const isForGood = ({ effectTime }: Pick<CardRow, 'effectTime'>): boolean => effectTime > FOR_GOOD;

export const dailyRewards = ({ dayRewards = [] }: Pick<CardRow, 'dayRewards'>): ItemPair[] =>
  dayRewards.filter((reward): reward is ItemPair => reward.length > 0);

/** `lastTime` is that of the last claim, 0 for none. */
export const isTakenToday = (lastTime: number, now: number): boolean =>
  lastTime > 0 && dayNumber(lastTime) === dayNumber(now);

/** Days for which lucky bags lie ready, today's among them, until the lifetime card is bought. */
export const bagDays = (since: number, now: number, most: number): number =>
  Math.max(1, Math.min(dayNumber(now) - dayNumber(since), most));
