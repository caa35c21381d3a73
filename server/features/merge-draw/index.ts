/*
 * Sells draws from the boxes of an activity's group. A request passes all its checks before
 * anything is paid; then the prizes are drawn one by one and given together. The record keeps a
 * luck count for each box, which carries over from one request to the next.
 */
import { type BoxDrawRecord, isSure, type PrizeBoxRow } from '#features/merge-draw/rows';
import type { Run } from '#server/activities';
import { type Feature, refuse } from '#server/feature';
import { asOfNow, giveAll, held, pay } from '#server/items';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';

/** Draws at once. */
const SIZES: readonly number[] = [1, 10];

const boxesOf = (group: number) => (tables.activityGenericBoxRef ?? []).filter(box => box.group === group);

/** A special prize comes when it is due, and then counts anew. */
function drawOne({ record, context }: Run<BoxDrawRecord>, box: PrizeBoxRow) {
  const prizes = isSure(record, box) ? box.special : [...box.special, ...box.normal];
  const prize = context.random.weighted(prizes, ([, , share]) => share)!;
  // A normal prize takes a count of 4 to 5, while a special one sets it to 0, even if it came by
  // chance before it was due.
  record.luck[box.id] = box.special.includes(prize) ? 0 : (record.luck[box.id] ?? 0) + 1;
  return prize;
}

/** Boxes to draw from, each with its own prizes and luck. */
export default {
  activities: {
    [ACTIVITY_MODE_TYPE.SELECT_BOX_ACTIVITY]: {
      begin: () => ({ luck: {} }),
      isRed: ({ player, group, record }) =>
        boxesOf(group).some(box => isSure(record, box) && held(player, box.cost![0]) >= box.cost![1]),
      option(run, { opt, boxId, num = 0 }) {
        const { player, group, record, isOver } = run;
        const box = boxesOf(group).find(({ id }) => id === boxId);
        if (opt !== 1 || !box) refuse('no such box');
        if (isOver) refuse('the activity is over');
        if (!SIZES.includes(num)) refuse('not so many at once');
        const [itemId, amount] = box.cost!;
        const consumeItems = pay(player, [itemId, num * amount]);
        // Each draw updates the luck before the next one reads it, so a special prize can fall due
        // in the middle of ten.
        const won = Array.from({ length: num }, () => drawOne(run, box));
        const reward = giveAll(
          player,
          won.map(([prize, count]) => [prize, count]),
        );
        return { data: record, reward, consumeItems: asOfNow(player, consumeItems) };
      },
    },
  },
} satisfies Feature;
