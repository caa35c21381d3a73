/*
 * Answers the requests about a guild's evening boss: signing up, entering, watching the ranking
 * and taking the boxes afterwards. Handlers find the guild of the player and its current clash,
 * whose lists of who has applied and who has seen the fight are changed in place. While the fight
 * is on, the ranking is simulated anew for each request; at other times it comes from the spoils
 * stored on the guild. Boxes are worked out from those spoils too, but what has been taken is
 * counted on the player.
 */
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { asMember, guildOf, levelRow, playersIn } from '#server/features/guild/guilds';
import { type Cost, giveAll } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { dayNumber } from '#startup/game-calendar';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import {
  callMembers,
  clashOf,
  fightersOf,
  GREAT_STEP,
  infoFor,
  isOn,
  rankingOf,
  simulate,
  timesOn,
} from './clash';

/**
 * Keys into the player's cycles, one for the usual boxes and one for the great ones, so taking one
 * kind leaves the other untouched.
 */
const { Day0_guildBossBox1: TAKEN, Day0_guildBossBox2: TAKEN_BIG } = CycleOperType;
const { BossBox, BossBoxBig } = tables.guildParameterRef;

/** Boxes that the last fight has left, and those that he has taken today. */
function boxesFor(player: Player, context: Context) {
  // A guild without spoils counts as zero levels, which gives no boxes of either kind.
  const { levels = 0 } = asMember(context, player).guild.spoils ?? {};
  // The levels at which a great box is due. With a step of 5, for instance, 12 levels give [5,
  // 10], and 4 levels give an empty list.
  const great = Array.from({ length: Math.floor(levels / GREAT_STEP) }, (_, i) => (i + 1) * GREAT_STEP);
  return {
    nBoxHas: levels,
    nBoxGot: player.cycles[TAKEN] ?? 0,
    sBoxList: great,
    sBoxGot: player.cycles[TAKEN_BIG] ?? 0,
  };
}

/** Who has joined today has not fought for them. */
function takeBoxes(player: Player, type: number, context: Context) {
  const { guild, member } = asMember(context, player);
  // Compares calendar days and not hours: who joined late yesterday may take boxes just after
  // midnight.
  if (dayNumber(member.since) === dayNumber(context.now)) refuse('has joined today');
  const { nBoxHas, nBoxGot, sBoxList, sBoxGot } = boxesFor(player, context);
  const { guildBossBox, guildBossBoxBig } = levelRow(guild);
  const isBig = type === 2;
  if (!isBig && type !== 1) refuse('no such boxes');
  // Picks counter, amount taken, amount there, cap and content together, so that the two kinds
  // cannot be mixed up below.
  const [counter, got, has, most, content] = isBig
    ? ([TAKEN_BIG, sBoxGot, sBoxList.length, guildBossBoxBig, BossBoxBig] as const)
    : ([TAKEN, nBoxGot, nBoxHas, guildBossBox, BossBox] as const);
  // All that he may still have is paid at once. With 7 levels, a cap of 5 and 3 taken he gets 2;
  // if the guild then rises to a cap of 10, he gets 2 more. The result can be negative when the
  // cap or the spoils are smaller than what he has taken, hence the test for <= 0.
  const count = Math.min(has, most) - got;
  if (count <= 0) refuse('no boxes are left for him');
  player.cycles[counter] = got + count;
  return {
    rewards: giveAll(
      player,
      content.map(([itemId, amount]): Cost => [itemId, amount * count]),
    ),
  };
}

/** The fight that is on, for who takes part. */
function ownClash(player: Player, context: Context) {
  // Entering and reporting both pass through here, so they share the two conditions: the fight is
  // on and he is on the list.
  const { guild } = asMember(context, player);
  const clash = clashOf(context, guild);
  if (!isOn(context)) refuse('no fight is on');
  if (!clash.applied.includes(player.id)) refuse('has not signed up');
  return { guild, clash };
}

/** Each evening a guild fights its boss. */
export default {
  /** The first who is there has all of them called to a fight, and paid after it. */
  asked(player, context) {
    // Players without a guild ask for things as well, so this looks the guild up and does nothing
    // if there is none.
    const guild = guildOf(context, player);
    if (guild) callMembers(context, guild);
  },
  needs: Functions.GUILD_BOSS,
  services: [
    serve('area.guildChallengeHandler.onChallengeInfo', (player, _, context) => ({
      Info: infoFor(context, asMember(context, player).guild, player),
    })),
    serve('area.guildChallengeHandler.onApply', (player, _, context) => {
      const { guild } = asMember(context, player);
      const { applied } = clashOf(context, guild);
      if (isOn(context)) refuse('the fight has begun');
      if (applied.includes(player.id)) refuse('has signed up already');
      // This is the clash's own list, so the push is the sign-up itself. The info is built after
      // it and already shows him as signed up.
      applied.push(player.id);
      for (const other of playersIn(context, guild))
        if (other !== player) context.push('onGuildChallengeNewJoinNotify', {}, other);
      return { Info: infoFor(context, guild, player) };
    }),
    serve('area.guildChallengeHandler.onEnter', (player, _, context) => {
      const { guild, clash } = ownClash(player, context);
      return { ...timesOn(clash.day), list: fightersOf(context, guild, clash) };
    }),
    serve('area.guildChallengeHandler.onReport', (player, _, context) => {
      const { seen } = ownClash(player, context).clash;
      // A repeated report changes nothing, which keeps each player in the list at most once.
      if (!seen.includes(player.id)) seen.push(player.id);
      return {};
    }),
    serve('area.guildChallengeHandler.onHurtRank', (player, _, context) => {
      const { guild } = asMember(context, player);
      const clash = clashOf(context, guild);
      if (!isOn(context))
        return { list: guild.spoils?.ranking ?? [], bossLv: (guild.spoils?.levels ?? 0) + 1 };
      const { sims, bossLevel } = simulate(context, guild, clash);
      return { list: rankingOf(sims), bossLv: bossLevel + 1 };
    }),
    serve('connector.guildPlayerHandler.onGuildBossInfo', (player, _, context) => {
      const { guild } = asMember(context, player);
      const { applied, seen } = clashOf(context, guild);
      // Becomes 1 or 0 for the client: he has signed up, the fight is on and he has not reported
      // yet.
      const isWaiting = isOn(context) && applied.includes(player.id) && !seen.includes(player.id);
      return { count: Number(isWaiting), boxInfo: boxesFor(player, context) };
    }),
    serve('connector.guildPlayerHandler.onGetBoxReward', (player, { type }, context) =>
      takeBoxes(player, type, context),
    ),
    serve('area.guildBossHandler.onBoxEvent', (player, _, context) => ({
      list: asMember(context, player).guild.spoils?.events ?? [],
    })),
  ],
} satisfies Feature;
