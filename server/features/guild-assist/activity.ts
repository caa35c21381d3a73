import { contextOf } from '#server/context';
import { type Context, type Feature, refuse, serve, type World } from '#server/feature';
import { asMember, type Guild, guildOf, playersIn } from '#server/features/guild/guilds';
import { giveAll } from '#server/items';
import { livesThere } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { luckOf } from '#server/random';
import { tables } from '#server/tables';
import { beginTasks, forgetTasks } from '#server/tasks';
import { DAY, dayNumber, dayStart } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';

declare module '#server/features/guild/guilds' {
  interface Guild {
    /** Points of its players on one day, by their ids. */
    activity?: { day: number; points: Record<number, number> };
    /** The same of the last day before, with those of the townsfolk. */
    activityBefore?: { day: number; points: Record<number, number> };
  }
}

declare module '#server/players' {
  interface Player {
    guildTasks?: {
      /** On which he got them. */
      day: number;
      /** Rewards for the activity of his guild that he has claimed. */
      claimed: number[];
    };
  }
}

/** Points that the keenest of the townsfolk collect in a day. */
const MOST = 120;

const tasks = tables.taskRef.filter(({ type }) => type === TaskType.guildAssist);

/** What a resident brings his guild on a day; on this one as far as it has come. */
function pointsOf(id: number, day: number, now: number): number {
  const share = Math.min(1, Math.max(0, (now - dayStart(day)) / DAY));
  return Math.floor(MOST * luckOf('guild activity', id, day).next() * share);
}

/** With those of the townsfolk. */
function pointsOn({ now }: World, { members, activity }: Guild, day: number): Record<number, number> {
  const ofPlayers = activity?.day === day ? activity.points : {};
  const folk = members.filter(({ id }) => livesThere(id));
  return { ...Object.fromEntries(folk.map(({ id }) => [id, pointsOf(id, day, now)])), ...ofPlayers };
}

const sum = (points: Record<number, number>) =>
  Object.values(points).reduce((total, each) => total + each, 0);

/** Keeps what the day before has brought, once it is over. */
function turnDay(world: World, guild: Guild): void {
  const today = dayNumber(world.now);
  if (guild.activity?.day === today) return;
  const day = today - 1;
  guild.activityBefore = { day, points: pointsOn(world, guild, day) };
  guild.activity = { day: today, points: {} };
}

function activityToday(world: World, guild: Guild): number {
  turnDay(world, guild);
  return sum(pointsOn(world, guild, dayNumber(world.now)));
}

/** By member. */
export function activityYesterday(world: World, guild: Guild): Record<number, number> {
  turnDay(world, guild);
  return guild.activityBefore!.points;
}

export const totalYesterday = (world: World, guild: Guild): number => sum(activityYesterday(world, guild));

/** Whoever has come on another day than today has new tasks. */
function renew(player: Player, { now }: World): void {
  const day = dayNumber(now);
  if (player.guildTasks?.day === day) return;
  player.guildTasks = { day, claimed: [] };
  forgetTasks(player, tasks);
}

const claimedBy = ({ guildTasks }: Player) => guildTasks?.claimed ?? [];

function claim(player: Player, id: number, context: Context) {
  const { guild } = asMember(context, player);
  const row = tables.guildActivityRef.find(each => each.id === id) ?? refuse('no such reward');
  if (claimedBy(player).includes(id)) refuse('has been claimed');
  if (activityToday(context, guild) < row.value) refuse('the guild is not so far');
  player.guildTasks!.claimed.push(id);
  return { rewards: giveAll(player, [row.reward]) };
}

/** What members do each day to make their guild active. */
export default {
  begin(player, context) {
    renew(player, context);
    player.info.taskConditions = { ...player.info.taskConditions, [TaskConditionType.system_login]: 1 };
  },
  dayOver: renew,
  newDay: player => void beginTasks(player),
  tasks: (player, context) => (guildOf(context, player) ? tasks : []),
  /** They come with the guild. */
  answered(player, context) {
    const isNew =
      player.guildId && tasks.some(({ taskid }) => player.info.taskStatus?.[taskid] === undefined);
    if (isNew) context.push('onTaskUpdate', { taskStatus: beginTasks(player) });
  },
  taskDone(player, { taskid }, context) {
    const row = tasks.find(each => each.taskid === taskid);
    const guild = row && guildOf(context, player);
    if (!guild) return;
    turnDay(context, guild);
    const { points } = guild.activity!;
    points[player.id] = (points[player.id] ?? 0) + (row.activeCoin ?? 0);
    const totalScore = activityToday(context, guild);
    for (const other of playersIn(context, guild))
      contextOf(other).push('onGuildActiveScore', { totalScore });
  },
  needs: Functions.GUILD_BARGAIN,
  services: [
    serve('connector.guildPlayerHandler.onScoreDetail', (player, _, context) => {
      const { guild } = asMember(context, player);
      const list = Object.fromEntries(claimedBy(player).map(id => [id, 1]));
      return { totalScore: activityToday(context, guild), list };
    }),
    serve('connector.guildPlayerHandler.onGetScoreReward', (player, { id }, context) =>
      claim(player, id, context),
    ),
  ],
} satisfies Feature;
