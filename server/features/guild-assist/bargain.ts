/*
 * Keeps one pack of goods for a guild and day, whose price falls as members help and which players
 * buy at the price of the moment. bargainOf makes the pack when it is first looked at, from the
 * wishes of the members and the guild's activity of the day before, and a look on another day
 * replaces it. Helps of players and townsfolk alike go through cut, which changes the shared
 * price, and then tell, which needs the pack to exist already. Marks in player.cycles hold a
 * player to one help and one purchase.
 */
import type { BargainHelp } from '#messages/records/guild-assist';
import { contextOf } from '#server/context';
import { type Context, type Feature, refuse, serve, type World } from '#server/feature';
import { asMember, type Guild, guildOf, playersIn } from '#server/features/guild/guilds';
import { giveAll, pay } from '#server/items';
import { meanwhile } from '#server/people/meanwhile';
import { residentName } from '#server/people/resident-names';
import { livesThere } from '#server/people/townsfolk';
import { type Player, showOf } from '#server/players';
import { luckOf, type Random } from '#server/random';
import { tables } from '#server/tables';
import { ErrorCodes } from '#startup/error-utils';
import { dayNumber } from '#startup/game-calendar';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';
import { activityYesterday, totalYesterday } from './activity';

/** The pack of a day, and what members have taken off its price. */
interface Bargain {
  day: number;
  /** Goods by their ids, 0 for an empty place. */
  select: number[];
  totalPrice: number;
  /**
   * Equals totalPrice less the cuts in helps; cut changes both together.
   */
  curPrice: number;
  helps: BargainHelp[];
  buyers: number[];
  /** How many members wanted each of the goods. */
  wishes: Record<number, number>;
}

declare module '#server/features/guild/guilds' {
  interface Guild {
    bargain?: Bargain;
  }
}

declare module '#server/players' {
  interface Player {
    /** Goods that he wants in his guild's pack. */
    packWishes?: number[];
  }
}

const {
  Day0_GuildActive_Buy: BOUGHT,
  Day0_GuildActive_Help: HELPED,
  Day0_GuildActive_Target: HELPED_GUILD,
} = CycleOperType;
const { GuildActiveRewardUnlock, GuildActiveHelpMax } = tables.guildParameterRef;
const goods = tables.guildPriceItemRef;

/** So many goods each member wants. */
const WISHES = 4;
/** Share of the full price that is left when all have helped. */
const LEAST = 0.1;

/**
 * Goods with baseReward 1 are in the pack anyway, so nobody can wish for them. Of the conditions
 * just the guild level is understood: one of another type keeps its goods locked.
 */
const fits = ({ level }: Guild, { condition, baseReward }: (typeof goods)[number]): boolean =>
  baseReward !== 1 &&
  (!condition || (condition[0] === TaskConditionType.value_guildLevel && level >= condition[1]!));

/** Townsfolk want something else each day. */
function wishesOf(guild: Guild, id: number, day: number): number[] {
  const luck = luckOf('wishes', id, day);
  const open = goods.filter(row => fits(guild, row)).map(row => row.id);
  // Each draw splices its goods out of open, so none comes twice: with 3, 4, 5, 6, 7 open, a draw
  // of 1 takes 4 and leaves 3, 5, 6, 7 for the next. Fewer than four open goods give just as many
  // wishes.
  return Array.from(
    { length: Math.min(WISHES, open.length) },
    () => open.splice(luck.below(open.length), 1)[0]!,
  );
}

/**
 * The day matters for townsfolk alone; a player's wishes count as they stand when the pack is
 * made.
 */
function countWishes({ players }: World, guild: Guild, day: number): Record<number, number> {
  const counts: Record<number, number> = {};
  for (const { id } of guild.members) {
    const wishes = livesThere(id) ? wishesOf(guild, id, day) : (players.find(id)?.packWishes ?? []);
    for (const wish of wishes) counts[wish] = (counts[wish] ?? 0) + 1;
  }
  return counts;
}

/** The active guild has more in its pack. */
function bargainOf(world: World, guild: Guild): Bargain {
  const day = dayNumber(world.now);
  if (guild.bargain?.day === day) return guild.bargain;
  const wishes = countWishes(world, guild, day - 1);
  const score = totalYesterday(world, guild);
  // Object keys are strings, hence the conversion. Of equally wanted goods the lower id comes
  // first: 2 wishes for goods 7, 5 for goods 4 and 2 for goods 3 give 4, 3, 7.
  const wanted = Object.keys(wishes)
    .map(Number)
    .sort((a, b) => wishes[b]! - wishes[a]! || a - b);
  // After the goods with baseReward 1, each threshold has one place, which is 0 if the score is
  // below it or too few goods were wanted. With thresholds of 100 and 200, say, and a score of
  // 150, the most wanted goods fill the first place and the second stays empty.
  const select = [
    ...goods.filter(({ baseReward }) => baseReward === 1).map(({ id }) => id),
    ...GuildActiveRewardUnlock.map((needed, i) => (score >= needed ? (wanted[i] ?? 0) : 0)),
  ];
  const totalPrice = rowsOf(select).reduce((sum, { price }) => sum + price, 0);
  guild.bargain = { day, select, totalPrice, curPrice: totalPrice, helps: [], buyers: [], wishes };
  return guild.bargain;
}

/**
 * An id without a row falls out, so empty places add neither price nor reward; a repeated id gives
 * its row again.
 */
const rowsOf = (ids: readonly number[]) => ids.flatMap(id => goods.find(row => row.id === id) ?? []);

/** Takes something off the price. */
function cut(bargain: Bargain, id: number, name: string, luck: Random): BargainHelp {
  const { totalPrice, curPrice } = bargain;
  // What each help would take if all were equal. For a price of 1000 and, say, ten helps it is 90,
  // and a luck of 0.2 makes 0.7 times that, 63.
  const usual = (totalPrice * (1 - LEAST)) / GuildActiveHelpMax;
  const isLast = bargain.helps.length + 1 >= GuildActiveHelpMax;
  const lowest = Math.ceil(totalPrice * LEAST);
  // The last help asks for the whole price and is held to what lies above the lowest, so the price
  // ends exactly there: from 160, with a lowest of 100, it takes 60. Big cuts may reach the lowest
  // earlier, and later helps then take 0.
  const wanted = isLast ? curPrice : Math.round(usual * (0.5 + luck.next()));
  const help = { name, helpId: id, cut: Math.min(curPrice - lowest, wanted) };
  bargain.curPrice -= help.cut;
  bargain.helps.push(help);
  return help;
}

/** Townsfolk bargain for their guild, too. */
function bargainBySelf(world: World, guild: Guild): void {
  const folk = guild.members.filter(({ id }) => livesThere(id));
  if (folk.length === 0) return;
  meanwhile(world, guild, `bargain ${guild.gid}`, folk.length, (at, luck) => {
    const bargain = bargainOf(world, guild);
    const free = folk.filter(({ id }) => !bargain.helps.some(({ helpId }) => helpId === id));
    const member = luck.pick(free);
    // The pack is that of the present day, so a turn that fell on another day is dropped, as is
    // one that finds no free resident or the helps full.
    if (!member || dayNumber(at) !== bargain.day || bargain.helps.length >= GuildActiveHelpMax) return;
    tell(world, guild, cut(bargain, member.id, residentName(member.id), luck));
  });
}

/**
 * The helper himself is passed as besides and left out, as his answer already carries the new
 * price.
 */
function tell(world: World, guild: Guild, help: BargainHelp, besides?: Player): void {
  const { curPrice, helps } = guild.bargain!;
  for (const player of playersIn(world, guild))
    if (player !== besides)
      contextOf(player).push('onPushActiveHelp', { curPrice, helpNum: helps.length, help });
}

function select(player: Player, list: readonly number[], context: Context): void {
  const { guild } = asMember(context, player);
  // The set removes duplicates and rowsOf unknown ids, so both counts together demand four
  // different existing goods: 3, 4, 5, 5 has four entries but three rows.
  const rows = rowsOf([...new Set(list)]);
  if (list.length !== WISHES || rows.length !== WISHES) refuse('not four goods');
  if (!rows.every(row => fits(guild, row))) refuse('some of them are locked');
  player.packWishes = [...list];
}

const membersAs = (
  context: Context,
  guild: Guild,
  more: (id: number) => { value?: number; valueStr?: string },
) => guild.members.map(({ id }) => ({ ...showOf(context.players.find(id)!), ...more(id) }));

/** Members bring down the price of a pack that each can buy once a day. */
export default {
  asked(player, context) {
    const guild = guildOf(context, player);
    if (guild) bargainBySelf(context, guild);
  },
  needs: Functions.GUILD_BARGAIN,
  services: [
    serve('area.guildActiveHandler.onActiveHelpInfo', (player, _, context) => {
      const { guild } = asMember(context, player);
      const { select, totalPrice, curPrice, helps } = bargainOf(context, guild);
      return {
        select,
        totalPrice,
        curPrice,
        helpMax: GuildActiveHelpMax,
        helpNum: helps.length,
        helpRecord: helps,
        totalScore: totalYesterday(context, guild),
        buy: player.cycles[BOUGHT] ?? 0,
        help: player.cycles[HELPED] ?? 0,
      };
    }),
    serve('connector.guildPlayerHandler.onActiveHelp', (player, _, context) => {
      const { guild } = asMember(context, player);
      const bargain = bargainOf(context, guild);
      if (player.cycles[HELPED]) refuse('has helped today');
      if (bargain.helps.length >= GuildActiveHelpMax) refuse('no more help is needed');
      Object.assign(player.cycles, { [HELPED]: 1, [HELPED_GUILD]: guild.gid });
      const help = cut(bargain, player.id, player.info.name ?? '', context.random);
      context.count(TaskConditionType.alone_guildBargain);
      tell(context, guild, help, player);
      return { ret: 1, helpNum: bargain.helps.length, curPrice: bargain.curPrice, ...help };
    }),
    serve('connector.guildPlayerHandler.onActiveBuy', (player, _, context) => {
      const { guild } = asMember(context, player);
      const { select, curPrice, buyers } = bargainOf(context, guild);
      if (player.cycles[BOUGHT]) refuse('has bought today');
      // Who has not helped passes as one of this guild; who has must still be in the guild where
      // he did.
      const helpedGuild = player.cycles[HELPED_GUILD] || guild.gid;
      if (helpedGuild !== guild.gid)
        refuse('has bargained for another guild', ErrorCodes.guild_bargained_elsewhere);
      // Paid before the mark is set, so a payment that throws leaves neither a purchase nor goods.
      // Later cuts give nothing back.
      const consumes = pay(player, [ItemIdStatic.ItemIdGold, curPrice]);
      player.cycles[BOUGHT] = 1;
      buyers.push(player.id);
      return {
        ret: 1,
        consumes,
        rewards: giveAll(
          player,
          rowsOf(select).map(({ reward }) => reward),
        ),
      };
    }),
    serve('connector.guildPlayerHandler.onSelfSelect', ({ packWishes = [] }) => ({ list: packWishes })),
    serve('connector.guildPlayerHandler.onSelectItem', (player, { list }, context) => {
      select(player, list, context);
      return {};
    }),
    serve('area.guildActiveHandler.onSelectDetail', (player, _, context) => {
      const { select, wishes } = bargainOf(context, asMember(context, player).guild);
      return { select, list: wishes };
    }),
    serve('area.guildActiveHandler.onActiveHelpList', (player, _, context) => {
      const { guild } = asMember(context, player);
      const { helps, buyers } = bargainOf(context, guild);
      const hasHelped = (id = 0) => helps.some(({ helpId }) => helpId === id);
      const valueStr = (id: number) => JSON.stringify({ help: hasHelped(id), buy: buyers.includes(id) });
      const list = membersAs(context, guild, id => ({ valueStr: valueStr(id) }));
      // Helpers go first; the sort is stable, so both groups keep the order of the members.
      return { list: list.sort((a, b) => Number(hasHelped(b.id)) - Number(hasHelped(a.id))) };
    }),
    serve('area.guildActiveHandler.onActiveLastList', (player, _, context) => {
      const { guild } = asMember(context, player);
      const points = activityYesterday(context, guild);
      return { list: membersAs(context, guild, id => ({ value: points[id] ?? 0 })) };
    }),
  ],
} satisfies Feature;
