/*
 * Runs the path of tasks, gifts and weekly rewards that is tied to the age of the player's area.
 * The day of the area decides which tasks are set, which gifts can be had and which weekly reward
 * is due. Task progress lives in `taskStatus`, while `growth` holds how many gifts were handed
 * over and which weekly rewards were paid. Free gifts come by a service and paid ones through
 * `goods`, but both pass `giftFor` first and are counted by `handOver`.
 */
import { serverDay } from '#server/areas';
import { contextOf } from '#server/context';
import { type Feature, refuse, serve } from '#server/feature';
import { giveAll } from '#server/items';
import { needOpen } from '#server/open-functions';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { beginTasks, endTasks, isTaskLeft } from '#server/tasks';
import { Functions } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import { TaskState, taskProgress } from '#state/task-progress';

declare module '#server/players' {
  interface Player {
    growth: {
      /** How often he has taken or bought each gift. */
      gifts: Record<number, number>;
      /** The rewards for finished tasks that he has. */
      stages: number[];
    };
  }
}

const WEEK = 7;

/**
 * The `type` of a row is the day on which its task begins.
 */
const dayOf = new Map(tables.OpenactivityTaskRef.map(({ taskId, type }) => [taskId, type]));
const taskRows = tables.taskRef.filter(({ taskid }) => dayOf.has(taskid));
const lastDay = Math.max(...dayOf.values());

const today = (player: Player) => serverDay(player, contextOf(player));

/** Of the days of this week up to today; nothing once the path has ended. */
function tasksOfWeek(player: Player) {
  const day = today(player);
  // Days count from 1, hence the shift by one: day 7 gives 7 * 0 + 1 = 1 and still belongs to the
  // first week, day 8 gives 7 * 1 + 1 = 8.
  const monday = WEEK * Math.floor((day - 1) / WEEK) + 1;
  const isSet = (taskDay: number) => taskDay >= monday && taskDay <= day;
  // `taskRows` holds just the tasks that have an entry in `dayOf`, so the lookup finds a day for
  // each.
  return day > lastDay ? [] : taskRows.filter(({ taskid }) => isSet(dayOf.get(taskid)!));
}

const statusOf = ({ info }: Player, taskId: number) => info.taskStatus?.[taskId] ?? 0;

/** By task, as the client has it: 1 can be claimed, 2 is claimed, and the others are missing. */
function finishedTasks(player: Player): Record<number, number> {
  // Goes over the tasks of the whole path, not of this week alone, so callers that need the week
  // must filter.
  const states = taskRows.map(row => [row.taskid, taskProgress(row, statusOf(player, row.taskid)).state]);
  return Object.fromEntries(states.filter(([, state]) => state !== TaskState.running));
}

/** As the client has it, in JSON texts. */
function growthOf(player: Player) {
  // Lists every task, with 0 for one that has no status yet.
  const progress = Object.fromEntries(taskRows.map(({ taskid }) => [taskid, statusOf(player, taskid)]));
  const { gifts, stages: rewards } = player.growth;
  const chongchi = JSON.stringify({ task: finishedTasks(player), progress, rewards });
  return { kaifu: JSON.stringify(gifts), chongchi };
}

/**
 * The one check for free and paid gifts alike: the path is open, the gift exists, its day has come
 * and its limit is not reached. A gift stays on offer after its day, so one of day 3 can still be
 * had on day 5, up to the last day of the path.
 */
function giftFor(player: Player, id: number) {
  needOpen(player, Functions.GROWTH_GIFTS);
  const row = tables.activityGiftRef.find(each => each.id === id) ?? refuse('no such gift');
  const day = today(player);
  if (row.type > day || day > lastDay) refuse('not offered today');
  if ((player.growth.gifts[id] ?? 0) >= row.buyMax) refuse('no more of it');
  return row;
}

/**
 * Must run once for each gift given, because `giftFor` compares this count with `buyMax`.
 */
function handOver({ growth }: Player, id: number): void {
  growth.gifts[id] = (growth.gifts[id] ?? 0) + 1;
}

/** Tasks, gifts and rewards of the first days of an area. */
export default {
  begin(player) {
    player.growth ??= { gifts: {}, stages: [] };
  },
  newDay(player, { push }) {
    push('onTaskUpdate', { taskStatus: beginTasks(player) });
  },
  playerInfo: growthOf,
  tasks: tasksOfWeek,
  goods: {
    [rechargeType.kaifuGift]: {
      price(player, { typeId }) {
        // The second entry of `cost` is the id of a row in `recharge`. Above 0 it also closes the
        // free route in `buyGiftPack`.
        const price = giftFor(player, typeId).cost[1];
        return tables.recharge.find(({ id }) => id === price) ?? refuse('not for money');
      },
      deliver(player, { typeId }) {
        // Counted on delivery and not in `price`, so that asking for the price uses up nothing.
        handOver(player, typeId);
        return giveAll(player, tables.activityGiftRef.find(({ id }) => id === typeId)?.rewards ?? []);
      },
    },
  },
  needs: Functions.GROWTH_PATH,
  services: [
    serve('connector.giftPackHandler.getKaifuGiftPackInfo', growthOf),
    serve('connector.giftPackHandler.getTaskReward', (player, { uid }) => {
      // Filters the rows and not the requested ids, so a doubled id yields a single row.
      const rows = tasksOfWeek(player).filter(row => uid.includes(row.taskid) && isTaskLeft(player, row));
      // Fewer rows than ids means that some id was doubled, unknown or not claimable: [5, 5] gives
      // 1 < 2. The whole request is refused then, before anything is paid.
      if (rows.length === 0 || rows.length < uid.length) refuse('no such task');
      return { rewards: endTasks(player, rows).rewards };
    }),
    serve('connector.giftPackHandler.buyGiftPack', (player, { uid }) => {
      const { cost, rewards } = giftFor(player, uid);
      if (cost[1] > 0) refuse('only for money');
      handOver(player, uid);
      return { rewards: giveAll(player, rewards) };
    }),
    serve('connector.giftPackHandler.getMaxReward', (player, { uid }) => {
      const row = tables.openActivityRewardRef.find(({ id }) => id === uid) ?? refuse('no such reward');
      // Both ends belong to the range.
      const [from, to] = row.day;
      const day = today(player);
      if (day < from || day > to) refuse('not this week');
      if (player.growth.stages.includes(uid)) refuse('taken already');
      const finished = finishedTasks(player);
      // Only this week's tasks up to today count. Those already claimed do too, since
      // `finishedTasks` leaves out just the running ones.
      if (tasksOfWeek(player).filter(({ taskid }) => finished[taskid]).length < row.condit)
        refuse('not reached');
      player.growth.stages.push(uid);
      return { rewards: giveAll(player, row.rewards) };
    }),
  ],
} satisfies Feature;
