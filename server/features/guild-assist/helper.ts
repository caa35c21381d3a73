/*
 * Lets a player take a copy of a guild member into his team for the team copy, even while that
 * member is away. Control runs in two steps: invite picks the one helper of the day, and
 * bringAlong later puts him into the team, opening one if needed. The choice and its uses are kept
 * with the player, the number of invitations with the guild, and both start afresh when first
 * looked at on another day.
 */
import { contextOf } from '#server/context';
import { clearedOf } from '#server/copies';
import { type Context, type Feature, refuse, serve, type World } from '#server/feature';
import { asMember, type Guild, guildOf } from '#server/features/guild/guilds';
import { isOpenTo } from '#server/open-functions';
import { enterTeam, isFull, openTeam, teamOf } from '#server/people/teams';
import { isTownsman } from '#server/people/townsfolk';
import { climbIn } from '#server/people/usual-progress';
import { type Player, showOf } from '#server/players';
import { tables } from '#server/tables';
import { ErrorCodes } from '#startup/error-utils';
import { dayNumber } from '#startup/game-calendar';
import { CopyType } from '#state/public-def/copies';
import { CommonTeamType } from '#state/public-def/cross-server';
import { Functions } from '#state/public-def/functions';

declare module '#server/players' {
  interface Player {
    /** 1: members of his guild can take him along though he is away. */
    autoAssist?: number;
    /** Whom he has invited today, and how often that one has fought beside him. */
    helper?: { day: number; targets: number[]; used: number };
  }
}

declare module '#server/features/guild/guilds' {
  interface Guild {
    /** How often each member was invited on a day. */
    invitations?: { day: number; counts: Record<number, number> };
  }
}

const { GuildHelpTeamInvite } = tables.guildParameterRef;
const { TeamCopyUseRotNum } = tables.copyParamRef;
const { CopyTypeTeam } = CopyType;
const { TeamCopy } = CommonTeamType;

const climbOfFolk = climbIn(CopyTypeTeam, Functions.TEAM_COPY);

/**
 * Hands out the stored record itself, so what callers change in it lasts. Fetch it anew for each
 * request, as another day puts a new object in its place.
 */
function helperOf(player: Player, { now }: World) {
  const day = dayNumber(now);
  if (player.helper?.day !== day) player.helper = { day, targets: [], used: 0 };
  return player.helper;
}

/**
 * Shared by the whole guild, so invitations from different members add up for the one invited.
 */
function countsOf(guild: Guild, { now }: World): Record<number, number> {
  const day = dayNumber(now);
  if (guild.invitations?.day !== day) guild.invitations = { day, counts: {} };
  return guild.invitations.counts;
}

/**
 * Townsfolk are always willing, players only after they have agreed; either way the team copy must
 * be open to them.
 */
const canHelp = (player: Player): boolean =>
  (isTownsman(player) || player.autoAssist === 1) && isOpenTo(player, Functions.TEAM_COPY);

/** Whom he has invited today stays with him, even if that one wants to help nobody any more. */
function helpersFor(player: Player, guild: Guild, world: World): Player[] {
  const { targets } = helperOf(player, world);
  return guild.members
    .filter(({ id }) => id !== player.id)
    .map(({ id }) => world.players.find(id)!)
    .filter(member => targets.includes(member.id) || canHelp(member));
}

/**
 * Gives true or throws, so callers need not look at the result.
 */
const needTeamCopy = (copyType: number) =>
  copyType === CopyTypeTeam || refuse('only the team copy has helpers');

function invite(player: Player, targetId: number, context: Context): void {
  const { guild } = asMember(context, player);
  const { targets } = helperOf(player, context);
  const counts = countsOf(guild, context);
  // All refusals come before the two changes at the end, so a refused invitation uses up neither
  // the player's choice nor a place in the count of the one invited.
  if (targets.length > 0) refuse('has invited somebody today');
  if (!helpersFor(player, guild, context).some(({ id }) => id === targetId)) refuse('nobody who can help');
  const count = counts[targetId] ?? 0;
  // The count is the one before this invitation: with a limit of 3, say, 0, 1 and 2 pass and the
  // fourth is refused.
  if (count >= GuildHelpTeamInvite) refuse('has been invited too often');
  counts[targetId] = count + 1;
  targets.push(targetId);
}

/** A copy of the invited one, who need not be there. */
function bringAlong(player: Player, context: Context): void {
  const helper = helperOf(player, context);
  // Without an invitation the search is for id 0, which finds nobody and ends in the refusal.
  const target = context.players.find(helper.targets[0] ?? 0) ?? refuse('nobody was invited');
  if (helper.used >= TeamCopyUseRotNum) refuse('has helped often enough today');
  // A new team aims at the copy after the last he has cleared: 7 cleared opens the eighth.
  const team =
    teamOf(context, TeamCopy, player) ??
    openTeam(context, TeamCopy, player, clearedOf(player, CopyTypeTeam) + 1);
  if (team.members.some(({ id }) => id === target.id)) refuse('is in the team');
  if (isFull(team)) refuse('the team is full', ErrorCodes.common_team_member_max);
  // Counted only once nothing more can refuse, so a full team costs no use.
  helper.used++;
  enterTeam(context, team, target, true);
}

/** Members take copies of each other along into the team copy. */
export default {
  needs: Functions.TEAM_COPY,
  otherNeeds: {
    'area.guildHelperHandler.getSelfInfo': null,
    'area.guildHelperHandler.getAvaliableTargetList': null,
  },
  services: [
    serve('area.guildHelperHandler.getSelfInfo', (player, _, context) => {
      const { targets: myInviteTarget, used: myInviteTargetUse } = helperOf(player, context);
      return { autoAssist: player.autoAssist ?? 0, myInviteTarget, myInviteTargetUse };
    }),
    serve('area.guildHelperHandler.setAutoPlayerHelper', (player, { autoAssist }) => {
      // Whatever is not 1 is stored as 0, which keeps to the two values that canHelp tells apart.
      player.autoAssist = autoAssist === 1 ? 1 : 0;
      return { autoAssist: player.autoAssist };
    }),
    serve('area.guildHelperHandler.getAvaliableTargetList', (player, { copyType }, context) => {
      needTeamCopy(copyType);
      const guild = guildOf(context, player);
      // A player without a guild gets an empty list here, not a refusal.
      if (!guild) return { targetList: [] };
      const counts = countsOf(guild, context);
      const targetList = helpersFor(player, guild, context).map(target => ({
        showInfo: { ...showOf(target), fightScore: String(contextOf(target).totals().fightScore) },
        value: isTownsman(target) ? climbOfFolk(target.info.level) : clearedOf(target, CopyTypeTeam),
        inviteCount: counts[target.id] ?? 0,
      }));
      // The scores are strings, so they are compared as numbers; as text "900" would stand before
      // "1000".
      return {
        targetList: targetList.sort((a, b) => Number(b.showInfo.fightScore) - Number(a.showInfo.fightScore)),
      };
    }),
    serve('area.guildHelperHandler.inviteTarget', (player, { copyType, targetId }, context) => {
      needTeamCopy(copyType);
      invite(player, targetId, context);
      return {};
    }),
    serve('area.guildHelperHandler.inviteTargetJoinTeam', (player, { copyType }, context) => {
      needTeamCopy(copyType);
      bringAlong(player, context);
      return {};
    }),
  ],
} satisfies Feature;
