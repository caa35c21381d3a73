/*
 * Checks the parts of the team feature one by one on a simulated stage: routes of requests, order
 * and texts of the hall, pauses between clicks, answers to an application, flying chat and the
 * setting of who may join. Before each test the stage, the API and the team data are made anew,
 * with small tables in place of the real ones. Most requests are spied on, and their promises
 * either never settle or give a chosen answer.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answering } from '#debug/sample-data';
import { Node } from '#engine/node';
import { Toggle } from '#engine/ui/toggle';
import type { TeamRecord } from '#messages/records/team';
import { type Ports, usePorts } from '#startup/connection/ports';
import { ErrorCodes } from '#startup/error-utils';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FubenType } from '#state/public-def/copies';
import { CommonTeamType, TeamBroadcastType } from '#state/public-def/cross-server';
import { put, putTables } from '#state/testing/stage';
import { builtNode, frames, seconds } from '#tests/ui-scene';
import { startUiStage, type UiStage } from '#tests/ui-stage';
import { sendApproval } from './approval';
import { CommonTeamDanmu } from './common-team-danmu';
import { TeamApi } from './team-api';
import { TeamData } from './team-data';
import { TeamHallItem } from './team-hall-item';
import type { TeamHallView } from './team-hall-view';
import { TeamHelper } from './team-helper';

const { CrossFishPlay, TeamCopy, TeamChallenge } = CommonTeamType;
const OWN_SERVER = 12;

let stage: UiStage;
beforeEach(async () => {
  stage = await startUiStage();
  usePorts({ showTips: (text: string) => void stage.tips.push(text) } as Ports);
  Object.assign(gameApi, { teamApi: new TeamApi() });
  Object.assign(stage.role._roleData, { serverId: OWN_SERVER, copyLevel: {} });
  put({ teamData: new TeamData() });
  // Five levels, the upper bound that the test of what a player may join runs into.
  const copyLevelRefs = Array.from({ length: 5 }, () => ({ index: [1, 1] }));
  putTables({
    sysCopy: {
      getCopyRefById: () => ({ copyLevelRefs }),
      copyParamRef: { TeamCopyJoinCD: 5, TeamCopyRefreshCD: 3 },
    },
  });
});

/**
 * Sets the hardest level of the team copy that the player has done.
 */
const cleared = (level: number) => {
  Object.assign(stage.role._roleData, { copyLevel: { [FubenType.team]: level } });
};

const team = (id: number, size: number, copyLevel = 1): TeamRecord => ({
  id,
  extraInfo: JSON.stringify({ copyLevel }),
  members: Array.from({ length: size }, (_, i) => ({ id: 100 + i, name: `成员${i}`, level: 7 })),
});

test('a request goes to the server where the team lives', () => {
  // Nothing ever answers, so only route and body of each call count.
  const request = vi.spyOn(gameApi, 'request').mockReturnValue(new Promise(() => {}));
  const { teamApi } = gameApi;
  teamApi.reqGetTeamList(0, TeamCopy);
  teamApi.reqGetTeamList(OWN_SERVER, TeamCopy);
  teamApi.reqRobotTeamLocal(0, TeamCopy);
  teamApi.reqInviteTeam(0, TeamCopy, 7, 8);
  teamApi.reqInviteTeam(OWN_SERVER, TeamChallenge, 7, 8);
  const kind = (serverId: number, teamType: number = TeamCopy) => ({ serverId, teamType });
  // Server 0 leads to the cross route and the player's own server to the area route, but
  // `reqRobotTeamLocal` stays in the area even with 0. Only the cross invitation names the server
  // of the guest.
  expect(request.mock.calls.map(([route, body]) => [route, body])).toEqual([
    ['cross.crossTeamHandler.getTeamList', kind(0)],
    ['area.teamHandler.getTeamList', kind(OWN_SERVER)],
    ['area.teamHandler.robotTeam', kind(0)],
    ['cross.crossTeamHandler.inviteTeam', { ...kind(0), targetId: 7, targetSid: 8 }],
    ['area.teamHandler.inviteTeam', { ...kind(OWN_SERVER, TeamChallenge), targetId: 7 }],
  ]);
  expect([CrossFishPlay, TeamCopy, TeamChallenge].map(type => playerData.teamData.serverOf(type))).toEqual([
    ...[0, 0, OWN_SERVER],
  ]);
});

test('the hall of the copy begins with what the player can join', () => {
  const order = (...teams: TeamRecord[]) =>
    TeamHelper.getCustomInfo(TeamCopy)!.funcHallTeamList!(teams).map(({ id }) => id);
  cleared(2);
  // Level 4 is out of reach after level 2, so the easier team comes first although it is full.
  expect(order(team(1, 1, 4), team(2, 3, 2))).toEqual([2, 1]);
  // All are of level 3, so places decide: team 3 has two members, 4 and 2 have one each and go by
  // the higher id, and the full team 1 is last.
  expect(order(team(1, 3, 3), team(2, 1, 3), team(3, 2, 3), team(4, 1, 3))).toEqual([3, 4, 2, 1]);
  const mayApply = (level: number) => TeamHelper.getCustomInfo(TeamCopy)!.funcApply!(team(1, 1, level));
  // Pairs of the level done and the hardest one open: a beginner may already join level 2, and
  // after level 4 or 5 the table ends at 5.
  for (const [done, hardest] of [
    [0, 2],
    [4, 5],
    [5, 5],
  ] as const) {
    cleared(done);
    expect([mayApply(hardest), mayApply(hardest + 1)]).toEqual([true, false]);
  }
  expect(TeamHelper.getCustomInfo(CrossFishPlay)).toBeUndefined();
  const told = ({ extraInfo }: TeamRecord) =>
    TeamHelper.getCustomInfo(TeamChallenge)!.funcHallInfo({ extraInfo });
  // Level 2 takes the second name. Extra info that is broken or null must not throw, and counts as
  // level 1.
  expect([told(team(1, 1, 2)), told({ extraInfo: '{' }), told({ extraInfo: 'null' })]).toEqual([
    ...['难度：普通难度', '难度：简单难度', '难度：简单难度'],
  ]);
});

const openHall = async (type: CommonTeamType, teams: TeamRecord[]) => {
  // Spied on before the hall opens, because opening it already asks for the list once.
  const list = vi.spyOn(gameApi.teamApi, 'reqGetTeamList').mockImplementation(answering({ teamList: teams }));
  const view = await stage.open<TeamHallView>('view/teamHallView', hall => hall.setData(type));
  await frames(2);
  return { view, list, rows: () => view.node.getComponentsInChildren(TeamHallItem) };
};

test('the hall lists teams, and lets the player look again after a pause', async () => {
  const { view, list, rows } = await openHall(TeamChallenge, [team(7, 1), team(9, 2), team(8, 1)]);
  // This kind brings no order of its own, and the hall puts teams 8 and 7 with one member before
  // team 9 with two.
  expect(view.teamList.map(({ id }) => id)).toEqual([8, 7, 9]);
  expect(rows()[0]!.nodeHeads.map(({ node }) => node.active)).toEqual([true, true, false]);
  // Two places are shown for this kind, and the single member fills the first.
  expect(rows()[0]!.nodeHeads.map(({ head }) => head.node.active)).toEqual([true, false, false]);
  const looks = (wait: number) => {
    stage.wait(wait);
    view.btnRefreshClick();
    return list.mock.calls.length;
  };
  // The hall's own request and the first click make 2. Two seconds later the click is refused with
  // a tip; one more second completes the pause of 3, and the refused click has not prolonged it.
  expect([looks(0), looks(2), looks(1)]).toEqual([2, 2, 3]);
  expect(stage.tips).toEqual(['操作太频繁，请稍后刷新']);
  const join = vi.spyOn(gameApi.teamApi, 'reqQuickApplyTeam').mockReturnValue(new Promise(() => {}));
  view.btnJoinClick();
  view.btnJoinClick();
  // The second click falls while the first request is still open: it sends nothing and says
  // nothing.
  expect([join.mock.calls, stage.tips.length]).toEqual([[[OWN_SERVER, TeamChallenge]], 1]);
});

test('who applies is told what came of it', async () => {
  const apply = vi.spyOn(gameApi.teamApi, 'reqApplyTeam').mockReturnValue(new Promise(() => {}));
  const { rows } = await openHall(TeamCopy, [team(1, 1, 2), team(2, 1, 9), team(3, 3, 2)]);
  // With nothing cleared level 2 is open and level 9 is not, so the hall shows team 1, then the
  // full team 3, then team 2.
  const [open, full, closed] = rows();
  closed!.btnApplyClick();
  // A refusal on the spot costs no pause and sends no request. `splice` also empties the tips for
  // the next check.
  expect([closed!.applyCDEndTime, apply.mock.calls.length, stage.tips.splice(0)]).toEqual([
    ...[0, 0, ['难度未解锁']],
  ]);
  // Somebody may have left it since the list came.
  void full!.btnApplyClick();
  expect([apply.mock.calls.length, stage.tips]).toEqual([1, []]);
  const answers = [
    [{ code: MsgCode.OK, data: {} }, '申请成功'],
    [{ code: MsgCode.ERROR, data: { errorCode: ErrorCodes.common_team_not_exist } }, '队伍已解散，请刷新'],
    [{ code: MsgCode.ERROR, data: { errorCode: ErrorCodes.common_team_member_max } }, '无法加入队伍'],
    // The server may have taken it.
    [{ code: MsgCode.TIME_OUT }, undefined],
  ] as const;
  // The first click brings the tip of the answer, if there is one; the second meets the pause.
  // Waiting 5 seconds, the pause set in the table, frees the button for the next answer.
  for (const [answer, tip] of answers) {
    apply.mockResolvedValueOnce(answer as never);
    await open!.btnApplyClick();
    await open!.btnApplyClick();
    expect(stage.tips.splice(0)).toEqual([...(tip ? [tip] : []), '操作太频繁，请稍后申请']);
    stage.wait(5);
  }
});

test('only what members say flies across the screen', async () => {
  const lanes = await builtNode('view/team/team_danmu');
  const danmu = lanes.getComponent(CommonTeamDanmu)!;
  await frames(1);
  const tell = (broadcastData: string, teamType: number = TeamChallenge) => {
    const notice = { teamType, broadcastType: TeamBroadcastType.Chat, broadcastData };
    overallEventTarget.emit('CommonTeamBroadcast', notice);
  };
  // Said before `init`, so it must not turn up in the queue.
  tell('{"content":"早了"}');
  danmu.init(1, 200, TeamChallenge);
  // Only the last has a text to show: the others are no JSON, null, a number as content, and a
  // voice message without words.
  for (const data of ['ready', 'null', '{"content":7}', '{"content":"","voice":"3"}', '{"content":"走"}'])
    tell(data);
  tell('{"content":"别的队伍"}', TeamCopy);
  expect(danmu._danmuQueue).toEqual([{ text: '走' }]);
  seconds(1.1);
  expect(danmu._danmuQueue).toEqual([]);
});

test('a refused change of who may join goes back; as long as nothing else is said, everybody may', async () => {
  // This team carries no setting of approval, which counts as open to everybody.
  playerData.teamData.take(TeamCopy, { team: team(5, 1) });
  stage.refuse('cross.crossTeamHandler.approvalSettingTeam', ErrorCodes.fail);
  const toggle = new Node('toggle').addComponent(Toggle);
  toggle.checked = false;
  await sendApproval(toggle, 0, TeamCopy);
  // The player had switched it off; the refusal puts back what the team data says.
  expect(toggle.checked).toBe(true);
});
