/*
 * Answers the clients' requests about two tournaments: one that each career of a server fights for
 * itself, and one across servers. Each answer is built from shared state fetched through
 * tournamentOf, signUpsOf or crossOf, and the handlers change that state in place when someone
 * signs up, supports a fighter or guesses. Pairing, fighting and paying of the local contest are
 * done by timed steps, not by requests, so what a request may do depends on the server's clock and
 * on how many rounds are in the bracket. A refused request ends at refuse, which hands nothing
 * back, so the checks stand before the changes.
 */
import { CrossOccPvPAssistType, OccPVPViewStatus } from '#features/tournament/kinds';
import {
  crossFinalRound,
  crossFinalsStart,
  finalRound,
  finalsStart,
  OccPVPFinalTotalRound,
} from '#features/tournament/stages';
import type { ReplyOf } from '#messages/routes';
import { familyOf } from '#server/careers';
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { isOpenTo } from '#server/open-functions';
import type { Player } from '#server/players';
import { luckOf } from '#server/random';
import { Functions } from '#state/public-def/functions';
import { matchFor, matchOf, processOf, recordsOf, shown, toldOf } from './bracket';
import { crossOf, finalMatch, scoreOf } from './cross';
import { CAREERS, endOf, signUpsOf, tournamentOf, watchedMatch } from './local';
import { crossDay, localAfter, localDay, openOf, parameter, raceOf } from './timetable';

/**
 * Interface merging adds these fields to the server's own Player. Both are optional, since a
 * player has neither until he reports news or enters the finals. The news holds a single day, so
 * what is stored for a later day replaces it.
 */
declare module '#server/players' {
  interface Player {
    /** What he has been told of the tournament of that day. */
    tournamentNews?: { day: number; status: number };
    /** He follows the finals across servers, until his connection ends. */
    watchesFinals?: boolean;
  }
}

/**
 * The number is used as a key into careers, which has entries for 1, 2 and 3 only; the lookups
 * with an exclamation mark below rely on that.
 */
const careerOf = ({ info }: Player): number => familyOf(info.roleType);

/** The day of the tournament that has its turn for the player: across servers only if that is open to him. */
function dayFor(player: Player, { now }: Context): { day: number; isAcross: boolean } {
  // Across servers wins only if its day comes strictly earlier. With the next cross day 102 and
  // the next local day 103, a player to whom it is open gets 102; if both fall on 102, he gets the
  // local one.
  const isAcross = crossDay(now) < localDay(now) && isOpenTo(player, Functions.CROSS_TOURNAMENT);
  return { day: isAcross ? crossDay(now) : localDay(now), isAcross };
}

/** How many residents of the area bet on a player. */
const crowdBehind = (id: number, round: number): number => 5 + luckOf('supporters', id, round).below(60);

/**
 * An id of 0 is an empty side and has no supporters. Otherwise the players who chose this id are
 * added to the crowd: 20 residents and 3 players give 23.
 */
const supportersOf = (supports: Record<number, number>, id: number, round: number): number =>
  id ? crowdBehind(id, round) + Object.values(supports).filter(chosen => chosen === id).length : 0;

// The own server

function basics(player: Player, context: Context): ReplyOf<'area.occupationPvPHandler.getAreaOccPvPInfo'> {
  const { day, isAcross } = dayFor(player, context);
  // This is the next local day, which need not be the present date. The times below are those of
  // the own server even when crossMode is 1.
  const today = localDay(context.now);
  const news = player.tournamentNews;
  // Before sign-up opens, nextOpenTime equals openTime; from that moment on it points to the local
  // day after. News stored for another day than the one whose turn it is counts as None.
  return {
    openTime: openOf(today),
    closeTime: raceOf(today),
    nextOpenTime: openOf(context.now < openOf(today) ? today : localAfter(today)),
    crossMode: Number(isAcross),
    viewStatus: news?.day === day ? news.status : OccPVPViewStatus.None,
  };
}

function preInfo(
  player: Player,
  context: Context,
): ReplyOf<'area.occupationPvPHandler.getAreaOccPvPPreInfo'> {
  const day = localDay(context.now);
  // Who may not take part yet learns just the time, and the tournament's state is not touched.
  if (!isOpenTo(player, Functions.TOURNAMENT)) return { raceStartTime: raceOf(day) };
  const { joined, careers } = signUpsOf(context, player.serverId, day);
  const { entrants, pairs, round } = careers[careerOf(player)]!;
  const isJoin = joined.includes(player.id);
  // Entrants stay in place until the first qualifying round gathers new ones. Asking for the
  // sign-up first keeps old scores from a player who has not signed up for this day.
  const own = isJoin ? entrants.find(({ id }) => id === player.id) : undefined;
  const pair = own && pairs.find(ids => ids.includes(player.id));
  const { score, lastScore, rank, lastRank } = own ?? {};
  // Fields without a value stay undefined, as for someone signed up but not yet among the
  // entrants. A pair of [7, 0] means that 7 has nobody to fight: opponents keeps the 0, while
  // opponentlist drops it and describes 7 alone.
  return {
    raceStartTime: raceOf(day),
    isJoin: Number(isJoin),
    round: own && round,
    opponents: pair,
    opponentlist: pair?.filter(Boolean).map(id => shown(id, context)),
    score,
    lastScore,
    rank,
    lastRank,
  };
}

function signUp(player: Player, context: Context): object {
  const day = localDay(context.now);
  // The opening second counts, the second of the race does not, because the qualifying rounds are
  // timed from there. On days without a contest localDay lies ahead, so this refuses as well.
  if (context.now < openOf(day) || context.now >= raceOf(day)) refuse('nobody can sign up now');
  // If the state still belongs to an earlier day, this call gives it an empty list, so an old
  // sign-up does not block a new one.
  const { joined } = signUpsOf(context, player.serverId, day);
  if (joined.includes(player.id)) refuse('signed up already');
  // This is the tournament's own list, which is read again when the entrants are gathered; a copy
  // would lose the sign-up.
  joined.push(player.id);
  return {};
}

function preRanks(player: Player, startPos: number, endPos: number, context: Context) {
  const { entrants } = tournamentOf(context, player).careers[careerOf(player)]!;
  const entryOf = ({ id, rank, score }: (typeof entrants)[0]) => ({
    rank,
    score,
    name: context.players.find(id)?.info.name,
  });
  const own = entrants.find(({ id }) => id === player.id);
  // Positions count from 1 and include the end, and entrants are kept in order of rank. Asked for
  // 11 to 20, first is 10 and slice(10, 20) gives ranks 11 to 20. At most 50 are sent however far
  // endPos reaches, and a start of 0 or less begins at the top.
  const first = Math.max(0, startPos - 1);
  return {
    list: entrants.slice(first, Math.min(endPos, first + 50)).map(entryOf),
    selfInfo: own ? entryOf(own) : { rank: 0, score: 0, name: player.info.name },
  };
}

function brackets(player: Player, group: number, context: Context) {
  const { careers } = tournamentOf(context, player);
  // Group 0 asks for all careers. A career without finals is left out by its empty array. The
  // others list all final rounds, and those that have not begun have no opponentlist.
  const grouplist = CAREERS.filter(career => group === 0 || group === career).flatMap(career => {
    const contest = careers[career]!;
    if (contest.finals.length === 0) return [];
    return [
      {
        group: career,
        roundlist: Array.from({ length: OccPVPFinalTotalRound }, (_, i) => ({
          round: i + 1,
          opponentlist: contest.finals[i]?.map(each => matchFor(each, context)),
        })),
      },
    ];
  });
  return { grouplist };
}

function watch(
  player: Player,
  context: Context,
): ReplyOf<'area.occupationPvPHandler.getAreaOccPvPFinalsWatchInfo'> {
  const contest = tournamentOf(context, player).careers[careerOf(player)]!;
  const { finals, supports, champion } = contest;
  const match = watchedMatch(contest, player.id);
  // Before the first finals there is no match. Leaving here also makes finals[0] below certain to
  // exist.
  if (!match) return {};
  // A bracket gains one entry when a round begins, so its length is the number of the present
  // round.
  const round = finals.length;
  const { opponentlist, sprooflist, resultlist } = matchFor(match, context);
  const ids = finals[0]!.flatMap(({ players }) => players).filter(Boolean);
  // The option sent back counts from 1, with 0 for no choice. With players 12 and 40 and support
  // for 40, indexOf gives 1 and the option is 2; without a choice, -1 is not found and the result
  // is 0.
  return {
    round,
    opponents: opponentlist,
    opponentlist: sprooflist,
    resultlist,
    assistlist: match.players.map(id => supportersOf(supports, id, round)),
    option: match.players.indexOf(supports[player.id] ?? -1) + 1,
    playerlist: ids.map(id => {
      const { name, head, role_type } = shown(id, context);
      return { id, name, head, roleType: role_type, process: processOf(toldOf(finals, champion), id) };
    }),
  };
}

function support(player: Player, option: number, context: Context): object {
  const contest = tournamentOf(context, player).careers[careerOf(player)]!;
  // His own match comes first, so a player still in the finals is led to it and refused below;
  // others get the first match with both sides filled.
  const match = watchedMatch(contest, player.id);
  const finals = finalsStart(parameter, raceOf(localDay(context.now)));
  const { startTime, startFightTime } = finalRound(parameter, finals, contest.finals.length);
  // Choices close as the fight starts, because the timed step decides the matches at that second.
  // After that the winner could already be known.
  if (context.now < startTime || context.now >= startFightTime) refuse('only before the fight');
  if (!match?.players.every(Boolean)) refuse('nobody fights there');
  if (match.players.includes(player.id)) refuse('his own match');
  return choose(contest.supports, player, match.players, option);
}

/**
 * Records a choice for both tournaments. Callers check the time and the match first; here one
 * choice per player is kept, and the local contest empties the record when each new final round
 * begins.
 */
function choose(
  supports: Record<number, number>,
  player: Player,
  ids: readonly number[],
  option: number,
): object {
  if (supports[player.id]) refuse('he has chosen already');
  // The option is an index from 0, and the id behind it is stored. For ids 12 and 40, option 1
  // stores 40. Option 2 finds nothing and is refused before anything is written, as is a side with
  // id 0.
  supports[player.id] = ids[option] || refuse('no such side');
  return {};
}

// Across servers

const kinds: readonly number[] = Object.values(CrossOccPvPAssistType);

function guessLists(
  player: Player,
  context: Context,
): ReplyOf<'cross.crossOccupationHandler.getCrossOccPvPPlayerInfo'> {
  const { candidates, guesses } = crossOf(context, player);
  const own = guesses[player.id] ?? {};
  // The option is a player's id when guessing the winner and a server's id for the two other
  // kinds. Without a guess of that kind the comparison fails and selfAssistCount is 0.
  const infoOf = (assistType: CrossOccPvPAssistType, option: number) => ({
    assistType,
    assistCount: countOf(player, assistType, option, context),
    selfAssistCount: Number(own[assistType] === option),
  });
  const { WhoIsWinner, WhichServerIsWinner, WhichServerIsWeakly } = CrossOccPvPAssistType;
  // A set keeps the order of first appearance, so servers are listed as their candidates come.
  const servers = [...new Set(candidates.map(({ serverId }) => serverId))];
  return {
    serverList: servers.map(serverId => ({
      serverId,
      serverName: context.areas.find(area => area.serverId === serverId)?.name,
      playerList: candidates
        .filter(candidate => candidate.serverId === serverId)
        .map(({ id, power }) => {
          const { name, head, role_type } = shown(id, context);
          return {
            playerId: id,
            playerName: name,
            playerHead: head,
            roleType: role_type,
            serverId,
            playerPower: String(power),
            assistInfo: [infoOf(WhoIsWinner, id)],
          };
        }),
      assistInfo: [WhichServerIsWinner, WhichServerIsWeakly].map(type => infoOf(type, serverId)),
    })),
  };
}

/** Who has guessed so, with the people of all servers. */
function countOf(player: Player, type: CrossOccPvPAssistType, option: number, context: Context): number {
  const { guesses, day } = crossOf(context, player);
  // The drawn crowd depends on day, kind and option; the guesses of real players are added to it.
  const crowd = luckOf('guesses', day, type, option).below(80);
  return crowd + Object.values(guesses).filter(guess => guess[type] === option).length;
}

function guess(player: Player, assistType: number, option: number, context: Context) {
  const tournament = crossOf(context, player);
  const { day, candidates, guesses } = tournament;
  if (context.now < openOf(day) || context.now >= raceOf(day)) refuse('nobody can guess now');
  // The kind comes from the client as a plain number, so it is checked before the cast below
  // treats it as one of the known kinds.
  if (!kinds.includes(assistType)) refuse('no such guess');
  const type = assistType as CrossOccPvPAssistType;
  const isPlayer = type === CrossOccPvPAssistType.WhoIsWinner;
  if (!candidates.some(({ id, serverId }) => (isPlayer ? id : serverId) === option))
    refuse('nobody like that');
  const own = guesses[player.id] ?? {};
  if (own[type]) refuse('he has guessed already');
  // Spreading the earlier guesses keeps the other kinds: who guessed a winner can still guess a
  // server. The same kind cannot be changed, as the line before refuses it.
  guesses[player.id] = { ...own, [type]: option };
  // Counted after storing, so the number includes this guess.
  return { assistType, option, optionCount: countOf(player, type, option, context) };
}

function crossFinals(
  player: Player,
  context: Context,
): ReplyOf<'cross.crossOccupationHandler.getCrossOccPvPFinalsInfo'> {
  const tournament = crossOf(context, player);
  const { qualifying: groups, finals, supports, champion } = tournament;
  const told = { groups, finals: toldOf(finals, champion) };
  const round = finals.length;
  const match = finalMatch(tournament);
  // Everyone in the finals stands in their first round, so later rounds need not be searched.
  // Before the finals the list is empty, and a 0 for an empty place is dropped.
  const ids = finals[0]?.flatMap(({ players }) => players).filter(Boolean) ?? [];
  return {
    winnerId: champion,
    playerList: ids.map(id => {
      const { wins, score } = scoreOf(told, id);
      return { playerInfo: shown(id, context), winCount: wins, winScore: score };
    }),
    roundList: finals.map((matches, i) => ({
      round: i + 1,
      opponentlist: matches.map(each => matchFor(each)),
    })),
    roundAssistInfo: {
      option: (match?.players.indexOf(supports[player.id] ?? -1) ?? -1) + 1,
      assists: match?.players.map(id => supportersOf(supports, id, round)),
    },
  };
}

function crossGroups(player: Player, group: number, context: Context) {
  const { groups } = crossOf(context, player);
  // Groups are numbered before filtering, so group 3 asked for alone is still sent as 3. A group
  // of 0 keeps them all.
  const wanted = groups
    .map((rounds, i) => ({ rounds, group: i + 1 }))
    .filter(each => !group || each.group === group);
  return {
    grouplist: wanted.map(({ rounds, group: number }) => ({
      group: number,
      roundlist: rounds.map((matches, i) => ({
        round: i + 1,
        opponentlist: matches.map(each => matchFor(each)),
      })),
      playerlist: rounds[0]!
        .flatMap(({ players }) => players)
        .filter(Boolean)
        .map(id => shown(id, context)),
    })),
  };
}

function crossSupport(player: Player, option: number, context: Context): object {
  const tournament = crossOf(context, player);
  const match = finalMatch(tournament);
  // The day comes from the tournament itself, not from the calendar, so the times fit the bracket
  // that is being supported.
  const finals = crossFinalsStart(parameter, raceOf(tournament.day));
  const { startTime, startFightTime } = crossFinalRound(parameter, finals, tournament.finals.length);
  if (context.now < startTime || context.now >= startFightTime) refuse('only before the fight');
  if (!match?.players.every(Boolean)) refuse('nobody fights there');
  return choose(tournament.supports, player, match.players, option);
}

/** He has signed up, and the contest of his career is on. */
function isInContest(player: Player, context: Context): boolean {
  const { now } = context;
  const day = localDay(now);
  // Runs from the race until the last step of that day, when the champions are set; that second
  // itself no longer counts.
  const isOn = raceOf(day) <= now && now < endOf(day);
  return isOn && signUpsOf(context, player.serverId, day).joined.includes(player.id);
}

/** Contests on some evenings of the week: each career of a server for itself, and all servers around together. */
export default {
  holdsCareer: isInContest,
  begin(player) {
    // Takes away the mark that enterWatch sets, so he has to enter again to follow the finals.
    delete player.watchesFinals;
  },
  needs: Functions.TOURNAMENT,
  otherNeeds: {
    // Clients ask for the times as soon as they begin.
    'area.occupationPvPHandler.getAreaOccPvPInfo': null,
    'area.occupationPvPHandler.getAreaOccPvPPreInfo': null,
    'area.occupationPvPHandler.getAreaOccPvPFinalsInfo': null,
    'cross.crossOccupationHandler.getCrossOccPvPInfo': null,
    'cross.crossOccupationHandler.getCrossOccPvPPlayerInfo': Functions.CROSS_TOURNAMENT,
    'cross.crossOccupationHandler.getCrossOccPvPFinalsGroupInfo': Functions.CROSS_TOURNAMENT,
    'cross.crossOccupationHandler.getCrossOccPvPFinalsInfo': Functions.CROSS_TOURNAMENT,
    'cross.crossOccupationHandler.assistCrossOccPvPFinalsInfo': Functions.CROSS_TOURNAMENT,
    'cross.crossOccupationHandler.getCrossOccPvPFinalsReplayInfo': Functions.CROSS_TOURNAMENT,
    'cross.crossOccupationHandler.assistCrossOccPvPFinalsWatchInfo': Functions.CROSS_TOURNAMENT,
    'cross.crossOccupationHandler.enterWatch': Functions.CROSS_TOURNAMENT,
  },
  services: [
    serve('area.occupationPvPHandler.getAreaOccPvPInfo', (player, _, context) => basics(player, context)),
    serve('area.occupationPvPHandler.joinAreaOccPvP', (player, _, context) => signUp(player, context)),
    serve('area.occupationPvPHandler.getAreaOccPvPPreInfo', (player, _, context) => preInfo(player, context)),
    serve('area.occupationPvPHandler.getAreaOccPvPPreRankList', (player, { startPos, endPos }, context) =>
      preRanks(player, startPos, endPos, context),
    ),
    serve('area.occupationPvPHandler.getAreaOccPvPFinalsInfo', (_player, _, { now }) => ({
      raceTime: finalsStart(parameter, raceOf(localDay(now))),
    })),
    serve('area.occupationPvPHandler.getAreaOccPvPFinalsGroupInfo', (player, { group }, context) =>
      brackets(player, group, context),
    ),
    serve('area.occupationPvPHandler.getAreaOccPvPFinalsWatchInfo', (player, _, context) =>
      watch(player, context),
    ),
    serve(
      'area.occupationPvPHandler.getAreaOccPvPFinalsReplayInfo',
      (player, { round, opponent }, context) => {
        const contests = Object.values(tournamentOf(context, player).careers);
        // The request names no career, so all contests are searched. Those without such a match
        // add nothing, and the first one found is taken.
        const match = contests.flatMap(({ finals }) => matchOf(finals, round, opponent) ?? [])[0];
        return { replaylist: recordsOf(match ?? refuse('no such match'), context) };
      },
    ),
    serve('area.occupationPvPHandler.assistAreaOccPvPFinalsWatchInfo', (player, { option }, context) =>
      support(player, option, context),
    ),
    serve('area.occupationPvPHandler.assistAreaOccPvPUpdateViewStatus', (player, { viewStatus }, context) => {
      if (viewStatus > OccPVPViewStatus.Result) refuse('no such news');
      const { day } = dayFor(player, context);
      const { status = 0, day: known } = player.tournamentNews ?? {};
      // Within a day the status can only rise, so a late or repeated message does not take it
      // back: 2 stays 2 when 1 arrives. For another day the new value replaces the old one, even
      // if it is lower.
      player.tournamentNews = { day, status: known === day ? Math.max(status, viewStatus) : viewStatus };
      return {};
    }),
    serve('cross.crossOccupationHandler.getCrossOccPvPInfo', (player, _, context) => {
      // Whoever may take part sets its clock.
      if (isOpenTo(player, Functions.CROSS_TOURNAMENT)) crossOf(context, player);
      const day = crossDay(context.now);
      // Guessing closes at the same second the race opens, which matches the check made when a
      // guess comes in.
      return { guessOpenTime: openOf(day), guessCloseTime: raceOf(day), raceOpenTime: raceOf(day) };
    }),
    serve('cross.crossOccupationHandler.getCrossOccPvPPlayerInfo', (player, _, context) =>
      guessLists(player, context),
    ),
    serve('cross.crossOccupationHandler.getCrossOccPvPFinalsGroupInfo', (player, { group }, context) =>
      crossGroups(player, group, context),
    ),
    serve('cross.crossOccupationHandler.getCrossOccPvPFinalsInfo', (player, _, context) =>
      crossFinals(player, context),
    ),
    serve(
      'cross.crossOccupationHandler.assistCrossOccPvPFinalsInfo',
      (player, { assistType, option }, context) => guess(player, assistType, option, context),
    ),
    serve(
      'cross.crossOccupationHandler.getCrossOccPvPFinalsReplayInfo',
      (player, { group, round, opponent }, context) => {
        const { groups, finals } = crossOf(context, player);
        // Group numbers count from 1, so group 2 is groups[1]. Here 0 stands for the finals,
        // unlike in the list of groups, where it means all of them.
        const bracket = (group ? groups[group - 1] : finals) ?? refuse('no such group');
        return {
          replaylist: recordsOf(matchOf(bracket, round, opponent) ?? refuse('no such match'), context),
        };
      },
    ),
    serve('cross.crossOccupationHandler.assistCrossOccPvPFinalsWatchInfo', (player, { option }, context) =>
      crossSupport(player, option, context),
    ),
    serve('cross.crossOccupationHandler.enterWatch', player => {
      player.watchesFinals = true;
      return {};
    }),
  ],
} satisfies Feature;
