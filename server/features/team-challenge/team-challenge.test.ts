/*
 * Plays the challenge through the server's request handlers, with a server in the same process and
 * a clock that the tests move by hand. The helpers form a team, enter, choose buffs and finish;
 * the tests then compare replies, pushed rounds, records and mails. Time matters throughout: the
 * next round, the end of a week and the mail for it come only when the clock is advanced.
 */
import { beforeEach, expect, it } from 'vitest';
import { CHALLENGE_ACTIVITY, CHALLENGE_RANKING, CROSS_STAGE } from '#features/team-challenge/numbers';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { type InProcess, startServerInProcess } from '#server/testing/in-process';
import { ErrorCodes } from '#startup/error-utils';
import { DAY, weekNumber, weekStart } from '#startup/game-calendar';
import { CommonTeamType } from '#state/public-def/cross-server';

const kind = { serverId: 0, teamType: CommonTeamType.CrossTeamChallenge };
/** Opened weeks ago, as others have not. */
const OLD = 20;

let game: InProcess;
let ann: Friend;

// A new server for each test keeps teams, rankings and records apart.
beforeEach(() => {
  game = startServerInProcess();
  ann = new Friend(game, 'ann', OLD);
  ann.player.info.level = 90;
});

const recordOf = ({ ask }: Friend) => ({
  ...JSON.parse(ask('cross.crossTeamChallengeHandler.getBasicInfo', {}).cycleDataStr || '{}'),
  passList: JSON.parse(ask('cross.crossTeamChallengeHandler.getPassList', {}).passList || '{}'),
});
const option = (request: object) =>
  ann.ask('cross.crossTeamChallengeHandler.onOptions', { requestContent: JSON.stringify(request) });

/**
 * Gives the first error code on the way, or 0 once the fight has begun.
 */
function begin(copyLevel = 1): number {
  const recruited = ann.ask('cross.crossTeamHandler.teamChallengeRecruit', { copyLevel });
  if (recruited.errorCode) return recruited.errorCode;
  ann.ask('cross.crossTeamHandler.readyTeam', { ...kind, readyStatus: 1 });
  return ann.ask('cross.crossTeamChallengeHandler.enterChallenge', { activityId: 0 }).errorCode ?? 0;
}

/**
 * `level` is the round that comes next, not the one just won.
 */
const choose = (buffId: number, level: number) =>
  ann.ask('cross.crossTeamChallengeHandler.selectBuff', { activityId: 0, buffId, level });
/**
 * Level 6 is one past the fifth and last round, as the server demands for the end.
 */
const finish = () => ann.ask('cross.crossTeamChallengeHandler.nextRound', { activityId: 0, level: 6 });
const level = () => ann.heard('onTeamChallengeFightInfo').at(-1)?.level;

/** Alone, since the fight needs no second player. */
function win(): void {
  // Round 1 is fought on entering, so the choices start with 2. Three seconds outlast the two that
  // the server waits before it goes on.
  for (let next = 2; next <= 5; next++) {
    choose(next, next);
    game.clock.advance(3000);
  }
}

it('across servers a week brings a record, a day its challenges, and each difficulty the next one', () => {
  const newcomer = new Friend(game, 'bob');
  expect(newcomer.ask('cross.crossTeamChallengeHandler.getBasicInfo', {}).crossMode ?? 0).toBe(0);
  expect(begin(2)).toBe(ErrorCodes.activity_level_not_open);
  expect(begin()).toBe(0);
  expect(finish().errorCode).toBeGreaterThan(0);
  win();
  // Round 5 is already fought, but a choice marks just the rounds before it; the fifth chapter
  // needs finish.
  expect([level(), recordOf(ann)]).toMatchObject([5, { count: 1, passList: { 1: { 4: 1 } } }]);
  expect(recordOf(ann).passList[1][5]).toBeUndefined();
  // The second call finds no run any more and is answered without an error.
  expect([finish().errorCode, finish().errorCode]).toEqual([undefined, undefined]);
  ann.ask('cross.crossTeamHandler.exitTeam', kind);
  expect(begin(2)).toBe(0);

  const claim = { opt: 1, diff: 1, level: 5 };
  const { reward } = JSON.parse(option(claim).responseContent!);
  expect(reward.length).toBeGreaterThan(0);
  expect(option(claim).errorCode).toBeGreaterThan(0);
  const ranking = { rankType: CHALLENGE_RANKING, startPos: 1, endPos: 5, rankGroup: 1 };
  const { list = [] } = ann.ask('cross.crossRankHandler.RankGetList', ranking);
  const own = list.filter(({ id }) => id === ann.player.id);
  // Four choices of 3 seconds each make 12, and a player alone fills both entries of the team.
  expect(own.map(({ valueStr }) => valueStr!.split(',')[0])).toEqual(['12', '12']);
});

it('who comes to lead a team can begin, and what he forgets to claim comes by mail', () => {
  const bob = new Friend(game, 'bob', OLD);
  bob.player.info.level = 90;
  bob.ask('cross.crossTeamHandler.teamChallengeRecruit', { copyLevel: 1 });
  const teamId = bob.ask('cross.crossTeamHandler.getSelfTeamList', kind).own!.team!.id!;
  ann.ask('cross.crossTeamHandler.applyTeam', { ...kind, teamId, fromInvite: 0 });
  bob.ask('cross.crossTeamHandler.transferLeader', { ...kind, newLeaderId: ann.player.id });
  const enter = () =>
    ann.ask('cross.crossTeamChallengeHandler.enterChallenge', { activityId: 0 }).errorCode ?? 0;
  expect(enter()).toBeGreaterThan(0);
  bob.ask('cross.crossTeamHandler.readyTeam', { ...kind, readyStatus: 1 });
  expect(enter()).toBe(0);
  // Bob never chooses, so round 2 begins without him after 20 seconds and is dropped 300 seconds
  // later. Ann has passed chapter 1 and no more.
  choose(2, 2);
  game.clock.advance(8 * DAY * 1000);
  const { rewards } = tables.teamChallengeLevelRef.find(({ stage }) => stage === CROSS_STAGE)!;
  const mails = () => ann.player.mails!.filter(mail => mail.cfg_id === 80_001);
  // The record is read twice to show that the mail comes once.
  expect([recordOf(ann), recordOf(ann)].map(({ passList }) => passList)).toEqual([{}, {}]);
  expect(mails().map(mail => mail.rewards)).toEqual([rewards]);
});

it('so does what was won on the own server in the last week', () => {
  const mailed = () => ann.player.mails!.filter(mail => mail.cfg_id === 80_001).map(mail => mail.rewards);
  ann.ask('connector.gActivityHandler.onActivityList', {});
  // Level 2 counts as claimed, so the mail should hold the rewards of level 1 alone.
  Object.assign(ann.player.activities[CHALLENGE_ACTIVITY]!.record, {
    passList: { 1: { 1: 1, 2: 1 } },
    rewardList: { 1: { 2: 1 } },
  });
  game.clock.advance(8 * DAY * 1000);
  for (let i = 0; i < 2; i++) ann.ask('connector.gActivityHandler.onActivityList', {});
  const { rewards } = tables.teamChallengeLevelRef.find(({ stage }) => stage === 1)!;
  expect(mailed()).toEqual([rewards]);
});

it('who fights into a new week has passed all chapters there, not only the last ones', () => {
  const { now } = game.server;
  // Four seconds are left of the week. The choices come at 0, 3, 6 and 9 seconds, so the last two
  // fall into the new one and have to mark the earlier chapters again.
  game.clock.advance((weekStart(weekNumber(now) + 1) - now - 4) * 1000);
  expect(begin()).toBe(0);
  win();
  finish();
  expect(recordOf(ann).passList).toEqual({ 1: { 1: 1, 2: 1, 3: 1, 4: 1, 5: 1 } });
});

it('what was lost on the way is reported again without harm; bought challenges go on top', () => {
  begin();
  // The second report finds the player done with the round and changes nothing.
  expect([choose(3, 2).reason ?? 0, choose(3, 2).reason ?? 0]).toEqual([0, 0]);
  game.clock.advance(3000);
  // Round 2 has begun, so a report for it is old: it is accepted, but the level stays.
  expect([choose(3, 2).reason ?? 0, level()]).toEqual([0, 2]);
  // Buff 3 was taken before round 2 and is not offered again.
  expect(choose(3, 3).errorCode).toBeGreaterThan(0);
  ann.ask('cross.crossTeamHandler.teamChallengeExit', { activityId: 0 });
  expect(choose(4, 3).reason).toBe(1);
  const again = () =>
    ann.ask('cross.crossTeamChallengeHandler.enterChallenge', { activityId: 0 }).errorCode ?? 0;
  const leave = () => ann.ask('cross.crossTeamHandler.teamChallengeExit', { activityId: 0 });
  // The entries run in this order. The refused second one costs nothing, as a running fight is
  // checked before challenges are counted; with the first entry of this test, three are used up at
  // the end.
  expect([again(), again(), leave() && again(), leave() && again()]).toEqual([
    ...[0, ErrorCodes.activity_start_fight, 0, ErrorCodes.activity_not_count],
  ]);
  expect(option({ opt: 2 }).errorCode).toBeGreaterThan(0);
  ann.player.items[1006] = 100;
  // Buying lowers the count from 3 to 2, and the next entry brings it back to 3.
  expect(JSON.parse(option({ opt: 2 }).responseContent!).count).toBe(2);
  expect([again(), recordOf(ann).count]).toEqual([0, 3]);
});
