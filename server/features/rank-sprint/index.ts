/*
 * Runs sprints in which players and residents are ranked by how much of an item they use. A
 * player's `condition` grows through `spent`, while a resident's is computed from how often he
 * does it and what the first place asks for. The record of a run also keeps the round, the tasks
 * taken and the gifts bought. A gift passes through `price` when it is ordered and `deliver` when
 * it is handed over, and the two may fall on different days.
 */
import { stateOf } from '#features/rank-sprint/rounds';
import { type SprintGiftRow, SprintTask } from '#features/rank-sprint/rows';
import { SysActivityRankPromote } from '#features/rank-sprint/sys-activity-rank-promote';
import { runsOf } from '#server/activities';
import { awaitPrizes } from '#server/activities/rank-prizes';
import { type Feature, refuse } from '#server/feature';
import { giveAll } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { dayNumber } from '#startup/game-calendar';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { rechargeType } from '#state/public-def/recharge';
import { TaskState } from '#state/task-progress';

const sprints = new SysActivityRankPromote(tables);

const NO_LIMIT = -1;
const DAILY = 1;

/** So often the keenest residents do it in a run: they get as far as the first place asks for, and hardly further. */
const KEENEST = 300;

/**
 * Used both as the threshold of a rank and, for rank 1, as the scale for residents; 0 where the
 * table has no such rank.
 */
const leastFor = (group: number, rank: number) => sprints.getRankRewardByRank(group, rank)?.condition ?? 0;

/** Those that go on and count the use of an item. */
function runsFor(player: Player, itemId: number) {
  const groups = sprints.groupRef.filter(({ iterm1 }) => iterm1 === itemId).map(({ id }) => id);
  // An item that no sprint counts ends here, before the player's runs are looked up.
  if (groups.length === 0) return [];
  return runsOf(player, ACTIVITY_MODE_TYPE.RANK).filter(
    ({ group, isOver }) => !isOver && groups.includes(group),
  );
}

const giftOf = (id: number): SprintGiftRow =>
  sprints.giftRef.find(row => row.id === id) ?? refuse('no such gift');

/**
 * `price` leaves `orderedAt` out, whereas `deliver` passes it to look for the run by the time of
 * the order.
 */
const runOfGift = (player: Player, { type }: SprintGiftRow, orderedAt?: number) =>
  runsOf(player, ACTIVITY_MODE_TYPE.RANK, orderedAt).find(({ group, isOver }) => !isOver && group === type);

/** Sprints: whoever uses most of an item. */
export default {
  activities: {
    [ACTIVITY_MODE_TYPE.RANK]: {
      begin: () => ({ round: 1, condition: 0, taskGets: [], giftTimes: {} }),
      renew({ record, day }) {
        // The counts may be cleared only once a day; clearing on each call would lift the limit of
        // daily gifts.
        if (record.day === day) return;
        record.day = day;
        for (const { id, dayLimit } of sprints.giftRef) if (dayLimit === DAILY) delete record.giftTimes[id];
      },
      isRed: ({ group, record }) =>
        sprints.taskRef.some(
          row => row.type === group && stateOf(sprints, row, record) === TaskState.claimable,
        ),
      rankedBy: ({ condition }) => condition,
      // If the first place asks for 1000, 150 times give 150 * 1000 / 300 = 500, and 300 times
      // give exactly 1000. Fractions are cut off, and without a row for rank 1 all residents stay
      // at 0.
      ofResidents: (times, group) => Math.floor((times * leastFor(group, 1)) / KEENEST),
      leastFor,
      prizeFor: (group, rank) => sprints.getRankRewardByRank(group, rank)?.reward,
      reward({ player, group, record }, type, id) {
        // Ids are looked up within the group of this run, so tasks of other sprints are refused.
        const row = sprints.taskRef.find(each => each.id === id && each.type === group);
        if (type !== 1 || !row) refuse('no such task');
        if (stateOf(sprints, row, record) !== TaskState.claimable) refuse('nothing to be taken');
        record.taskGets.push(id);
        // The round rises when the reward is taken, not when the task is fulfilled.
        if (row.task === SprintTask.openRound) record.round++;
        return giveAll(player, row.rewards);
      },
    },
  },
  spent(player, itemId, amount) {
    for (const run of runsFor(player, itemId)) {
      // Comes before `awaitPrizes`, which is handed the run with the new count.
      run.record.condition += amount;
      awaitPrizes(run);
    }
  },
  goods: {
    [rechargeType.activityRank]: {
      price(player, { typeId }) {
        const gift = giftOf(typeId);
        const run = runOfGift(player, gift) ?? refuse('no such activity runs');
        // A gift has no entry until it is first bought, or after `renew` has dropped it.
        const bought = run.record.giftTimes[gift.id] ?? 0;
        // A `buyMax` of 2 lets the first two purchases through and refuses the third.
        if (gift.buyMax !== NO_LIMIT && bought >= gift.buyMax) refuse('no more of it');
        return tables.recharge.find(({ id }) => id === gift.price) ?? refuse('no price');
      },
      deliver(player, { typeId, orderedAt }, { now }) {
        const gift = giftOf(typeId);
        // The sprint, or the day for which the gift is limited, may have ended since it was ordered.
        const { giftTimes } = runOfGift(player, gift, orderedAt)?.record ?? {};
        // The limit of a daily gift belongs to the day of the order. One ordered yesterday and
        // delivered today must not use up today's purchases.
        const isToday = dayNumber(orderedAt) === dayNumber(now);
        // A gift without a daily limit counts whatever the day, as long as its sprint is found and
        // not over.
        if (giftTimes && (isToday || gift.dayLimit !== DAILY))
          giftTimes[gift.id] = (giftTimes[gift.id] ?? 0) + 1;
        // Given even when nothing was counted, since neither the end of the sprint nor that of the
        // day cancels an order.
        return giveAll(player, gift.rewards);
      },
    },
  },
} satisfies Feature;
