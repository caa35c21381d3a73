import { OccuPationPVPEventPush } from '#features/tournament/kinds';
import { RaceType } from '#features/tournament/rows';
import {
  finalRound,
  finalsStart,
  LOCAL_SESSIONS,
  OccPVPFinalTotalRound,
  preRound,
} from '#features/tournament/stages';
import { familyOf } from '#server/careers';
import { contextOf } from '#server/context';
import type { World } from '#server/feature';
import { beats } from '#server/fight-records';
import { sayIn } from '#server/people/chat';
import { sendMail } from '#server/people/mail';
import { residentsOf } from '#server/people/residents';
import { strengthsOf } from '#server/people/strength';
import { openingLevel } from '#server/people/usual-progress';
import type { Player } from '#server/players';
import { shared } from '#server/shared';
import { cardText } from '#state/chat-cards';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { Functions } from '#state/public-def/functions';
import {
  type Bracket,
  decide,
  firstRound,
  type Match,
  matchOf,
  nextRound,
  processOf,
  shown,
  winnerOf,
} from './bracket';
import { course, isLocal, parameter, raceOf, rows, type Step } from './timetable';

/** Somebody in the qualifying rounds of his career. Before and after the last one. */
interface Entrant {
  id: number;
  power: number;
  score: number;
  lastScore: number;
  rank: number;
  lastRank: number;
}

/** The tournament of one career. */
interface Contest {
  entrants: Entrant[];
  /** Of the present qualifying round; the second is 0 for who has nobody to fight. */
  pairs: [number, number][];
  /** Qualifying rounds that have begun. */
  round: number;
  /** Of the last finals, until the next ones begin. */
  finals: Bracket;
  /** Who stands behind whom in the present final round, by player. */
  supports: Record<number, number>;
  /** Told when the last round is over; 0 before. */
  champion: number;
}

interface Tournament {
  day: number;
  /** Who has signed up. */
  joined: number[];
  careers: Record<number, Contest>;
}

export const CAREERS = [1, 2, 3];

const newContest = (): Contest => ({
  entrants: [],
  pairs: [],
  round: 0,
  finals: [],
  supports: {},
  champion: 0,
});

/** Of one area. The first who asks sets its clock. */
export const tournamentOf = shared('tournament', (world, { serverId }): Tournament => {
  start(world, serverId);
  return { day: 0, joined: [], careers: Object.fromEntries(CAREERS.map(career => [career, newContest()])) };
});

const at = (world: World, serverId: number): Tournament => tournamentOf(world, { serverId });
/** For the tournament of that day; who has signed up for another one has no part in it. */
export function signUpsOf(world: World, serverId: number, day: number): Tournament {
  const state = at(world, serverId);
  if (state.day < day) Object.assign(state, { day, joined: [] });
  return state;
}

const contests = (world: World, serverId: number): Contest[] => Object.values(at(world, serverId).careers);

function tell(world: World, serverId: number, event: string): void {
  for (const player of world.players.ofArea(serverId))
    contextOf(player).push('onAreaOccPvPEventPush', { event });
}

// Qualifying rounds

const BEGIN = 100;
const WON = 30;
const LOST = 20;

const firstLevel = openingLevel(Functions.TOURNAMENT);

/** Those who have signed up, and the residents of their career. */
function gather(world: World, serverId: number, day: number): void {
  const { joined, careers, day: latest } = signUpsOf(world, serverId, day);
  // Who has signed up for a later one has no part in this.
  const players = latest === day ? joined.map(id => world.players.find(id)!) : [];
  const residents = residentsOf(world, serverId).filter(({ level }) => level >= firstLevel);
  for (const career of CAREERS) {
    const all = [
      ...players
        .filter(({ info }) => familyOf(info.roleType) === career)
        .map(player => ({ id: player.id, power: contextOf(player).totals().fightScore })),
      ...residents
        .filter(({ family }) => family === career)
        .map(({ id, fightScore }) => ({ id, power: fightScore })),
    ];
    // Until somebody has won, the strongest stand above.
    all.sort((a, b) => b.power - a.power);
    const entrants = all.map(({ id, power }, i): Entrant => {
      const rank = i + 1;
      return { id, power, score: BEGIN, lastScore: BEGIN, rank, lastRank: rank };
    });
    Object.assign(careers[career]!, { entrants, pairs: [], round: 0 });
  }
}

/** Those with the same score meet; luck decides among them. */
function pair(contest: Contest, { random }: World): void {
  contest.round++;
  const order = contest.entrants
    .map(({ id, score }) => ({ id, score, luck: random.next() }))
    .sort((a, b) => b.score - a.score || a.luck - b.luck);
  contest.pairs = Array.from({ length: Math.ceil(order.length / 2) }, (_, i) => [
    order[2 * i]!.id,
    order[2 * i + 1]?.id ?? 0,
  ]);
}

/** Who has nobody to fight wins. */
function fightPairs({ entrants, pairs }: Contest, world: World): void {
  const byId = new Map(entrants.map(entrant => [entrant.id, entrant]));
  for (const [first, second] of pairs) {
    const sides = [first, second].flatMap(id => byId.get(id) ?? []);
    const ids = sides.map(({ id }) => id);
    const [own = 0, other = 0] = strengthsOf(world, ids);
    const hasWon = sides.length < 2 || beats(own, other, world.random);
    for (const [i, entrant] of sides.entries()) {
      entrant.lastScore = entrant.score;
      entrant.score = Math.max(0, entrant.score + ((i === 0) === hasWon ? WON : -LOST));
    }
  }
  entrants.sort((a, b) => b.score - a.score || b.power - a.power);
  for (const [i, entrant] of entrants.entries())
    Object.assign(entrant, { lastRank: entrant.rank, rank: i + 1 });
}

// Finals

const FINALISTS = 8;

function beginFinals(world: World, serverId: number): void {
  for (const contest of contests(world, serverId)) {
    const best = contest.entrants.slice(0, FINALISTS).map(({ id }) => id);
    Object.assign(contest, { finals: [firstRound(best)], supports: {}, champion: 0 });
  }
}

/** Text of `mailRef`. */
const REWARD_MAIL = 300_001;
const SUPPORT_MAIL = 300_002;

function paySupports({ finals, supports }: Contest, world: World): void {
  const winners = finals.at(-1)!.map(winnerOf);
  for (const [id, chosen] of Object.entries(supports)) {
    const player = world.players.find(Number(id));
    const name = world.players.find(chosen)?.info.name ?? '';
    if (player && winners.includes(chosen))
      sendMail(player, SUPPORT_MAIL, [name], parameter.occupationPVPSupportRewards);
  }
}

/** Who has come further in the finals stands before who has not, and all before those who missed them. */
export function placesOf({ entrants, finals }: Contest): number[] {
  const reached = ({ id }: Entrant) =>
    finals[0]?.some(({ players }) => players.includes(id)) ? 1 + processOf(finals, id) : 0;
  return [...entrants].sort((a, b) => reached(b) - reached(a) || a.rank - b.rank).map(({ id }) => id);
}

function finish(world: World, serverId: number): void {
  const { joined, careers } = at(world, serverId);
  for (const contest of Object.values(careers)) contest.champion = winnerOf(contest.finals.at(-1)![0]!);
  for (const career of CAREERS) {
    for (const [i, id] of placesOf(careers[career]!).entries()) {
      const player = joined.includes(id) && world.players.find(id);
      if (player) reward(player, RaceType.local, career, i + 1, REWARD_MAIL);
    }
  }
  const data = CAREERS.flatMap(career => {
    const { champion } = careers[career]!;
    if (!champion) return [];
    const { id, name, head, fightScore } = shown(champion, world);
    return [{ id, head, career, name, power: Number(fightScore), server: '' }];
  });
  if (data.length === 0) return;
  sayIn(world, ChannelType.NEWS, { serverId }, cardText(ChatMsgType.AREA_OCC_PVP, { data }));
  // The card has a text for all contests.
  const names = data.map(({ name }) => name).join('、');
  sayIn(world, ChannelType.NEWS, { serverId }, `恭喜${names}夺得本届职业竞技冠军！`, undefined, { roll: 1 });
}

export function reward(player: Player, type: RaceType, career: number, place: number, mail: number): void {
  const row = rows.occupationPVPRewards.find(
    ({ type: kind, occupation, rank: [best, worst] }) =>
      kind === type && occupation === career && best <= place && place <= worst,
  );
  if (row) sendMail(player, mail, [String(place)], row.rewards);
}

// The evening

const { AREA_OCC_PVP_MATCH_OPPONENT, AREA_OCC_PVP_FIGHT_RESULT } = OccuPationPVPEventPush;
const { AREA_OCC_PVP_FINALS_NEW_ROUND, AREA_OCC_PVP_FINALS_FIGHT_RESULT } = OccuPationPVPEventPush;

function steps(day: number): Step[] {
  const race = raceOf(day);
  const finals = finalsStart(parameter, race);
  const qualifying = Array.from({ length: parameter.occupationPVPPreliminaryRounds }, (_, i): Step[] => {
    const { startTime, endTime, round } = preRound(parameter, race, i + 1);
    return [
      {
        at: startTime,
        run(world, serverId) {
          if (round === 1) gather(world, serverId, day);
          for (const contest of contests(world, serverId)) pair(contest, world);
          tell(world, serverId, AREA_OCC_PVP_MATCH_OPPONENT);
        },
      },
      {
        at: endTime,
        run(world, serverId) {
          for (const contest of contests(world, serverId)) fightPairs(contest, world);
          tell(world, serverId, AREA_OCC_PVP_FIGHT_RESULT);
        },
      },
    ];
  });
  const deciding = Array.from({ length: OccPVPFinalTotalRound }, (_, i): Step[] => {
    const { startTime, startFightTime, endTime, round } = finalRound(parameter, finals, i + 1);
    return [
      {
        at: startTime,
        run(world, serverId) {
          if (round === 1) beginFinals(world, serverId);
          else
            for (const contest of contests(world, serverId)) {
              contest.finals.push(nextRound(contest.finals.at(-1)!));
              contest.supports = {};
            }
          tell(world, serverId, AREA_OCC_PVP_FINALS_NEW_ROUND);
        },
      },
      {
        at: startFightTime,
        run(world, serverId) {
          for (const { finals } of contests(world, serverId))
            for (const each of finals.at(-1)!) decide(each, LOCAL_SESSIONS, world);
          tell(world, serverId, AREA_OCC_PVP_FINALS_FIGHT_RESULT);
        },
      },
      {
        at: endTime,
        run(world, serverId) {
          for (const contest of contests(world, serverId)) paySupports(contest, world);
          if (round === OccPVPFinalTotalRound) finish(world, serverId);
        },
      },
    ];
  });
  return [...qualifying, ...deciding].flat();
}

const start = course('a tournament goes on', isLocal, steps);

/** When the champions of that day are known. */
export const endOf = (day: number): number => steps(day).at(-1)!.at;

/** What goes on in a career that somebody watches: his own match, or the first one that is fought. */
export function watchedMatch({ finals }: Contest, playerId: number): Match | undefined {
  const round = finals.at(-1) ?? [];
  return (
    matchOf(finals, finals.length, playerId) ??
    round.find(({ players }) => players.every(Boolean)) ??
    round[0]
  );
}
