import { CHALLENGE_ACTIVITY, CHALLENGE_RANKING, CROSS_STAGE } from '#features/team-challenge/numbers';
import type { ChallengeRecord, ChapterMarks, ChapterRow } from '#features/team-challenge/rows';
import { SysActivityTeamChallenge } from '#features/team-challenge/sys-activity-team-challenge';
import type { FighterRecord, FightRecord } from '#messages/records/fight-record';
import type { RankEntry } from '#messages/records/player-show';
import { activityOf, runsOf } from '#server/activities';
import { serverDay } from '#server/areas';
import { contextOf } from '#server/context';
import { type Context, type Feature, refuse, type Service, serve, type World } from '#server/feature';
import { readOption } from '#server/features/activities/index';
import { fight, fighterOf, monsterFighter, powerOf } from '#server/fight-records';
import { type Cost, giveAll, pay } from '#server/items';
import { sendMail } from '#server/people/mail';
import { fillHall } from '#server/people/team-mates';
import { findTeam, isFull, openTeam, playersOf, type Team, teamOf, teamsFor } from '#server/people/teams';
import { isTownsman, townsfolkOf } from '#server/people/townsfolk';
import { type Player, showOf } from '#server/players';
import { everywhere, shared } from '#server/shared';
import { tables } from '#server/tables';
import { timer } from '#server/timers';
import { ErrorCodes } from '#startup/error-utils';
import { dayNumber } from '#startup/game-calendar';
import { cardText } from '#state/chat-cards';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { AttrType } from '#state/public-def/attributes';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { CommonTeamType } from '#state/public-def/cross-server';

const { TeamChallenge, CrossTeamChallenge } = CommonTeamType;
const { TEAM_CHALLENGE } = ACTIVITY_MODE_TYPE;

const rows = new SysActivityTeamChallenge(tables);
const ROUNDS = rows.maxChapter;

interface Run {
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

declare module '#server/players' {
  interface Player {
    /** In the challenge across servers; a new one begins each week. */
    crossChallenge?: ChallengeRecord & { week: number };
  }
}

// The own server, and all servers

interface Side {
  type: CommonTeamType;
  stage: number;
  /** Nothing for who cannot take part. */
  recordOf(player: Player): ChallengeRecord | undefined;
}

const local: Side = {
  type: TeamChallenge,
  stage: 1,
  recordOf: player => runsOf(player, TEAM_CHALLENGE)[0]?.record,
};

/** Day of the server from which its players meet others. */
const CROSS_DAY = 8;

const isCrossOpen = (player: Player): boolean => serverDay(player, contextOf(player)) >= CROSS_DAY;

const cross: Side = {
  type: CrossTeamChallenge,
  stage: CROSS_STAGE,
  recordOf(player) {
    if (!isCrossOpen(player)) return undefined;
    const today = dayNumber(contextOf(player).now);
    const week = Math.floor(today / 7);
    if (player.crossChallenge?.week !== week) {
      const last = player.crossChallenge;
      player.crossChallenge = { ...newRecord(today), week };
      sendUnclaimed(player, last, CROSS_STAGE);
    }
    renew(player.crossChallenge, today);
    return player.crossChallenge;
  },
};

/** Row of `mailRef`. */
const MAIL = 80_001;

/** A new week begins: what the player has won in the last one, and not taken, comes by mail. */
function sendUnclaimed(player: Player, last: ChallengeRecord | undefined, stage: number): void {
  const { passList = {}, rewardList = {} } = last ?? {};
  const rewards = Object.entries(passList).flatMap(([difficulty, levels]) =>
    rows
      .getChapters(stage, Number(difficulty))
      .filter(({ level }) => levels[level] && !rewardList[Number(difficulty)]?.[level])
      .flatMap(chapter => chapter.rewards as Cost[]),
  );
  if (rewards.length > 0) sendMail(player, MAIL, [], rewards);
}

const sides = [local, cross];
const sideOf = (type: CommonTeamType): Side | undefined => sides.find(side => side.type === type);

const newRecord = (day: number): ChallengeRecord => ({ passList: {}, rewardList: {}, count: 0, day });

/** Each day brings new challenges. */
function renew(record: ChallengeRecord, day: number): void {
  if (record.day !== day) Object.assign(record, { day, count: 0 });
}

const ownRecord = (side: Side, player: Player): ChallengeRecord =>
  side.recordOf(player) ?? refuse('the challenge is not open');

function isPassed({ passList }: ChallengeRecord, difficulty: number): boolean {
  return Object.keys(passList?.[difficulty] ?? {}).length >= ROUNDS;
}

function isOpen(record: ChallengeRecord, player: Player, difficulty: number): boolean {
  if (difficulty < 1 || difficulty > rows.maxDiff) return false;
  const hasDay = serverDay(player, contextOf(player)) >= rows.getOpenDay(difficulty);
  return hasDay && (difficulty === 1 || isPassed(record, difficulty - 1));
}

function mark(record: ChallengeRecord, list: 'passList' | 'rewardList', difficulty: number, level: number) {
  const marks: ChapterMarks = record[list] ?? {};
  record[list] = marks;
  marks[difficulty] = { ...marks[difficulty], [level]: 1 };
}

// What the player does on the screen

const Option = { claim: 1, buy: 2 } as const;

function option(side: Side, player: Player, ask: Readonly<Record<string, number>>): object {
  const record = ownRecord(side, player);
  if (ask.opt === Option.buy) {
    const cost = pay(player, rows.teamChallengeMainConfig.buyCost);
    record.count = (record.count ?? 0) - 1;
    return { cost, count: record.count };
  }
  const { diff = 0, level = 0 } = ask;
  const row = rows.getChapters(side.stage, diff)[level - 1];
  if (ask.opt !== Option.claim || !row) refuse('no such operation');
  if (!record.passList?.[diff]?.[level]) refuse('the chapter has yet to be passed');
  if (record.rewardList?.[diff]?.[level]) refuse('claimed already');
  mark(record, 'rewardList', diff, level);
  return { diff, level, reward: giveAll(player, row.rewards) };
}

function recruit(side: Side, player: Player, difficulty: number, context: Context): object {
  if (!isOpen(ownRecord(side, player), player, difficulty))
    refuse('the difficulty is closed', ErrorCodes.activity_level_not_open);
  openTeam(context, side.type, player, difficulty);
  return {};
}

// The fight

/** Seconds in which townsfolk choose a buff, for which the others wait for somebody, and after which nobody comes back. */
const CHOICE = 2;
const PATIENCE = 20;
const FORGOTTEN = 300;
/** What a chosen buff adds to the worth of a fighter. */
const BUFF_WORTH = 0.06;

function ownTeam(side: Side, player: Player, context: Context): Team {
  return teamOf(context, side.type, player) ?? refuse('in no such team', ErrorCodes.activity_not_team);
}

function enter(side: Side, player: Player, context: Context): object {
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
    ...{
      difficulty,
      level: 0,
      isWon: true,
      record: {},
      fighters,
      buffs: {},
      done: [],
      absent: [],
      since: context.now,
    },
  };
  beginRound(context, team, team.challenge);
  return {};
}

const chapterOf = ({ type }: Team, { difficulty, level }: Run): ChapterRow =>
  rows.getChapters(sideOf(type)!.stage, difficulty)[level - 1]!;

function bossOf(chapter: ChapterRow): FighterRecord {
  const [[monster, strength] = [0, 0]] = tables.monsterCampRef![chapter.monster[0]!]!.Monstercamp!;
  return monsterFighter(monster, strength)!;
}

/** Buffs count when the round is decided, and act when it is shown. */
function withBuffs(fighter: FighterRecord, { buffs }: Run): FighterRecord {
  const worth = 1 + BUFF_WORTH * (buffs[fighter.id!]?.length ?? 0);
  const attrs = Object.entries(fighter.attrs ?? {}).map(([id, value]) => [id, value * worth]);
  return { ...fighter, attrs: Object.fromEntries(attrs) };
}

function beginRound(world: World, team: Team, run: Run): void {
  run.level++;
  run.done = [];
  const boss = bossOf(chapterOf(team, run));
  const record = fight(
    run.fighters.map(fighter => withBuffs(fighter, run)),
    [boss],
    world.random,
  );
  run.isWon = record.winSide === 0;
  const leftFights = run.fighters.map(fighter => ({ ...fighter, lifePerc: Number(run.isWon) }));
  run.record = { ...record, leftFights };
  for (const player of playersOf(world, team)) tellRound(player, run);
  const { serverId, id } = team;
  world.after(FORGOTTEN, goOn, { serverId, id, since: run.since, level: run.level, isLost: true });
}

function tellRound(player: Player, { level, record }: Run): void {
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
  run.fighters = run.fighters.map(fighter =>
    fighter.id === id ? { ...fighter, buffs: [...(fighter.buffs ?? []), { value: [buff] }] } : fighter,
  );
}

/** The chapter counts for all members as soon as one of them has seen its end. */
function pass(world: World, team: Team, { difficulty, level }: Run): void {
  for (const player of playersOf(world, team)) {
    const record = isTownsman(player) ? undefined : sideOf(team.type)!.recordOf(player);
    if (record) mark(record, 'passList', difficulty, level);
  }
}

function selectBuff(side: Side, player: Player, buffId: number, level: number, context: Context) {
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
function finish(side: Side, player: Player, level: number, context: Context): object {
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
function giveUp(side: Side, player: Player, context: Context): object {
  const team = teamOf(context, side.type, player);
  if (!team?.challenge) return {};
  delete team.challenge;
  for (const other of playersOf(context, team))
    if (other !== player) contextOf(other).push('onTeamChallengeExit', {});
  return {};
}

// What townsfolk post

/** Seconds for which an invitation in the chat is good. */
const INVITED_FOR = 300;

/** To a team that everybody can join who has come as far. */
function invitation(speaker: Player, context: Context): string | undefined {
  fillHall(context, TeamChallenge, speaker);
  const team = teamsFor(context, TeamChallenge, speaker).find(each => each.approval === 0 && !isFull(each));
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

// Rankings

interface RankedTeam {
  ids: number[];
  seconds: number;
  damages: number[];
}

/** By stage and difficulty. */
const rankings = shared('ranking of the team challenge', () => ({
  lists: {} as Record<string, RankedTeam[]>,
}));

/** Places that are kept. */
const LONGEST = 100;

/** All health of the bosses, by what each fighter is worth. */
function damagesOf(fighters: readonly FighterRecord[], chapters: readonly ChapterRow[]): number[] {
  const health = chapters.reduce((sum, row) => sum + (bossOf(row).attrs?.[AttrType.fin_hp] ?? 0), 0);
  const worths = fighters.map(({ fightScore }) => Number(fightScore) || 1);
  const all = worths.reduce((sum, worth) => sum + worth, 0);
  return worths.map(worth => Math.floor((health * worth) / all));
}

function rankingFor(side: Side, player: Player, difficulty: number, context: Context): RankedTeam[] {
  const { lists } = rankings(context, side === cross ? everywhere : player);
  const key = `${side.stage} ${difficulty}`;
  lists[key] ??= townTeams(side, player, difficulty, context);
  return lists[key];
}

/** Neighbours who have passed the difficulty before anybody else. */
function townTeams(side: Side, player: Player, difficulty: number, context: Context): RankedTeam[] {
  const chapters = rows.getChapters(side.stage, difficulty);
  const last = chapters.at(-1);
  if (!last) return [];
  const needed = powerOf(bossOf(last));
  const folk = townsfolkOf(context, player).map(({ id }) => fighterOf(id, context)!);
  const pairs = folk.slice(1).map((fighter, i) => [folk[i]!, fighter]);
  return pairs
    .map(pair => ({ pair, worth: pair.reduce((sum, fighter) => sum + powerOf(fighter), 0) / needed }))
    .filter(({ worth }) => worth >= 1)
    .map(({ pair, worth }) => ({
      ids: pair.map(({ id }) => id!),
      seconds: Math.round(120 + 180 / worth),
      damages: damagesOf(pair, chapters),
    }))
    .sort((a, b) => a.seconds - b.seconds);
}

/** Each team stands there once, with its best time. */
function enrol(context: Context, team: Team, { difficulty, fighters, since }: Run): void {
  const side = sideOf(team.type)!;
  const leader = context.players.find(team.leader)!;
  const list = rankingFor(side, leader, difficulty, context);
  const ids = fighters.map(({ id }) => id!);
  const seconds = context.now - since;
  const known = list.findIndex(other => [...other.ids].sort().join() === [...ids].sort().join());
  if (known >= 0 && list[known]!.seconds <= seconds) return;
  if (known >= 0) list.splice(known, 1);
  list.push({ ids, seconds, damages: damagesOf(fighters, rows.getChapters(side.stage, difficulty)) });
  list.sort((a, b) => a.seconds - b.seconds);
  list.splice(LONGEST);
}

/** Two entries for each team, also for who was alone. Friends can be invited from the list. */
function ranking(side: Side, player: Player, from: number, to: number, difficulty: number, context: Context) {
  const teams = rankingFor(side, player, difficulty, context).slice(Math.max(0, from - 1), Math.max(0, to));
  const list = teams.flatMap(({ ids, seconds, damages }, place): RankEntry[] =>
    [0, 1].map(i => {
      const member = i % ids.length;
      const isFriend = Number(!!player.friends?.includes(ids[member]!));
      return {
        ...showOf(context.players.find(ids[member]!)!),
        fightScore: String(context.totals(context.players.find(ids[member]!)!).fightScore),
        value: Math.max(1, from) + place,
        valueStr: [seconds, damages[member], isFriend].join(),
      };
    }),
  );
  return { list };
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
    [TEAM_CHALLENGE]: {
      begin({ player, context, row, times }) {
        // In a pause between two weeks the old record still stands.
        if (times.openTime <= context.now)
          sendUnclaimed(
            player,
            player.activities[row.id]?.record as ChallengeRecord | undefined,
            local.stage,
          );
        return newRecord(dayNumber(context.now));
      },
      renew: ({ record, context }) => renew(record, dayNumber(context.now)),
      option: ({ player }, ask) => option(local, player, ask),
    },
  },
  joinFault(player, { type, extra, challenge }) {
    const side = sideOf(type);
    if (!side || isTownsman(player)) return undefined;
    if (challenge) return ErrorCodes.activity_start_fight;
    const record = side.recordOf(player);
    return record && isOpen(record, player, extra.copyLevel) ? undefined : ErrorCodes.activity_level_not_open;
  },
  entered(player, context) {
    for (const { type } of sides) {
      const run = teamOf(context, type, player)?.challenge;
      if (run) tellRound(player, run);
    }
  },
  gossip: [{ channel: ChannelType.TEAM, text: invitation }],
  crossRanks: {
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
      const record = cross.recordOf(player);
      return { crossMode: Number(!!record), cycleDataStr: record ? JSON.stringify(record) : '' };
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
