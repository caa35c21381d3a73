/*
 * Runs sprints in which players compete by how much of an item they use. `spent` raises
 * `condition` in the sprints that count the item, and players are ranked by that number. The
 * record of a run also holds the round, the tasks already taken and how often each gift was
 * bought. Gifts are sold in two steps: `price` checks the limit, `deliver` counts the purchase and
 * hands the gift over.
 */
import { stateOf } from '#features/rank-sprint/rounds';
import { type SprintGiftRow, SprintTask } from '#features/rank-sprint/rows';
import { SysActivityRankPromote } from '#features/rank-sprint/sys-activity-rank-promote';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { rechargeType } from '#state/public-def/recharge';
import { TaskState } from '#state/task-progress';
import { runsOf } from '../activities';
import { type Feature, refuse } from '../feature';
import { giveAll } from '../items';
import type { Player } from '../players';
import { awaitPrizes } from '../rank-prizes';
import { tables } from '../tables';
import { isTownsman, peopleAbout } from '../townsfolk';

const sprints = new SysActivityRankPromote(tables);

/**
 * A `buyMax` of this value switches the limit in `price` off.
 */
const NO_LIMIT = -1;
/**
 * Gifts with this `dayLimit` have their count dropped by `renew` on a new day; others keep it for
 * the whole run.
 */
const DAILY = 1;

/** Those that go on and count the use of an item. */
const runsFor = (player: Player, itemId: number) =>
  runsOf(player, ACTIVITY_MODE_TYPE.RANK).filter(
    ({ group, isOver }) => !isOver && sprints.getGroupConfById(group)?.iterm1 === itemId,
  );

const giftOf = (id: number): SprintGiftRow =>
  sprints.giftRef.find(row => row.id === id) ?? refuse('no such gift');

/**
 * The `type` of a gift is the group of the sprint it belongs to, so a gift can be bought only
 * while that sprint goes on.
 */
const runOfGift = (player: Player, { type }: SprintGiftRow) =>
  runsOf(player, ACTIVITY_MODE_TYPE.RANK).find(({ group, isOver }) => !isOver && group === type);

/** Sprints: whoever uses most of an item. */
export default {
  activities: {
    [ACTIVITY_MODE_TYPE.RANK]: {
      // There is no `day` yet, so the first `renew` sets it.
      begin: () => ({ round: 1, condition: 0, taskGets: [], giftTimes: {} }),
      renew({ record, day }) {
        // Without this return, each further call on the same day would wipe the counts and with
        // them the daily limit.
        if (record.day === day) return;
        record.day = day;
        for (const { id, dayLimit } of sprints.giftRef) if (dayLimit === DAILY) delete record.giftTimes[id];
      },
      isRed: ({ group, record }) =>
        sprints.taskRef.some(
          row => row.type === group && stateOf(sprints, row, record) === TaskState.claimable,
        ),
      rankedBy: ({ condition }) => condition,
      // A rank without a row in the table asks for nothing, hence 0.
      leastFor: (group, rank) => sprints.getRankRewardByRank(group, rank)?.condition ?? 0,
      prizeFor: (group, rank) => sprints.getRankRewardByRank(group, rank)?.reward,
      reward({ player, group, record }, type, id) {
        // The group must match too, or a task of another sprint could be claimed through this one.
        const row = sprints.taskRef.find(each => each.id === id && each.type === group);
        if (type !== 1 || !row) refuse('no such task');
        if (stateOf(sprints, row, record) !== TaskState.claimable) refuse('nothing to be taken');
        record.taskGets.push(id);
        // Taking the reward of such a task is what moves the player on, for instance from round 1
        // to 2.
        if (row.task === SprintTask.openRound) record.round++;
        return giveAll(player, row.rewards);
      },
    },
  },
  spent(player, itemId, amount, context) {
    for (const run of runsFor(player, itemId)) {
      // Raised first, so that `awaitPrizes` gets the run with its new count.
      run.record.condition += amount;
      awaitPrizes(run);
    }
    // Others do the same meanwhile, so that there is somebody to compete with.
    const [rival] = isTownsman(player) ? [] : peopleAbout(context, player);
    // The rival's record is raised directly and not through `spent`, so one use cannot set off a
    // chain of rivals. If a player uses 5, the rival gains 5 as well in the sprints he has for
    // that item.
    for (const run of rival ? runsFor(rival, itemId) : []) run.record.condition += amount;
  },
  goods: {
    [rechargeType.activityRank]: {
      price(player, { typeId }) {
        const gift = giftOf(typeId);
        const run = runOfGift(player, gift) ?? refuse('no such activity runs');
        const bought = run.record.giftTimes[gift.id] ?? 0;
        // With a `buyMax` of 3, counts of 0, 1 and 2 pass and 3 is refused.
        if (gift.buyMax !== NO_LIMIT && bought >= gift.buyMax) refuse('no more of it');
        return tables.recharge.find(({ id }) => id === gift.price) ?? refuse('no price');
      },
      deliver(player, { typeId }) {
        const gift = giftOf(typeId);
        // The sprint may have ended since the player has paid.
        const { giftTimes } = runOfGift(player, gift)?.record ?? {};
        // Where no sprint runs any more there is nothing to count in, but the gift is still given
        // below.
        if (giftTimes) giftTimes[gift.id] = (giftTimes[gift.id] ?? 0) + 1;
        return giveAll(player, gift.rewards);
      },
    },
  },
} satisfies Feature;
