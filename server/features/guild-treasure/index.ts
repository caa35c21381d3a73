import { contextOf } from '#server/context';
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { isOnGrounds } from '#server/features/guild/grounds';
import { asMember, type Guild, guildOf, levelRow, playersIn } from '#server/features/guild/guilds';
import { giveAll } from '#server/items';
import { livesThere } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { luckOf } from '#server/random';
import { tables } from '#server/tables';
import { dayNumber, timeOn } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';

/** What players have taken out of the boxes in one round. */
interface Round {
  start: number;
  /** Players, for each box. */
  takers: number[][];
  /** Of how many things out of them the members have heard. */
  told?: number;
}

declare module '#server/features/guild/guilds' {
  interface Guild {
    treasure?: Round;
  }
}

declare module '#server/players' {
  interface Player {
    /** Boxes that he has opened on his last day of hunting. */
    treasures?: { day: number; count: number };
  }
}

const { TreasureHuntTime, TreasureHuntMax, TreasureHuntRewardMax, TreasureHuntRewards } =
  tables.guildParameterRef;

/** Boxes on the grounds. */
const BOXES = 5;

/** Of the townsfolk in a guild, who take part in a round. */
const EAGER = 0.5;

/** Of the activity calendar. */
const ROW = 1;
const { realTime: [[hour = 0, minute = 0] = []] = [] } = tables.ActivitySchedule!.find(
  ({ id }) => id === ROW,
)!;

const startOn = (day: number) => timeOn(day, [hour, minute]);

/** The hunt that is on, or the next one. */
function startOf({ now }: Context): number {
  const today = dayNumber(now);
  const start = startOn(today);
  return now < start + TreasureHuntMax * TreasureHuntTime ? start : startOn(today + 1);
}

/** Nothing between two hunts. */
function roundOf(context: Context, guild: Guild): Round | undefined {
  const begin = startOf(context);
  const passed = context.now - begin;
  if (passed < 0) return undefined;
  const start = begin + Math.floor(passed / TreasureHuntTime) * TreasureHuntTime;
  if (guild.treasure?.start !== start)
    guild.treasure = { start, takers: Array.from({ length: BOXES }, () => []) };
  return guild.treasure;
}

/** How often each box has given something; townsfolk go to one in a round. */
function givenBy(context: Context, guild: Guild, { start, takers }: Round): number[] {
  const given = takers.map(({ length }) => length);
  for (const { id } of guild.members) {
    if (!livesThere(id)) continue;
    const luck = luckOf('treasure', id, start);
    const [box, at] = [luck.below(BOXES), start + luck.below(TreasureHuntTime)];
    if (luck.next() < EAGER && at <= context.now) given[box]!++;
  }
  return given.map(count => Math.min(count, levelRow(guild).treasureRewardMax));
}

/** Members see the boxes empty, whoever opens them. */
function tellGiven(context: Context, guild: Guild, round: Round): void {
  const boxGets = givenBy(context, guild, round);
  const given = boxGets.reduce((sum, count) => sum + count);
  if (given === (round.told ?? 0)) return;
  round.told = given;
  for (const member of playersIn(context, guild)) contextOf(member).push('onGuildBoxInfo', { boxGets });
}

const takenBy = ({ treasures }: Player, { now }: Context): number =>
  treasures?.day === dayNumber(now) ? treasures.count : 0;

/** Boxes stand on the grounds for a while each day, and are there for all members. */
export default {
  asked(player, context) {
    const guild = guildOf(context, player);
    const round = guild && roundOf(context, guild);
    if (round) tellGiven(context, guild, round);
  },
  needs: Functions.GUILD,
  services: [
    serve('area.guildBaseHandler.guildBoxInfo', (player, _, context) => {
      const { guild } = asMember(context, player);
      const round = roundOf(context, guild);
      return {
        startDt: startOf(context),
        getTimes: takenBy(player, context),
        boxGets: round ? givenBy(context, guild, round) : [],
      };
    }),
    serve('area.guildBaseHandler.guildBoxGet', (player, { pos }, context) => {
      const { guild } = asMember(context, player);
      const round = roundOf(context, guild) ?? refuse('no hunt is on');
      const takers = round.takers[pos - 1] ?? refuse('no such box');
      const count = takenBy(player, context) + 1;
      if (!isOnGrounds(player, guild)) refuse('is not there');
      if (takers.includes(player.id)) refuse('has opened it in this round');
      if (count > TreasureHuntRewardMax) refuse('has opened enough today');
      if (givenBy(context, guild, round)[pos - 1]! >= levelRow(guild).treasureRewardMax)
        refuse('the box is empty');
      takers.push(player.id);
      player.treasures = { day: dayNumber(context.now), count };
      tellGiven(context, guild, round);
      const [itemId, amount] = context.random.weighted(TreasureHuntRewards, ([, , weight]) => weight)!;
      return { rewards: giveAll(player, [[itemId, amount]]), getTimes: count };
    }),
  ],
} satisfies Feature;
