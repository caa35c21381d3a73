/*
 * Runs a tournament between neighbouring servers on a timetable, from invitation through group
 * rounds to the finals. Each step looks up the one shared tournament and either pairs players,
 * decides their matches or pays rewards, then tells players of the areas. Every round builds on
 * the winners of the one before, so the steps must run in order. When the last round ends,
 * `finish` names the champion, and places, guesses and the chat message all follow from that.
 */
import { CrossOccPVPEventPush, CrossOccPvPAssistType } from '#features/tournament/kinds';
import { RaceType } from '#features/tournament/rows';
import {
  CROSS_SESSIONS,
  CrossOccPVPFinalTotalRound,
  CrossOccPVPQualifyTotalRound,
  crossFinalRound,
  crossFinalsStart,
  crossQualifyRound,
} from '#features/tournament/stages';
import { contextOf } from '#server/context';
import type { World } from '#server/feature';
import { isOpenTo } from '#server/open-functions';
import { sayIn } from '#server/people/chat';
import { sendMail } from '#server/people/mail';
import { areasAround } from '#server/people/rankings';
import { residentsOf } from '#server/people/residents';
import { everywhere, shared } from '#server/shared';
import { cardText } from '#state/chat-cards';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { Functions } from '#state/public-def/functions';
import { type Bracket, decide, firstRound, loserOf, nextRound, shown, winnerOf } from './bracket';
import { reward, tournamentOf } from './local';
import { course, isCross, openOf, parameter, raceOf, type Step } from './timetable';

/** Players that each server sends, and groups in which they meet: one of each server in every group. */
const SENT = 8;

/**
 * A snapshot from the time of the invitation: `power` keeps ordering players and servers at the
 * end, even if a fighter has grown stronger since.
 */
interface Candidate {
  id: number;
  serverId: number;
  power: number;
}

interface CrossTournament {
  day: number;
  candidates: Candidate[];
  groups: Bracket[];
  finals: Bracket;
  /** From which the finalists have come. The finals are on show until the next ones, whose groups are made long before. */
  qualifying: Bracket[];
  /** By player: what he has guessed, by kind. */
  guesses: Record<number, Partial<Record<CrossOccPvPAssistType, number>>>;
  /** In the present final round, by player: whom he stands behind. */
  supports: Record<number, number>;
  /** Told when the last round is over; 0 before. */
  champion: number;
}

/** One for all areas that meet, kept under the first of them. The first who asks sets its clock. */
const tournaments = shared('tournament across servers', (world, { serverId }): CrossTournament => {
  start(world, serverId);
  const brackets = { groups: [], finals: [], qualifying: [] };
  return { day: 0, candidates: [], ...brackets, guesses: {}, supports: {}, champion: 0 };
});

/**
 * The smallest id among the areas serves as key, so every server of the same neighbourhood finds
 * the same tournament: areas 3, 4 and 5 all lead to 3.
 */
const keyOf = (world: World, place: { serverId: number }): number => Math.min(...areasAround(world, place));

export const crossOf = (world: World, place: { serverId: number }): CrossTournament =>
  tournaments(world, { serverId: keyOf(world, place) });

/**
 * For the steps of the clock, whose `serverId` is the key already; other callers go through
 * `crossOf`.
 */
const at = (world: World, serverId: number): CrossTournament => tournaments(world, { serverId });

const kinds = CrossOccPVPEventPush;

/** Matches of the finals concern only those who watch. */
const forWatchers = new Set<string>([
  kinds.CROSS_OCC_PVP_THIRD_MATCH_OPPONENT,
  kinds.CROSS_OCC_PVP_THIRD_FIGHT_RESULT,
]);

function tell(world: World, serverId: number, event: string): void {
  const areas = areasAround(world, { serverId });
  for (const player of world.players.list) {
    // Players outside the areas hear nothing. Start and finish of the finals reach everybody
    // inside, but pairings and results of the finals only those with `watchesFinals`.
    if (!areas.includes(player.serverId) || (forWatchers.has(event) && !player.watchesFinals)) continue;
    contextOf(player).push('onCrossOccPvPEventPush', { event });
  }
}

/** The champions of its careers, and the strongest of all others. */
function sentBy(world: World, serverId: number): Candidate[] {
  const champions = Object.values(tournamentOf(world, { serverId }).careers).map(({ champion }) => champion);
  // Only players need the function to be open; residents are taken as they are and compete for the
  // same places.
  const players = world.players
    .ofArea(serverId)
    .filter(player => isOpenTo(player, Functions.CROSS_TOURNAMENT))
    .map(player => ({ id: player.id, serverId, power: contextOf(player).totals().fightScore }));
  const residents = residentsOf(world, serverId).map(({ id, fightScore }) => ({
    id,
    serverId,
    power: fightScore,
  }));
  const isChampion = ({ id }: Candidate) => Number(champions.includes(id));
  return [...players, ...residents]
    .sort((a, b) => isChampion(b) - isChampion(a) || b.power - a.power)
    .slice(0, SENT);
}

function invite(world: World, serverId: number, day: number): void {
  const areas = areasAround(world, { serverId });
  const candidates = areas.map(area => sentBy(world, area));
  // Each group has one of each rank, and one of each server.
  const groups = Array.from({ length: SENT }, (_, group) => {
    // Each server is shifted by one rank against the one before it. Group 6 takes rank 6 of the
    // first server, 7 of the second and 0 of the third, counted from 0. A server that sent too few
    // leaves a gap, which is skipped.
    const members = candidates.flatMap((sent, i) => sent[(group + i) % SENT] ?? []);
    // `firstRound` expects the best first, since it seats them so that the two strongest can only
    // meet at the end of the group.
    return [firstRound(members.sort((a, b) => b.power - a.power).map(({ id }) => id))];
  });
  // Finals, champion and supports are left alone here, so the last finals can still be shown while
  // new groups fight. Guesses start afresh with the new groups.
  Object.assign(at(world, serverId), { day, candidates: candidates.flat(), groups, guesses: {} });
}

// What comes out of it

/** Matches and sessions that somebody has won, in his group and in the finals. */
export function scoreOf(
  { groups, finals }: Pick<CrossTournament, 'groups' | 'finals'>,
  id: number,
): { wins: number; score: number } {
  // Two levels are flattened, brackets and rounds, which leaves the single matches.
  const all = [...groups, finals].flat(2).filter(({ players }) => players.includes(id));
  const sessions = all.map(({ players, results }) => results.filter(side => players[side] === id).length);
  // A match without an opponent has no results and brings neither a win nor score. Results of 0,
  // 1, 0 give the first player one win and a score of 2, the second no win and a score of 1.
  return {
    wins: all.filter(each => winnerOf(each) === id && each.results.length > 0).length,
    score: sessions.reduce((sum, won) => sum + won, 0),
  };
}

/** The best first: by the victories of their players, then by what those are worth. */
function serverPlaces(tournament: CrossTournament): number[] {
  const { candidates } = tournament;
  const sums = new Map<number, { wins: number; power: number }>();
  for (const { id, serverId, power } of candidates) {
    const sum = sums.get(serverId) ?? { wins: 0, power: 0 };
    // Each player adds his wins and his power to his server, so the summed power decides between
    // servers with equal wins.
    sums.set(serverId, { wins: sum.wins + scoreOf(tournament, id).wins, power: sum.power + power });
  }
  return [...sums].sort(([, a], [, b]) => b.wins - a.wins || b.power - a.power).map(([serverId]) => serverId);
}

/** Who has come further stands before the others. */
function playerPlaces(tournament: CrossTournament): number[] {
  const { candidates, finals, champion } = tournament;
  const last = finals.at(-1)?.[0];
  const rankOf = ({ id }: Candidate) => {
    const { wins, score } = scoreOf(tournament, id);
    // Walkovers are not counted as wins, so wins alone might put somebody above the champion. The
    // medal outweighs them: 2 for the champion, 1 for the loser of the last match.
    const medal = id === champion ? 2 : last && loserOf(last) === id ? 1 : 0;
    // Each part outweighs those after it as long as wins and score stay below 1000. A champion
    // with 5 wins and 11 sessions gets 2005011.
    return medal * 1e6 + wins * 1000 + score;
  };
  return [...candidates].sort((a, b) => rankOf(b) - rankOf(a) || b.power - a.power).map(({ id }) => id);
}

/** Texts of `mailRef`. */
const SUPPORT_MAIL = 300_002;
const REWARD_MAIL = 300_003;
const GUESS_MAIL = 300_004;

function paySupports({ finals, supports }: CrossTournament, world: World): void {
  // Supporters back the first match of the round, the same one that `finalMatch` returns. This has
  // to run before the next round is added and `supports` is emptied.
  const winner = winnerOf(finals.at(-1)![0]!);
  for (const [id, chosen] of Object.entries(supports)) {
    const player = world.players.find(Number(id));
    if (player && chosen === winner)
      sendMail(
        player,
        SUPPORT_MAIL,
        [shown(winner, world).name!],
        parameter.CrossOccupationPVPSupportRewards,
      );
  }
}

const guessNames = {
  [CrossOccPvPAssistType.WhoIsWinner]: '冠军',
  [CrossOccPvPAssistType.WhichServerIsWinner]: '最强服务器',
  [CrossOccPvPAssistType.WhichServerIsWeakly]: '垫底服务器',
};

function payGuesses(tournament: CrossTournament, world: World): void {
  const servers = serverPlaces(tournament);
  const right = {
    [CrossOccPvPAssistType.WhoIsWinner]: tournament.champion,
    [CrossOccPvPAssistType.WhichServerIsWinner]: servers[0],
    [CrossOccPvPAssistType.WhichServerIsWeakly]: servers.at(-1),
  };
  // A guess holds a server's id or a player's, depending on its kind. Areas are searched first,
  // and a player is looked up only when none matches.
  const nameOf = (id: number) =>
    world.areas.find(({ serverId }) => serverId === id)?.name ?? shown(id, world).name ?? '';
  for (const [id, guesses] of Object.entries(tournament.guesses)) {
    const player = world.players.find(Number(id));
    for (const type of Object.values(CrossOccPvPAssistType)) {
      const guess = guesses[type];
      // A kind that was not guessed is passed over. Each right guess brings a mail of its own, so
      // one player can get up to three.
      if (player && guess && guess === right[type])
        sendMail(
          player,
          GUESS_MAIL,
          [guessNames[type], nameOf(guess)],
          parameter.CrossOccupationPVPSupportRewards,
        );
    }
  }
}

function finish(world: World, serverId: number): void {
  const tournament = at(world, serverId);
  // Must come first: the places, the guess about the winner and the chat message all read the
  // champion.
  tournament.champion = winnerOf(tournament.finals.at(-1)![0]!);
  for (const [i, id] of playerPlaces(tournament).entries()) {
    const player = world.players.list.find(each => each.id === id);
    // Places count from 1. A candidate who is not in the list of players still takes up his place,
    // but no reward is sent for it.
    if (player) reward(player, RaceType.cross, 0, i + 1, REWARD_MAIL);
  }
  payGuesses(tournament, world);
  const { id, name, head, role_type, fightScore, serverName } = shown(tournament.champion, world);
  const champion = { id, head, career: role_type, name, power: Number(fightScore), server: serverName };
  sayIn(world, ChannelType.CROSS, everywhere, cardText(ChatMsgType.CROSS_OCC_PVP, { data: [champion] }));
}

// The evening

function steps(day: number): Step[] {
  const race = raceOf(day);
  const finals = crossFinalsStart(parameter, race);
  const qualifying = Array.from({ length: CrossOccPVPQualifyTotalRound }, (_, i): Step[] => {
    const { startTime, endTime, round } = crossQualifyRound(parameter, race, i + 1);
    return [
      {
        at: startTime,
        run(world, serverId) {
          const { groups } = at(world, serverId);
          // The first round was already paired by `invite`. Later ones need the winners that the
          // step at the end of the round before has decided.
          if (round > 1) for (const group of groups) group.push(nextRound(group.at(-1)!));
          tell(world, serverId, kinds.CROSS_OCC_PVP_MATCH_OPPONENT);
        },
      },
      {
        at: endTime,
        run(world, serverId) {
          for (const group of at(world, serverId).groups)
            for (const each of group.at(-1)!) decide(each, CROSS_SESSIONS, world);
          tell(world, serverId, kinds.CROSS_OCC_PVP_FIGHT_RESULT);
        },
      },
    ];
  });
  const deciding = Array.from({ length: CrossOccPVPFinalTotalRound }, (_, i): Step[] => {
    const { startTime, startFightTime, endTime, round } = crossFinalRound(parameter, finals, i + 1);
    return [
      {
        at: startTime,
        run(world, serverId) {
          const tournament = at(world, serverId);
          const { groups } = tournament;
          // Winners stand in the order of their groups, not by strength, so the seats of
          // `firstRound` pair groups 0 and 7, 3 and 4, 1 and 6, 2 and 5.
          const best = groups.map(group => winnerOf(group.at(-1)![0]!));
          if (round === 1)
            Object.assign(tournament, { finals: [firstRound(best)], qualifying: groups, champion: 0 });
          else tournament.finals.push(nextRound(tournament.finals.at(-1)!));
          // Supports hold for one round only; those of the round before were paid at its end.
          tournament.supports = {};
          if (round === 1) tell(world, serverId, kinds.CROSS_OCC_PVP_THIRD_START);
          tell(world, serverId, kinds.CROSS_OCC_PVP_THIRD_MATCH_OPPONENT);
        },
      },
      {
        at: startFightTime,
        run(world, serverId) {
          // The fights are settled here, but supports are paid and the champion is set only at the
          // end of the round.
          for (const each of at(world, serverId).finals.at(-1)!) decide(each, CROSS_SESSIONS, world);
          tell(world, serverId, kinds.CROSS_OCC_PVP_THIRD_FIGHT_RESULT);
        },
      },
      {
        at: endTime,
        run(world, serverId) {
          paySupports(at(world, serverId), world);
          // Supporters are paid after each round, while places, guesses and the champion wait for
          // the last one.
          if (round < CrossOccPVPFinalTotalRound) return;
          finish(world, serverId);
          tell(world, serverId, kinds.CROSS_OCC_PVP_THIRD_FINISH);
        },
      },
    ];
  });
  const open: Step = { at: openOf(day), run: (world, serverId) => invite(world, serverId, day) };
  return [open, ...qualifying.flat(), ...deciding.flat()];
}

/**
 * Stands below `tournaments`, whose maker uses it; that works because the maker runs only once
 * somebody asks for a tournament.
 */
const start = course('a tournament across servers goes on', isCross, steps);

/**
 * Before any finals have begun there is no round, and the result is undefined.
 */
export const finalMatch = ({ finals }: CrossTournament) => finals.at(-1)?.[0];
