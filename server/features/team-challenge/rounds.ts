import type { ChapterRow } from '#features/team-challenge/rows';
import type { FighterRecord, FightRecord } from '#messages/records/fight-record';
import { contextOf } from '#server/context';
import { type Context, refuse, type World } from '#server/feature';
import { fight, fighterOf, withBuffs } from '#server/fight-records';
import { findTeam, playersOf, type Team, teamOf } from '#server/people/teams';
import { isTownsman } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { timer } from '#server/timers';
import { ErrorCodes } from '#startup/error-utils';
import { enrol } from './rankings';
import { bossOf, isOpen, isPassed, mark, ownRecord, ROUNDS, rows, type Side, sideOf } from './sides';

export interface Run {
  difficulty: number;
  /** The round that is fought now, from 1, and whether the team wins it. */
  level: number;
  isWon: boolean;
  record: FightRecord;
  /** As they were at the beginning, with the buffs that they have chosen since. */
  fighters: FighterRecord[];
  /** By player: rows of the table. */
  buffs: Record<number, number[]>;
  /** Who is done with the round. */
  done: number[];
  /** Who has let the others wait once, such as a player whose connection is lost. */
  absent: number[];
  /** Server seconds. */
  since: number;
}

declare module '#server/people/teams' {
  interface Team {
    /** What its members fight in the challenge. */
    challenge?: Run;
  }
}

/** Seconds in which townsfolk choose a buff, for which the others wait for somebody, and after which nobody comes back. */
const CHOICE = 2;
const PATIENCE = 20;
const FORGOTTEN = 300;

function ownTeam(side: Side, player: Player, context: Context): Team {
  return teamOf(context, side.type, player) ?? refuse('in no such team', ErrorCodes.activity_not_team);
}

export function enter(side: Side, player: Player, context: Context): object {
  const team = ownTeam(side, player, context);
  const { copyLevel: difficulty } = team.extra;
  if (team.leader !== player.id) refuse('only the leader can do that');
  if (team.challenge) refuse('the team fights already', ErrorCodes.activity_start_fight);
  if (team.members.some(({ id, isReady }) => !isReady && id !== player.id)) refuse('somebody is not ready');
  if (!isOpen(ownRecord(side, player), player, difficulty))
    refuse('the difficulty is closed', ErrorCodes.activity_level_not_open);
  // Who has passed the difficulty helps the others, and needs no challenge of his own.
  const records = playersOf(context, team)
    .filter(member => !isTownsman(member))
    .map(member => ownRecord(side, member))
    .filter(record => !isPassed(record, difficulty));
  if (records.some(({ count = 0 }) => count >= rows.maxClgCount))
    refuse('no challenge left', ErrorCodes.activity_not_count);
  for (const record of records) record.count = (record.count ?? 0) + 1;
  const fighters = team.members.map(({ id }) => fighterOf(id, context)!);
  team.challenge = {
    difficulty,
    level: 0,
    isWon: true,
    record: {},
    fighters,
    buffs: {},
    done: [],
    absent: [],
    since: context.now,
  };
  beginRound(context, team, team.challenge);
  return {};
}

const chapterOf = ({ type }: Team, { difficulty, level }: Run): ChapterRow =>
  rows.getChapters(sideOf(type)!.stage, difficulty)[level - 1]!;

function beginRound(world: World, team: Team, run: Run): void {
  run.level++;
  run.done = [];
  const boss = bossOf(chapterOf(team, run));
  const record = fight(run.fighters, [boss], world.random);
  run.isWon = record.winSide === 0;
  const leftFights = run.fighters.map(fighter => ({ ...fighter, lifePerc: Number(run.isWon) }));
  run.record = { ...record, leftFights };
  for (const player of playersOf(world, team)) tellRound(player, run);
  const { serverId, id } = team;
  world.after(FORGOTTEN, goOn, { serverId, id, since: run.since, level: run.level, isLost: true });
}

export function tellRound(player: Player, { level, record }: Run): void {
  contextOf(player).push('onTeamChallengeFightInfo', { level, totalLevel: ROUNDS, record });
}

interface Step {
  serverId: number;
  id: number;
  since: number;
  level: number;
  /** Nobody waits any longer for who has not chosen. */
  isLate?: boolean;
  /** Nobody has reported anything. */
  isLost?: boolean;
}

const goOn = timer('a team goes on with its challenge', (world, step: Step) => {
  const team = findTeam(world, step, step.id);
  const run = team?.challenge;
  if (!run || run.since !== step.since || run.level !== step.level) return;
  if (step.isLost) {
    delete team.challenge;
    return;
  }
  const isAwaited = ({ id }: Player) => !run.done.includes(id) && !run.absent.includes(id);
  const waiting = playersOf(world, team).filter(isAwaited);
  for (const player of waiting)
    if (isTownsman(player)) choose(run, player.id, world.random.pick(left(run, player.id)) ?? 0);
  const missing = waiting.filter(player => !isTownsman(player)).map(({ id }) => id);
  if (missing.length > 0 && !step.isLate) return;
  run.absent.push(...missing);
  beginRound(world, team, run);
});

/** Buffs that the player has not got yet. */
const left = ({ buffs }: Run, id: number): number[] =>
  rows.teamChallengeBuffConfig.map(row => row.id).filter(buff => !buffs[id]?.includes(buff));

function choose(run: Run, id: number, buffId: number): void {
  run.done.push(id);
  if (buffId === 0) return;
  const { buff } = rows.teamChallengeBuffConfig.find(row => row.id === buffId)!;
  run.buffs[id] = [...(run.buffs[id] ?? []), buffId];
  run.fighters = run.fighters.map(fighter => (fighter.id === id ? withBuffs(fighter, [buff]) : fighter));
}

/** The chapter counts for all members as soon as one of them has seen its end. */
function pass(world: World, team: Team, { difficulty, level }: Run): void {
  for (const player of playersOf(world, team)) {
    const record = isTownsman(player) ? undefined : sideOf(team.type)!.recordOf(player);
    // Also those before: the record may have begun anew with a week since.
    if (record) for (let won = 1; won <= level; won++) mark(record, 'passList', difficulty, won);
  }
}

export function selectBuff(side: Side, player: Player, buffId: number, level: number, context: Context) {
  const team = teamOf(context, side.type, player);
  const run = team?.challenge;
  // The others have given up meanwhile.
  if (!run) return { reason: 1 };
  // The report has come before.
  if (level <= run.level || run.done.includes(player.id)) return { reason: 0 };
  if (level !== run.level + 1 || level > ROUNDS || !run.isWon) refuse('the round is not won');
  if (buffId !== 0 && !left(run, player.id).includes(buffId)) refuse('no such buff is offered');
  choose(run, player.id, buffId);
  pass(context, team, run);
  const step = { serverId: team.serverId, id: team.id, since: run.since, level: run.level };
  context.after(CHOICE, goOn, step);
  context.after(PATIENCE, goOn, { ...step, isLate: true });
  return { reason: 0 };
}

/** The last round is over. Whoever comes later finds all done. */
export function finish(side: Side, player: Player, level: number, context: Context): object {
  const team = teamOf(context, side.type, player);
  const run = team?.challenge;
  if (!run) return {};
  if (level !== ROUNDS + 1 || run.level !== ROUNDS || !run.isWon) refuse('the last round is not won');
  pass(context, team, run);
  enrol(context, team, run);
  delete team.challenge;
  return {};
}

/** One gives up for all. */
export function giveUp(side: Side, player: Player, context: Context): object {
  const team = teamOf(context, side.type, player);
  if (!team?.challenge) return {};
  delete team.challenge;
  for (const other of playersOf(context, team))
    if (other !== player) contextOf(other).push('onTeamChallengeExit', {});
  return {};
}
