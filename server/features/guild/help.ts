/*
 * Lets members of a guild shorten each other's timers. A plea is kept on the guild and passes
 * through `pleasOf` before it is read, which drops what has ended and writes it into the log.
 * Players help by request and are paid up to a daily limit; townsfolk help through the `aid` timer
 * and make pleas of their own in `askBySelf`. For a player the cycle counter holds the true end
 * and the plea a copy, so `help` must write both.
 */
import type { GuildHelpLog } from '#messages/records/guild';
import { contextOf } from '#server/context';
import { type Context, type Feature, refuse, serve, type World } from '#server/feature';
import { type Cost, giveAll } from '#server/items';
import { meanwhile } from '#server/people/meanwhile';
import { residentName } from '#server/people/resident-names';
import { livesThere } from '#server/people/townsfolk';
import { frameOf, type Player, showOf } from '#server/players';
import { tables } from '#server/tables';
import { timer } from '#server/timers';
import { ErrorCodes } from '#startup/error-utils';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { TaskConditionType } from '#state/public-def/tasks';
import { asMember, findGuild, type Guild, guildOf, levelRow, memberOf, playersIn } from './guilds';

/** A timer that the others may shorten. */
interface Plea {
  uid: number;
  /** By its cycle counter. */
  type: number;
  /** Server seconds at which it ends. Of players it is a copy, by which a later timer is told apart. */
  end: number;
  /**
   * Ids in the order in which they helped; `canHelp` keeps each to one entry and the owner out.
   */
  helpers: number[];
}

declare module './guilds' {
  interface Guild {
    pleas?: Plea[];
    helped?: GuildHelpLog[];
  }
}

const { GuildHelpTimesEveryHelp, GuildHelpTime, GuildHelpRewards, GuildHelpRewardTimes } =
  tables.guildParameterRef;
const { Day0_guild_help: HELPED_TODAY, BoxUpgradeEnd } = CycleOperType;

/** Lines that are kept. */
const LINES = 50;

const mostHelps = (guild: Guild) => GuildHelpTimesEveryHelp + levelRow(guild).maximumHelp;
const nameOf = ({ players }: World, id: number) =>
  livesThere(id) ? residentName(id) : (players.find(id)?.info.name ?? '');

/** When the timer ends now: the player may have shortened it himself. */
function endOf({ players, now }: World, { uid, type, end }: Plea): number {
  if (livesThere(uid)) return end;
  // With a copy of 1000, a counter of 900 means that he shortened it himself, and 900 counts. A
  // counter of 5000 belongs to a later timer, so the result is at most `now` and the plea is over.
  // A missing counter gives 0, which is over as well.
  const current = players.find(uid)?.cycles[type] ?? 0;
  // One that ends later is the next timer.
  return current > end ? Math.min(end, now) : current;
}

/** All that still wait, after what has ended has gone into the log. */
function pleasOf(world: World, guild: Guild): Plea[] {
  const waiting = (guild.pleas ?? []).filter(plea => {
    // A plea of somebody who has left the guild is dropped too, and `note` then writes no line for
    // it.
    if (memberOf(guild, plea.uid) && endOf(world, plea) > world.now) return true;
    note(world, guild, plea);
    return false;
  });
  // The result may be another array than the one on the guild, but it holds the same pleas, so a
  // change that `help` makes to one shows in both.
  if (waiting.length !== guild.pleas?.length) guild.pleas = waiting;
  return waiting;
}

function note(world: World, guild: Guild, { uid, type, end, helpers }: Plea): void {
  if (helpers.length === 0 || !memberOf(guild, uid)) return;
  const log = {
    type,
    time: helpers.length * GuildHelpTime,
    nameList: helpers.map(id => nameOf(world, id)),
    stime: Math.min(end, world.now),
  };
  guild.helped = [log, ...(guild.helped ?? [])].slice(0, LINES);
}

const canHelp = (guild: Guild, plea: Plea, id: number): boolean =>
  plea.uid !== id && !plea.helpers.includes(id) && plea.helpers.length < mostHelps(guild);

function help(world: World, plea: Plea, id: number): void {
  plea.helpers.push(id);
  // Starts from the end as it is now, not from the copy. With a copy of 1000, a counter of 900 and
  // 300 seconds a help, the new end is 600; the copy alone would give back the 100 that the owner
  // had saved.
  plea.end = endOf(world, plea) - GuildHelpTime;
  const owner = livesThere(plea.uid) ? undefined : world.players.find(plea.uid);
  if (!owner) return;
  // Must equal `plea.end`: a counter above it would pass for a later timer and end the plea.
  owner.cycles[plea.type] = plea.end;
  contextOf(owner).push('onGuildHelpNotify', {
    type: plea.type,
    time: plea.end,
    name: nameOf(world, id),
  });
}

/** Who helps is paid, but not without end. */
function helpAs(player: Player, guild: Guild, pleas: readonly Plea[], context: Context) {
  // Expects pleas that come from `pleasOf`, since `canHelp` does not look at the time. Refusing
  // comes before the first change.
  const open = pleas.filter(plea => canHelp(guild, plea, player.id));
  if (open.length === 0) refuse('nobody to be helped');
  for (const plea of open) help(context, plea, player.id);
  const count = player.cycles[HELPED_TODAY] ?? 0;
  // If the limit were 20, a player with 18 helps who now helps 5 would be paid for 2, and his
  // count would go to 23. The next time the difference is negative, and `Math.max` makes it 0.
  const paid = Math.max(0, Math.min(open.length, GuildHelpRewardTimes - count));
  player.cycles[HELPED_TODAY] = count + open.length;
  context.count(TaskConditionType.alone_guildHelp, open.length);
  const rewards: Cost[] = paid > 0 ? GuildHelpRewards.map(([itemId, amount]) => [itemId, amount * paid]) : [];
  return { reward: giveAll(player, rewards) };
}

// Townsfolk

/** Seconds until the first of the townsfolk helps, and between two of them. */
const SOON = 8;

/**
 * Each run looks everything up again, as the guild or the plea may be gone by then, and the chain
 * ends when no resident can help. The wait grows with the helpers: if only townsfolk help, they
 * come 8, 24 and 48 seconds after the plea.
 */
const aid = timer(
  'townsfolk help',
  (world, { gid, uid, type }: { gid: number; uid: number; type: number }) => {
    const guild = findGuild(world, gid);
    const plea = guild && pleasOf(world, guild).find(each => each.uid === uid && each.type === type);
    const helpers = plea && guild.members.filter(({ id }) => livesThere(id) && canHelp(guild, plea, id));
    const helper = helpers && world.random.pick(helpers);
    if (!helper) return;
    help(world, plea, helper.id);
    world.after(SOON * (1 + plea.helpers.length), aid, { gid, uid, type });
  },
);

/** So often each of the townsfolk asks for help a day, for so many hours. */
const PLEAS_A_DAY = 0.6;
const HOURS = [2, 3, 5] as const;

function askBySelf(world: World, guild: Guild): void {
  const folk = guild.members.filter(({ id }) => livesThere(id));
  if (folk.length === 0) return;
  // Ten townsfolk make about six pleas a day between them. `at` is the moment of the plea, which
  // can lie well before `now`.
  meanwhile(world, guild, `pleas ${guild.gid}`, folk.length * PLEAS_A_DAY, (at, luck) => {
    const { id } = luck.pick(folk)!;
    const end = at + luck.pick(HOURS) * 3600;
    // Drawn before the check below, so the plea uses up the same draws whether it is kept or not.
    const helpers = folk.filter(other => other.id !== id && luck.next() < 0.15).map(other => other.id);
    // A plea whose time is already over is left out, without a line in the log, and a resident has
    // one plea at a time.
    if (end <= world.now || pleasOf(world, guild).some(({ uid }) => uid === id)) return;
    // Keeps one place free, so that a player still finds something to do: where six may help, five
    // residents at most are entered.
    const helped = helpers.slice(0, mostHelps(guild) - 1);
    guild.pleas = [...(guild.pleas ?? []), { uid: id, type: BoxUpgradeEnd, end, helpers: helped }];
  });
}

/** Members shorten each other's timers. */
export default {
  asked(player, context) {
    const guild = guildOf(context, player);
    if (guild) askBySelf(context, guild);
  },
  needs: Functions.GUILD,
  services: [
    serve('connector.guildHandler.onReqHelpList', (player, _, context) => {
      const guild = guildOf(context, player);
      // Who has no guild gets an empty list here, where the other services refuse him.
      const own = guild ? pleasOf(context, guild).filter(({ uid }) => uid === player.id) : [];
      return { helpList: own.map(({ type }) => type) };
    }),
    serve('connector.guildHandler.onReqHelp', (player, { type }, context) => {
      const { guild } = asMember(context, player);
      if (!tables.guildHelp.some(({ id }) => id === type)) refuse('nothing that others can help with');
      const pleas = pleasOf(context, guild);
      if (pleas.some(plea => plea.uid === player.id && plea.type === type))
        refuse('has asked already', ErrorCodes.guild_help_asked);
      const end = player.cycles[type] ?? 0;
      // A counter that was never set reads as 0 and is refused here as well.
      if (end <= context.now) refuse('no such timer runs');
      guild.pleas = [...pleas, { uid: player.id, type, end, helpers: [] }];
      for (const other of playersIn(context, guild))
        if (other !== player) context.push('onGuildNewHelpNotify', {}, other);
      context.after(SOON, aid, { gid: guild.gid, uid: player.id, type });
      return {};
    }),
    serve('area.guildBaseHandler.onHelpList', (player, _, context) => {
      const { guild } = asMember(context, player);
      // A plea that has all its helpers stays visible to its owner and to those who helped, and
      // disappears for the rest.
      const shown = pleasOf(context, guild).filter(
        plea => plea.uid === player.id || plea.helpers.includes(player.id) || canHelp(guild, plea, player.id),
      );
      return {
        list: shown.map(({ uid, type, helpers }) => {
          const owner = context.players.find(uid)!;
          const showInfo = showOf(owner);
          const { name, head } = showInfo;
          const isHelped = Number(helpers.includes(player.id));
          return {
            uid,
            type,
            help: isHelped,
            hc: helpers.length,
            name,
            head,
            headF: frameOf(owner),
            showInfo,
          };
        }),
      };
    }),
    serve('area.guildBaseHandler.onHelp', (player, { uid, type }, context) => {
      const { guild } = asMember(context, player);
      // At most one plea fits, as neither players nor townsfolk can have two of one type. If it
      // has ended, the list is empty and `helpAs` refuses.
      const pleas = pleasOf(context, guild).filter(plea => plea.uid === uid && plea.type === type);
      return helpAs(player, guild, pleas, context);
    }),
    serve('area.guildBaseHandler.onHelpAll', (player, _, context) => {
      const { guild } = asMember(context, player);
      return helpAs(player, guild, pleasOf(context, guild), context);
    }),
    serve('area.guildBaseHandler.onHelpLog', (player, _, context) => {
      const { guild } = asMember(context, player);
      // Called for its effect: pleas that have ended since the last look enter the log before it
      // is sent.
      pleasOf(context, guild);
      return { list: guild.helped ?? [] };
    }),
  ],
} satisfies Feature;
