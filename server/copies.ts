import type { MonsterCampEntry } from '#battle/field/monster-rows';
import type { CopyLevelRow, CopyTableRow } from '#features/copies/rows';
import type { ReplyOf, RequestOf } from '#messages/routes';
import { CopyType } from '#state/public-def/copies';
import type { FunctionOpenId } from '#state/public-def/functions';
import { TaskConditionType } from '#state/public-def/tasks';
import { contextOf } from './context';
import { awaitTicket } from './copies/copy-tickets';
import { type Context, refuse } from './feature';
import { type Cost, giveAll, held, pay } from './items';
import { needOpen } from './open-functions';
import type { Player } from './players';
import { tables } from './tables';
import { meets } from './tasks';
import { canBeat, leastTime, spendFight } from './victories';

declare module './players' {
  interface Player {
    /** The level of a copy that he is in. */
    visit?: Visit;
    /** The same with a team, which goes on while he is elsewhere: it may have won several times before he is paid. */
    teamVisits?: Visit[];
  }
}

const { system_open_day, value_playerLevel, value_stagePass } = TaskConditionType;

export interface Visit {
  copyType: number;
  level: number;
  /** In server seconds. */
  since: number;
  /** Monsters that have fallen, by id. */
  kills: Record<number, number>;
  isPassed: boolean;
  /** He is so strong that he need not fight there. */
  isCrushed?: boolean;
  /** When it was, in server seconds; the end is reported later where others have to wait for it. */
  passedAt?: number;
  /** He only helps a team: the level does not count for him. */
  isHelper?: boolean;
}

type EndReply = ReplyOf<'connector.copyHandler.copyEnd'>;

/** A level of which something is asked. Levels count from 1. */
export interface Level {
  player: Player;
  copy: CopyTableRow;
  row: CopyLevelRow;
  level: number;
  context: Context;
  /** What was won there; nothing before the end, nor for a sweep. */
  visit?: Visit;
}

/** How somebody comes to the rewards of a level. */
export interface Way {
  isSweep: boolean;
  /** Paid for by a video. */
  isAd: boolean;
  /** What the client says of a team's fight: seconds that were left, and who has dealt how much damage. */
  fightTime?: number;
  memberList?: RequestOf<'connector.copyHandler.copyEnd'>['memberList'];
}

/** What a feature decides about its copy; what it leaves out goes the usual way. */
export interface CopyRules {
  /** Refuses who may not enter, and gives the reply. The player has a ticket, and has come so far. */
  enter?(level: Level): ReplyOf<'connector.copyHandler.enterCopy'>;
  /**
   * Monsters whose fall the client reports; the last one clears the level. Usually all; with none the end is all that the
   * server hears.
   */
  reported?(row: CopyLevelRow): readonly MonsterCampEntry[];
  /** What the end costs; a ticket without it. Refuses before anything has changed. */
  price?(level: Level, way: Way): Cost[];
  /** All that the level brings. */
  rewards?(level: Level, way: Way): Cost[];
  /** Something is to be added to the reply, such as reward cards. */
  ended?(level: Level, way: Way, reply: EndReply): EndReply;
}

export type CopyServices = { [Copy in CopyType]?: CopyRules };

export const clearedOf = ({ info }: Player, copyType: number): number => info.copyLevel?.[copyType] ?? 0;

export const levelsOf = (copyType: number): CopyLevelRow[] =>
  tables.copyLevelRef.filter(({ copyId }) => copyId === copyType);

export function rulesOf({ features }: Context, copyType: number): CopyRules {
  const rules = features.flatMap(({ copies }) => copies?.[copyType as CopyType] ?? []);
  if (rules.length > 1) throw new Error(`two features serve the copy ${copyType}`);
  return rules[0] ?? refuse('no such copy');
}

/** Whether the player can play it is another question. */
function findLevel(player: Player, copyType: number, level: number): Level {
  const copy = tables.copyRef.find(({ id }) => id === copyType) ?? refuse('no such copy');
  const row = levelsOf(copyType)[level - 1] ?? refuse('no such level');
  return { player, copy, row, level, context: contextOf(player) };
}

/** Refuses a level that the player cannot play. `highest` is for copies where he may go further than his next one. */
export function levelOf(
  player: Player,
  copyType: number,
  level: number,
  highest = clearedOf(player, copyType) + 1,
): Level {
  const found = findLevel(player, copyType, level);
  if (level > highest) refuse('the levels before have yet to be cleared');
  const {
    unlockingConditions: day = 0,
    unlockingConditions2: stage = 0,
    unlockingConditions3: role = 0,
  } = found.row;
  if (!meets(player, [system_open_day, day])) refuse('the level opens on a later day');
  if (!meets(player, [value_stagePass, stage])) refuse('a stage has yet to be passed');
  if (!meets(player, [value_playerLevel, role])) refuse('the role has yet to grow');
  return found;
}

const usualPrice = ({ item }: CopyTableRow): Cost[] => (item ? [[item, 1]] : []);

export function enter(player: Player, copyType: number, wanted: number) {
  const level = levelOf(player, copyType, wanted);
  needOpen(player, level.copy.unlockingConditions as FunctionOpenId);
  const rules = rulesOf(level.context, copyType);
  for (const [item, amount] of usualPrice(level.copy)) if (held(player, item) < amount) refuse('no ticket');
  const reply = rules.enter?.(level) ?? {};
  const { context, row } = level;
  const { crushScore = Number.POSITIVE_INFINITY } = row;
  const isCrushed = context.totals(player).fightScore >= crushScore;
  player.visit = { copyType, level: wanted, since: context.now, kills: {}, isPassed: isCrushed, isCrushed };
  return reply;
}

const monstersOf = ({ baseCamp }: CopyLevelRow): MonsterCampEntry[] =>
  baseCamp.flatMap(id => tables.monsterCampRef![id]?.Monstercamp ?? []);

const reportedOf = (rules: CopyRules, row: CopyLevelRow): readonly MonsterCampEntry[] =>
  rules.reported?.(row) ?? monstersOf(row);

/** Of a fight without reports the server only knows how strong the player is, and how long he has been there. */
function canHaveWon({ since }: Visit, { player, copy, row, context }: Level): boolean {
  const { Ttime = 0 } = copy;
  const isLongEnough = context.now - since >= leastTime.copyWave * row.baseCamp.length;
  return isLongEnough && monstersOf(row).every(entry => canBeat(player, entry, Ttime));
}

/** Answers whether this kill has cleared the level. */
export function countKill(player: Player, monsterId: number): boolean {
  const visit = player.visit ?? refuse('the player is in no copy');
  const row = levelsOf(visit.copyType)[visit.level - 1]!;
  const counts = new Map<number, number>();
  const reported = reportedOf(rulesOf(contextOf(player), visit.copyType), row);
  if (reported.length === 0) refuse('nobody reports kills there');
  for (const [id, , count] of reported) {
    counts.set(id, (counts.get(id) ?? 0) + count);
  }
  const fallen = (visit.kills[monsterId] ?? 0) + 1;
  // Monsters that have joined a wave later count for nothing.
  if (fallen <= (counts.get(monsterId) ?? 0)) visit.kills[monsterId] = fallen;
  const { Ttime = 0 } = tables.copyRef.find(({ id }) => id === visit.copyType)!;
  const areBeaten = reported.every(entry => canBeat(player, entry, Ttime));
  visit.isPassed = areBeaten && [...counts].every(([id, count]) => visit.kills[id] === count);
  return visit.isPassed;
}

/** From the share of the time that a fight has taken: 1 is the best of 6. */
const GRADES = 6;
export function gradeOf({ since, passedAt }: Visit, { Ttime = 0 }: CopyTableRow, now: number): number {
  const seconds = (passedAt ?? now) - since;
  return Ttime > 0 ? Math.min(GRADES, 1 + Math.floor((seconds / Ttime) * GRADES)) : 1;
}

/** What the player has won there and not been paid for. */
function wonVisit(level: Level): Visit {
  const { player, copy, row, context } = level;
  const { visit, teamVisits = [] } = player;
  const visits = copy.id === CopyType.CopyTypeTeam ? teamVisits : visit ? [visit] : [];
  const isUnseen = reportedOf(rulesOf(context, copy.id), row).length === 0;
  const isWon = (each: Visit) => each.isPassed || (isUnseen && canHaveWon(each, level));
  const isThere = (each: Visit) => each.copyType === copy.id && each.level === level.level;
  return visits.find(each => isThere(each) && isWon(each)) ?? refuse('the level has not been won');
}

function leave(player: Player, visit: Visit): void {
  if (player.visit === visit) delete player.visit;
  else player.teamVisits = player.teamVisits?.filter(each => each !== visit);
}

/** The rewards of a level, for a visit that was won or for a sweep. Each is paid for here, and once. */
export function end(player: Player, copyType: number, wanted: number, way: Way): EndReply {
  const cleared = clearedOf(player, copyType);
  if (way.isSweep && wanted > cleared) refuse('only cleared levels can be swept');
  // His team may come from a server where the level is open already.
  const level = findLevel(player, copyType, wanted);
  const visit = way.isSweep ? undefined : wonVisit(level);
  level.visit = visit;
  const { context, copy, row } = level;
  const rules = rulesOf(context, copyType);
  const isNew = wanted > cleared && !visit?.isHelper;
  if (way.isSweep && !copy.item && !rules.price) refuse('a sweep there would be free');
  // Members of a team are paid for the fight of their leader.
  const isOwnFight = visit && !visit.isCrushed && visit.passedAt === undefined;
  if (isOwnFight) spendFight(player, leastTime.copyWave * row.baseCamp.length);
  const consumeItems = pay(player, ...(rules.price?.(level, way) ?? usualPrice(copy)));
  awaitTicket(player, copy, context.now);
  const rewards = rules.rewards?.(level, way) ?? [...row.award, ...(row.award2 ?? [])];
  const baseRewards = rewards.map(([itemId, amount]) => ({ itemId, amount }));
  const reply: EndReply = { consumeItems, baseRewards, totalRewards: giveAll(player, rewards) };
  const { info } = player;
  if (visit) {
    if (isNew) info.copyLevel = { ...info.copyLevel, [copyType]: wanted };
    info.copyScore = { ...info.copyScore, [copyType]: gradeOf(visit, copy, context.now) };
    leave(player, visit);
  }
  Object.assign(reply, {
    maxLevel: clearedOf(player, copyType),
    scoreLevel: info.copyScore?.[copyType] ?? 0,
    firstPass: isNew ? 1 : 0,
  });
  return rules.ended?.(level, way, reply) ?? reply;
}
