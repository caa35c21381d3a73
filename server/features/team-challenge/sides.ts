/*
 * Describes the two sides of the challenge by team type, stage and the way to a player's record,
 * and holds the rules for reading and marking such records. Looking up the cross record also
 * brings it up to date: a new week replaces it and mails what was not claimed, a new day resets
 * its count. The local lookup just reads the record of the running activity.
 */
import { CROSS_STAGE } from '#features/team-challenge/numbers';
import type { ChallengeRecord, ChapterMarks, ChapterRow } from '#features/team-challenge/rows';
import { SysActivityTeamChallenge } from '#features/team-challenge/sys-activity-team-challenge';
import type { FighterRecord } from '#messages/records/fight-record';
import { runsOf } from '#server/activities';
import { serverDay } from '#server/areas';
import { contextOf } from '#server/context';
import { refuse } from '#server/feature';
import { monsterFighter } from '#server/fight-records';
import type { Cost } from '#server/items';
import { sendMail } from '#server/people/mail';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { dayNumber, weekNumber, weekStart } from '#startup/game-calendar';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { CommonTeamType } from '#state/public-def/cross-server';

const { TeamChallenge, CrossTeamChallenge } = CommonTeamType;

export const rows = new SysActivityTeamChallenge(tables);
export const ROUNDS = rows.maxChapter;

declare module '#server/players' {
  interface Player {
    /** In the challenge across servers; a new one begins each week. */
    crossChallenge?: ChallengeRecord & { week: number };
  }
}

// The challenge of the own server, and that of all servers around.

export interface Side {
  type: CommonTeamType;
  stage: number;
  /** Nothing for who cannot take part. */
  recordOf(player: Player): ChallengeRecord | undefined;
}

export const local: Side = {
  type: TeamChallenge,
  stage: 1,
  // Without a run of the activity this is undefined, and ownRecord refuses.
  recordOf: player => runsOf(player, ACTIVITY_MODE_TYPE.TEAM_CHALLENGE)[0]?.record,
};

/** Day of the server from which its players meet others. */
const CROSS_DAY = 8;

const isCrossOpen = (player: Player): boolean => serverDay(player, contextOf(player)) >= CROSS_DAY;

export const cross: Side = {
  type: CrossTeamChallenge,
  stage: CROSS_STAGE,
  recordOf(player) {
    if (!isCrossOpen(player)) return undefined;
    const { now } = contextOf(player);
    const [today, week] = [dayNumber(now), weekNumber(now)];
    // This also holds for a player without any record yet; `last` is then undefined and no mail is
    // sent.
    if (player.crossChallenge?.week !== week) {
      const last = player.crossChallenge;
      // The new record carries the current week, so the next lookup in that week skips this branch
      // and mails nothing twice.
      player.crossChallenge = { ...newRecord(today), week };
      // If the last record is of week 10 and the player returns in week 13, this passes the start
      // of week 11.
      if (last) sendUnclaimed(player, last, CROSS_STAGE, weekStart(last.week + 1));
    }
    renew(player.crossChallenge, today);
    return player.crossChallenge;
  },
};

/** Row of `mailRef`. */
const MAIL = 80_001;

/** A new week has begun: what the player has won in the last one, and not taken, comes by mail. */
export function sendUnclaimed(
  player: Player,
  { passList = {}, rewardList = {} }: ChallengeRecord,
  stage: number,
  begun: number,
): void {
  // With levels 1 and 2 passed and 2 already claimed, the rewards of level 1 are left.
  const rewards = Object.entries(passList).flatMap(([difficulty, levels]) =>
    rows
      .getChapters(stage, Number(difficulty))
      .filter(({ level }) => levels[level] && !rewardList[Number(difficulty)]?.[level])
      .flatMap(chapter => chapter.rewards as Cost[]),
  );
  if (rewards.length > 0) sendMail(player, MAIL, [], rewards, begun);
}

export const sides = [local, cross];
export const sideOf = (type: CommonTeamType): Side | undefined => sides.find(side => side.type === type);

/**
 * Builds new objects on each call, so that players never share their lists.
 */
export const newRecord = (day: number): ChallengeRecord => ({ passList: {}, rewardList: {}, count: 0, day });

/** Each day brings new challenges. */
export function renew(record: ChallengeRecord, day: number): void {
  // Changes the record in place, since callers hold on to it; the passed chapters stay.
  if (record.day !== day) Object.assign(record, { day, count: 0 });
}

export const ownRecord = (side: Side, player: Player): ChallengeRecord =>
  side.recordOf(player) ?? refuse('the challenge is not open');

/**
 * Counts distinct levels, as mark uses the level for a key and marking twice adds nothing.
 */
export function isPassed({ passList }: ChallengeRecord, difficulty: number): boolean {
  return Object.keys(passList?.[difficulty] ?? {}).length >= ROUNDS;
}

/**
 * Difficulty 3 needs its opening day and all rounds of difficulty 2; the first has none before it.
 */
export function isOpen(record: ChallengeRecord, player: Player, difficulty: number): boolean {
  if (difficulty < 1 || difficulty > rows.maxDiff) return false;
  const hasDay = serverDay(player, contextOf(player)) >= rows.getOpenDay(difficulty);
  return hasDay && (difficulty === 1 || isPassed(record, difficulty - 1));
}

export function mark(
  record: ChallengeRecord,
  list: 'passList' | 'rewardList',
  difficulty: number,
  level: number,
) {
  const marks: ChapterMarks = record[list] ?? {};
  record[list] = marks;
  marks[difficulty] = { ...marks[difficulty], [level]: 1 };
}

/**
 * Takes the first pair of the camp that the chapter's first monster names; the zeros stand in when
 * the camp has no pair.
 */
export function bossOf(chapter: ChapterRow): FighterRecord {
  const [[monster, strength] = [0, 0]] = tables.monsterCampRef![chapter.monster[0]!]!.Monstercamp!;
  return monsterFighter(monster, strength)!;
}
