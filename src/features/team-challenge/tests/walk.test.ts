/*
 * Plays the team challenge from the activity button to the result, with the client and a server
 * running together. openRoom brings a test to a room of its own, and from there each test taps,
 * lets time run and waits for a state. A second player, where one is needed, acts by sending
 * requests and reading what the server tells him. Checks look both at what the client shows and at
 * the record the server keeps.
 */
import { expect, test } from 'vitest';
import { enemyCache } from '#battle/field/enemy-cache';
import { game } from '#engine/game';
import { CopyHelper } from '#features/copies/fight/copy-fight';
import { CHALLENGE_ACTIVITY } from '#features/team-challenge/numbers';
import type { ChallengeRecord } from '#features/team-challenge/rows';
import { copyLevelOf } from '#features/teams/kinds';
import { TeamHallItem } from '#features/teams/team-hall-item';
import { contextOf } from '#server/context';
import { Friend } from '#server/testing/friend';
import { ErrorCodes } from '#startup/error-utils';
import { gameApi } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { CommonTeamType, TeamBroadcastType } from '#state/public-def/cross-server';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';

const { TeamChallenge } = CommonTeamType;
const SCREEN = 'activityTeamChallenge';
const ROOM = 'activityTCTeamView';

/**
 * Undefined as long as no fight is on the scene, which the tests use to wait for its beginning and
 * end.
 */
const fight = () => game.scene.getComponentsInChildren(CopyHelper)[0];
const team = () => playerData.teamData.getTeam(TeamChallenge);
const recordOf = (play: Play) => play.player.activities[CHALLENGE_ACTIVITY]!.record as ChallengeRecord;

/** The player's own team, which still looks for somebody. */
async function openRoom(errors?: RegExp): Promise<Play> {
  const play = await startPlay({ errors });
  play.player.info.level = 60;
  await play.reload();
  const button = `activity_list_${CHALLENGE_ACTIVITY}`;
  // The button may be folded away behind 更多, which is tapped only when it can't be found.
  if (!play.find(button)) await play.tap('activityList/更多', 0.5);
  await play.tap(button, 1);
  expect(play.text(SCREEN)).toMatch(/剩余挑战次数：3/);
  await play.tap(`${SCREEN}/挑战`, 1);
  // He has yet to pass the first difficulty.
  const teams = play.find('activityTCTeamHallView')!.getComponentsInChildren(TeamHallItem);
  // An application is allowed exactly for teams of difficulty 1, because the second opens only
  // when all chapters of the first are passed.
  expect(teams.map(({ customInfo, data }) => customInfo!.funcApply!(data))).toEqual(
    teams.map(({ data }) => copyLevelOf(data) === 1),
  );
  await play.tap('activityTCTeamHallView/创建队伍', 1);
  expect(play.views().slice(-1)).toEqual([ROOM]);
  return play;
}

/**
 * A member without extra info counts as not ready.
 */
const isReady = ({ id = 0 }) => playerData.teamData.getExtraInfo(TeamChallenge, id)?.readyStatus === 1;

test('five rounds with buffs are won beside a townsman, a chapter is claimed, and the team is gone', async () => {
  const play = await openRoom(/monster/);
  const areReady = () => team()?.members?.length === 2 && team()!.members!.every(isReady);
  await play.until(areReady, 'a townsman comes and gets ready', 60);
  // What can't be loaded costs no challenge, nor does it keep the team from beginning.
  enemyCache.clear();
  // Works because the cache has just been emptied: monsters kept from before would not have to be
  // loaded.
  play.missing = /monster/;
  await play.tap(`${ROOM}/开始挑战`, 1);
  // startFight loads the monsters before it asks the server, so here it stops with a tip and
  // nothing has been sent.
  expect([fight(), play.text('tipsNode')]).toEqual([undefined, expect.stringContaining('战斗载入失败')]);
  play.missing = undefined;
  await play.tap(`${ROOM}/开始挑战`, 1);
  await play.until(() => fight()?.baseCampIndex === 2, 'the second round begins', 90);
  // Follows the chosen buff all the way: the server adds it to the record of round 2, and the
  // client puts it on the unit when the round changes. The last entry is the newest, and its first
  // value is the key that the unit must carry.
  const [own] = Object.values(fight()!.ff.record!.leftFights!);
  const chosen = own!.buffs!.at(-1)!.value![0];
  expect(
    fight()!
      .ff.main!.getAllBuff()
      .map(({ __skillBuff }) => __skillBuff.key),
  ).toContain(chosen);
  expect(fight()!.copyFightView.wonBuffs.children.filter(({ active }) => active)).toHaveLength(1);

  // Answers that get lost neither end the fight nor count twice.
  play.server.faults.plan('area.areaActivityTeamHandler.selectBuff', 'cut');
  // Lost answers are planned for both requests that end a round: the choice between two rounds and
  // the report after the last. Each is asked again until it is heard.
  play.server.faults.plan('area.areaActivityTeamHandler.nextRound', 'drop');
  await play.until(() => !fight(), 'all rounds are over', 300);
  await play.run(1);
  expect(play.text('commonPassSuccess')).toMatch(/通关简单难度/);
  expect([team(), play.find(ROOM)]).toEqual([undefined, undefined]);
  const all = { 1: 1, 2: 1, 3: 1, 4: 1, 5: 1 };
  // The count is 1 although the start was tapped twice and answers were lost: the failed loading
  // cost nothing, and no repeated request was counted.
  expect(recordOf(play)).toMatchObject({ count: 1, passList: { 1: all } });
  await play.tap('commonPassSuccess/返回', 1);
  await play.tap(`${SCREEN}/领取`, 1);
  await play.tap('rewardView/确定', 0.5);
  // All five chapters are passed, but one tap claims one chapter, the first.
  expect(recordOf(play).rewardList).toEqual({ 1: { 1: 1 } });
  expectAgreement(play);
});

test('two players see the same rounds; when one gives up, the other keeps the chapters that are passed', async () => {
  const play = await openRoom();
  const bob = new Friend(play, 'bob', play.player.serverId);
  bob.player.info.level = 60;
  const kind = { serverId: play.player.serverId, teamType: TeamChallenge };
  bob.ask('area.teamHandler.applyTeam', { ...kind, teamId: team()!.id!, fromInvite: 0 });
  await play.run(0.5);
  await play.tap(`${ROOM}/开始挑战`, 0.5);
  // Bob has joined but isn't ready, so the leader's tap begins nothing. Once he is, the same tap
  // does.
  expect(fight()).toBeUndefined();
  bob.ask('area.teamHandler.readyTeam', { ...kind, readyStatus: 1 });
  await play.run(0.5);
  await play.tap(`${ROOM}/开始挑战`, 1);
  await play.until(() => !!fight(), 'the fight begins');
  const rounds = () => bob.heard('onTeamChallengeFightInfo');
  // Both have the same dtMill. It seeds the dice of the round, and with different seeds the two
  // clients would see different fights.
  expect(rounds().at(-1)).toMatchObject({
    level: 1,
    totalLevel: 5,
    record: { dtMill: fight()!.ff.record!.dtMill },
  });

  // The level is that of the round to come: after round 1 a choice is sent with 2.
  const choose = (buffId: number, level: number) =>
    bob.ask('area.areaActivityTeamHandler.selectBuff', { activityId: CHALLENGE_ACTIVITY, buffId, level });
  // An unknown buff is refused, and so is a choice for round 3 while round 1 is fought.
  expect([choose(99, 2).errorCode, choose(3, 3).errorCode]).toEqual([expect.anything(), expect.anything()]);
  // A second choice for the same round is answered like the first but adds nothing: further down
  // each fighter has one buff, and only two rounds have been announced.
  expect([choose(3, 2).reason, choose(4, 2).reason]).toEqual([0, 0]);
  await play.until(() => fight()?.baseCampIndex === 2, 'both have chosen', 60);
  expect(rounds()).toHaveLength(2);
  expect(rounds()[1]!.record!.leftFights!.map(({ buffs = [] }) => buffs.length)).toEqual([1, 1]);

  bob.ask('area.teamHandler.teamChallengeExit', { activityId: CHALLENGE_ACTIVITY });
  await play.until(() => !fight(), 'the fight ends here too', 5);
  await play.run(1);
  expect(play.find('battleFail')).toBeDefined();
  // Round 1 was won before Bob left, so chapter 1 stays passed, while the team is dissolved.
  expect([team(), recordOf(play).passList]).toEqual([undefined, { 1: { 1: 1 } }]);
  expectAgreement(play);
});

test('who closes the room is no longer ready, and finds back to his team by a reminder', async () => {
  const play = await openRoom();
  // Of the two lists that the window asks for, the second one is refused.
  play.server.faults.plan('area.friendHandler.getOnlineFriends', { refuse: ErrorCodes.fail });
  // Copies the number before the tap; the difference of 1 afterwards shows that the refused list
  // gives exactly one tip.
  const { tipsShown } = viewManage;
  await play.tap(`${ROOM}/邀请`, 1);
  expect(viewManage.tipsShown).toBe(tipsShown + 1);
  viewManage.getTopView()!.close();
  await play.run(0.1);
  const bob = new Friend(play, 'bob', play.player.serverId);
  bob.player.info.level = 60;
  const kind = { serverId: play.player.serverId, teamType: TeamChallenge };
  bob.ask('area.teamHandler.applyTeam', { ...kind, teamId: team()!.id!, fromInvite: 0 });
  // Bob takes over as leader, so that the reminder further down can come from him.
  gameApi.teamApi.reqTransferLeader(play.player.serverId, TeamChallenge, bob.player.id);
  await play.run(0.5);
  expect(team()!.members!.map(isReady)).toEqual([true, false]);
  viewManage.getViewByName('ActivityTCTeamView')!.close();
  await play.run(0.5);
  // Closing the window withdraws the player's readiness, but he stays a member, which is what
  // makes a way back necessary.
  expect(team()!.members!.map(isReady)).toEqual([false, false]);

  // The other challenge has opened as well.
  playerData.actTCCrossServerData.basicInfo = { crossMode: 1, cycleDataStr: '' };
  const broadcast = { broadcastType: TeamBroadcastType.Channel, broadcastData: 'ready' };
  bob.ask('area.teamHandler.broadcastTeam', { ...kind, ...broadcast });
  await play.run(0.5);
  await play.tap('confirmwindow/去准备', 1);
  expect(play.views()).toContain(ROOM);
  // Accepting the reminder opens the room and makes him ready again; Bob's state is untouched.
  expect(team()!.members!.map(isReady)).toEqual([true, false]);
});

test('after a week players of all servers meet, behind an entrance of its own', async () => {
  const play = await startPlay();
  play.player.info.level = 60;
  await play.reload();
  expect(sysData.sysFuncOpen.isFuncOpenHomeEnter(Functions.CROSS_TEAM_CHALLENGE)).toBe(false);
  // Moves the opening of the server eight days into the past, beyond the week. The client learns
  // of it by the reload that follows.
  contextOf(play.player).areas.find(({ serverId }) => serverId === play.player.serverId)!.openDt -= 8 * DAY;
  await play.reload();
  await play.run(0.5);
  // An empty list rather than undefined: the record has arrived, and nothing is passed in it.
  expect(playerData.actTCCrossServerData.teamChallengeData?.passList).toEqual({});
  if (!play.find('rightNode/活动')) await play.tap('rightNode/更多', 0.5);
  await play.tap('rightNode/活动', 0.5);
  await play.tap('跨服挑战', 1);
  await play.tap('activityTeamChallengeCrossServer/挑战', 1);
  await play.tap('activityTCTeamHallView/创建队伍', 1);
  // The team is kept under a kind of its own, apart from that of the challenge within a server.
  expect(playerData.teamData.getTeam(CommonTeamType.CrossTeamChallenge)?.leader).toBe(play.player.id);
  expectAgreement(play);
});
