import { DAY, dayNumber } from '#startup/game-calendar';
import type { Run } from '../activities';
import { isTownsman, townsfolkOf } from './townsfolk';

/** How often the townsfolk do each day what an activity counts. With each run others of them are the keenest. */
const habits = [102, 70, 52, 28, 12, 7];

/** So that there is somebody to compete with: each gets the record of somebody who has done it so often. */
export function letOthersPlay<Record extends object>(
  { player, context, times: { actId, openTime, endTime } }: Run<Record>,
  recordOf: (times: number) => Record,
): void {
  if (isTownsman(player)) return;
  const days = (Math.min(context.now, endTime) - openTime) / DAY;
  for (const [i, rival] of townsfolkOf(context, player).entries()) {
    const habit = habits[(i + dayNumber(openTime)) % habits.length]!;
    const record = recordOf(Math.floor(days * habit));
    rival.activities = { ...rival.activities, [actId]: { openTime, record } };
  }
}
