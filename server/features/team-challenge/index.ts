/*
 * Connects the team challenge to activities, teams, chat, rankings and requests. The own server
 * and the cross server run the same functions, which get `local` or `cross` as their first
 * argument and so work on that side's record and teams. Recruiting opens a team, the handlers in
 * `steps` lead it through the rounds, and `option` then pays for passed chapters. The local record
 * begins and renews with the activity.
 */
import { CHALLENGE_ACTIVITY, CHALLENGE_RANKING } from '#features/team-challenge/numbers';
import type { ChallengeRecord } from '#features/team-challenge/rows';
import { activityOf } from '#server/activities';
import { type Context, type Feature, refuse, type Service, serve } from '#server/feature';
import { readOption } from '#server/features/activities/index';
import { giveAll, pay } from '#server/items';
import { fillHall } from '#server/people/team-mates';
import { isFull, openTeam, teamOf, teamsFor } from '#server/people/teams';
import { isTownsman } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { ErrorCodes } from '#startup/error-utils';
import { dayNumber } from '#startup/game-calendar';
import { cardText } from '#state/chat-cards';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { CommonTeamType } from '#state/public-def/cross-server';
import { ranking } from './rankings';
import { enter, finish, giveUp, selectBuff, tellRound } from './rounds';
import {
  cross,
  isOpen,
  local,
  mark,
  newRecord,
  ownRecord,
  renew,
  rows,
  type Side,
  sendUnclaimed,
  sideOf,
  sides,
} from './sides';

const { TeamChallenge } = CommonTeamType;

// What the player does on the screen

const Option = { claim: 1, buy: 2 } as const;

/**
 * Serves both sides: `local` through the activity's option, `cross` through a request of its own.
 */
function option(side: Side, player: Player, ask: Readonly<Record<string, number>>): object {
  const record = ownRecord(side, player);
  if (ask.opt === Option.buy) {
    const cost = pay(player, rows.teamChallengeMainConfig.buyCost);
    // Buying takes one off the count, which can go below zero: a missing count becomes -1.
    record.count = (record.count ?? 0) - 1;
    return { cost, count: record.count };
  }
  const { diff = 0, level = 0 } = ask;
  // Levels count from 1 and rows from 0, so a missing level looks at index -1, finds no row and is
  // refused below.
  const row = rows.getChapters(side.stage, diff)[level - 1];
  if (ask.opt !== Option.claim || !row) refuse('no such operation');
  if (!record.passList?.[diff]?.[level]) refuse('the chapter has yet to be passed');
  if (record.rewardList?.[diff]?.[level]) refuse('claimed already');
  // The passed chapter stays in `passList`; the claim is noted apart from it, under the same
  // difficulty and level.
  mark(record, 'rewardList', diff, level);
  return { diff, level, reward: giveAll(player, row.rewards) };
}

function recruit(side: Side, player: Player, difficulty: number, context: Context): object {
  // The same test as for joining, so nobody opens a team at a difficulty that he could not join.
  if (!isOpen(ownRecord(side, player), player, difficulty))
    refuse('the difficulty is closed', ErrorCodes.activity_level_not_open);
  openTeam(context, side.type, player, difficulty);
  return {};
}

// What townsfolk post

/** Seconds for which an invitation in the chat is good. */
const INVITED_FOR = 300;

/** To a team that everybody can join who has come as far. */
function invitation(speaker: Player, context: Context): string | undefined {
  // Comes before the search, which looks through the teams in the hall.
  fillHall(context, TeamChallenge, speaker);
  // Approval 0 means that one can join without being let in by the leader.
  const team = teamsFor(context, TeamChallenge, speaker).find(each => each.approval === 0 && !isFull(each));
  // Without such a team there is no text to post.
  if (!team) return undefined;
  const { id: teamId, leader: leaderId, approval, serverId, members } = team;
  return cardText(ChatMsgType.TEAM_CHALLENGE, {
    diff: team.extra.copyLevel,
    actId: CHALLENGE_ACTIVITY,
    expireTime: context.now + INVITED_FOR,
    teamData: { serverId, teamType: TeamChallenge, leaderId, teamId, approval },
    teamMember: members.length,
    teamType: TeamChallenge,
  });
}

/** The cross server and that of the area do the same for their teams. */
const steps: Service[] = [
  serve('area.areaActivityTeamHandler.enterChallenge', (player, _, context) => enter(local, player, context)),
  serve('cross.crossTeamChallengeHandler.enterChallenge', (player, _, context) =>
    enter(cross, player, context),
  ),
  serve('area.areaActivityTeamHandler.selectBuff', (player, { buffId, level }, context) =>
    selectBuff(local, player, buffId, level, context),
  ),
  serve('cross.crossTeamChallengeHandler.selectBuff', (player, { buffId, level }, context) =>
    selectBuff(cross, player, buffId, level, context),
  ),
  serve('area.areaActivityTeamHandler.nextRound', (player, { level }, context) =>
    finish(local, player, level, context),
  ),
  serve('cross.crossTeamChallengeHandler.nextRound', (player, { level }, context) =>
    finish(cross, player, level, context),
  ),
  serve('area.teamHandler.teamChallengeExit', (player, _, context) => giveUp(local, player, context)),
  serve('cross.crossTeamHandler.teamChallengeExit', (player, _, context) => giveUp(cross, player, context)),
];

/** Two players against five bosses, one after the other: on the own server and, later, across servers. */
export default {
  activities: {
    [ACTIVITY_MODE_TYPE.TEAM_CHALLENGE]: {
      // Closes the accounts of the last run before a new record takes its place.
      begin({ player, context, row, times }) {
        const last = player.activities[row.id];
        // The time from one opening to the next. An opening at 1000 with the cycle ending at 1700
        // gives 700, so a run opened at 300 is taken to end at 1000.
        const every = times.cycleTime - times.openTime;
        // In a pause between two weeks the old record still stands.
        if (last && times.openTime <= context.now)
          sendUnclaimed(player, last.record as ChallengeRecord, local.stage, last.openTime + every);
        return newRecord(dayNumber(context.now));
      },
      renew: ({ record, context }) => renew(record, dayNumber(context.now)),
      // The list of passed chapters is left out here and has a request of its own, `getPassList`.
      info: ({ record: { passList, ...rest } }) => rest,
      option: ({ player }, ask) => option(local, player, ask),
    },
  },
  // Returns the error that keeps a player out, or undefined if he may join.
  joinFault(player, { type, extra, challenge }) {
    const side = sideOf(type);
    // Teams of other kinds are no concern of this feature, and townsfolk may join whatever their
    // record says.
    if (!side || isTownsman(player)) return undefined;
    if (challenge) return ErrorCodes.activity_start_fight;
    const record = side.recordOf(player);
    // A player without a record on that side is refused like one who has not come far enough.
    return record && isOpen(record, player, extra.copyLevel) ? undefined : ErrorCodes.activity_level_not_open;
  },
  // A player who comes back while his team is in a challenge is told the round again, on whichever
  // side it runs.
  entered(player, context) {
    for (const { type } of sides) {
      const run = teamOf(context, type, player)?.challenge;
      if (run) tellRound(player, run);
    }
  },
  gossip: [{ channel: ChannelType.TEAM, text: invitation }],
  crossRanks: {
    // The same ranking as on the own server, but asked for through the shared cross ranks.
    [CHALLENGE_RANKING]: (player, { startPos, endPos, rankGroup }, context) =>
      ranking(cross, player, startPos, endPos, rankGroup, context),
  },
  services: [
    ...steps,
    serve('area.areaActivityTeamHandler.getPassList', (player, { activityId }) => {
      activityOf(player, activityId);
      return { passList: JSON.stringify(ownRecord(local, player).passList) };
    }),
    serve('area.teamHandler.teamChallengeRecruit', (player, { copyLevel }, context) =>
      recruit(local, player, copyLevel, context),
    ),
    serve('area.areaHandler.activityMultiRankGet', (player, { startPos, endPos, rankId }, context) =>
      ranking(local, player, startPos, endPos, rankId, context),
    ),
    serve('cross.crossTeamChallengeHandler.getBasicInfo', player => {
      // Here a missing record is a normal answer: mode 0 and an empty string instead of a refusal.
      const record = cross.recordOf(player);
      const { passList, ...rest } = record ?? {};
      // The record travels as JSON text, without the passed chapters, which are asked for
      // separately.
      return { crossMode: Number(!!record), cycleDataStr: record ? JSON.stringify(rest) : '' };
    }),
    serve('cross.crossTeamChallengeHandler.getPassList', player => ({
      passList: JSON.stringify(ownRecord(cross, player).passList),
    })),
    serve('cross.crossTeamChallengeHandler.onOptions', (player, { requestContent }) => ({
      responseContent: JSON.stringify(option(cross, player, readOption(requestContent).numbers)),
    })),
    serve('cross.crossTeamHandler.teamChallengeRecruit', (player, { copyLevel }, context) =>
      recruit(cross, player, copyLevel, context),
    ),
  ],
} satisfies Feature;
