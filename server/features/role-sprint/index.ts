/*
 * Hands out gifts for conditions that a player meets, where a gift with a positive `max` can run
 * out within his area. The counts of taken gifts are shared by area, and both the claims of
 * players and a repeating timer raise them through `take`, which then tells the players who are
 * here. What a player has claimed himself is kept in the `rewardrecord` of his own record.
 */
import { contextOf } from '#server/context';
import { type Feature, refuse, type World } from '#server/feature';
import { giveAll } from '#server/items';
import { shared } from '#server/shared';
import { tables } from '#server/tables';
import { meets } from '#server/tasks';
import { timer } from '#server/timers';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';

const { ROLE_SPRINT } = ACTIVITY_MODE_TYPE;

/** Seconds from one of the townsfolk who get a gift to the next. */
const RIVAL = 600;

const gifts = tables.rolesSprintTaskRef ?? [];
const limited = gifts.filter(({ max }) => max > 0);

/** How many players have each gift that not all can have. */
const places = shared('places of the role sprint', (world, area) => {
  // The clock of the rivals starts together with the counts, and `rival` sets it again after each
  // gift it takes.
  world.after(RIVAL, rival, area);
  return { taken: {} as Record<number, number> };
});

type Area = Parameters<typeof places>[1];

/** Others get there too; they leave half of the places to the players. */
const rival = timer('a rival of the role sprint', (world, area: Area) => {
  const { taken } = places(world, area);
  // With a `max` of 10 a rival may still take at 4 taken, but not at 5. Claims of players count
  // here too, so they can close a gift to rivals sooner.
  const open = limited.filter(({ id, max }) => (taken[id] ?? 0) < max / 2);
  const gift = world.random.pick(open);
  // The timer is not set again once nothing is open: counts only rise, so no gift would open
  // later.
  if (!gift) return;
  take(world, area, gift.id);
  world.after(RIVAL, rival, area);
});

const noticeOf = (world: World, area: Area) => ({
  activityId: tables.ActivityCommon?.find(({ modelId }) => modelId === ROLE_SPRINT)?.id,
  msg: JSON.stringify(places(world, area).taken),
});

function take(world: World, area: Area, giftId: number): void {
  const { taken } = places(world, area);
  taken[giftId] = (taken[giftId] ?? 0) + 1;
  const notice = noticeOf(world, area);
  for (const player of world.players.ofArea(area.serverId))
    if (world.isHere(player)) contextOf(player).push('pushActivityDetail', notice);
}

/** Gifts for what new heroes reach, some of them for the first ones only. */
export default {
  activities: {
    [ROLE_SPRINT]: {
      begin: () => ({ rewardrecord: [] }),
      // Passes for a gift that is not claimed yet, whose condition is met and which has places
      // left, as `option` demands. A `max` of 0 or less means no limit.
      isRed: ({ player, context, record }) =>
        gifts.some(
          ({ id, condition, max }) =>
            !record.rewardrecord.includes(id) &&
            meets(player, condition[0]) &&
            (max <= 0 || (places(context, player).taken[id] ?? 0) < max),
        ),
      asked: ({ player, context }) => context.push('pushActivityDetail', noticeOf(context, player)),
      // `index` is the id of a gift, not its position in the list.
      option({ player, context, record, isOver }, { index = 0 }) {
        const gift = gifts.find(({ id }) => id === index);
        if (!gift || isOver) refuse('no such gift');
        if (record.rewardrecord.includes(index)) refuse('he has it');
        if (!meets(player, gift.condition[0])) refuse('not reached yet');
        if (gift.max > 0) {
          // Everything that `option` itself refuses comes before `take`, so such a request uses up
          // no place. With a `max` of 3, the claim that finds 3 taken is too late.
          if ((places(context, player).taken[index] ?? 0) >= gift.max) refuse('others were faster');
          take(context, player, index);
        }
        record.rewardrecord.push(index);
        return { rewardrecord: record.rewardrecord, reward: giveAll(player, gift.reward) };
      },
    },
  },
} satisfies Feature;
