/*
 * Plays two whole stories of a team against the simulated server, through the real screens and
 * requests. In the first the player applies, chats, loses the connection, reloads and is thrown
 * out; in the second he leads, lets a friend in and removes him again. Both wait for states of the
 * game rather than for answers, and compare what the team data holds before and after each
 * disturbance.
 */
import { expect, test } from 'vitest';
import type { TeamApplyView } from '#features/teams/team-apply-view';
import { TeamHallItem } from '#features/teams/team-hall-item';
import type { TeamHallView } from '#features/teams/team-hall-view';
import { isTownsman } from '#server/people/townsfolk';
import { Friend } from '#server/testing/friend';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';

const { TeamCopy } = CommonTeamType;

/**
 * What has been said in the team, oldest first. Only records handed over before the call returns
 * are counted.
 */
const said = (): (string | undefined)[] => {
  const texts: (string | undefined)[] = [];
  playerData.teamData.getTeamBroadcasts(TeamCopy, ({ data }) => {
    texts.push(...data.records.map(({ content }) => content));
  });
  return texts;
};
const members = () => playerData.teamData.getTeam(TeamCopy)?.members?.map(({ id }) => id);

test('a player alone joins a team and chats, also after a broken connection, until he is thrown out', async () => {
  const play = await startPlay();
  viewManage.open(DRD.viewObject.teamHallView, (view: TeamHallView) => view.setData(TeamCopy));
  await play.until(() => !!play.find('teamHallView/申请加入'), 'teams are there');
  const rows = play.find('teamHallView')!.getComponentsInChildren(TeamHallItem);
  // A team whose leader must agree, so the tap alone does not make the player a member, as the
  // next check shows.
  const audited = rows.find(({ data }) => data.approval === 1)!;
  await play.tap(audited.nodeApply, 0.5);
  expect(playerData.teamData.isInTeam(TeamCopy)).toBe(false);
  await play.until(() => playerData.teamData.isInTeam(TeamCopy), 'the leader agrees');

  void playerData.teamData.sendTeamBroadcast(TeamCopy, '大家好');
  await play.until(() => said().length > 1, 'somebody answers');
  expect(said()[0]).toBe('大家好');
  // Taken once an answer has come, so that the comparison covers the words of both sides.
  const before = [members(), said()];
  gameApi.gameSocket?.disconnect();
  gameApi.gameSocket?.tryReconnect();
  await play.run(2);
  expect([members(), said()]).toEqual(before);
  await play.reload();
  // Chat may go on during the reload, so only the first two lines are compared.
  expect([members(), said().slice(0, 2)]).toEqual([before[0], before[1]!.slice(0, 2)]);

  const events: string[] = [];
  overallEventTarget.on('CommonTeamMemberExit', ({ memberId }) => {
    // Whoever hears of it finds the team gone already.
    events.push(`${memberId === play.player.id} ${playerData.teamData.isInTeam(TeamCopy)}`);
  });
  await play.until(() => !playerData.teamData.isInTeam(TeamCopy), 'the leader waits no longer', 150);
  // Exactly one exit is told, the player's own, and the chat has gone with the team.
  expect([events, said()]).toEqual([['true false'], []]);
});

test('a leader lets another player in, whose application was answered though the answer was lost', async () => {
  const play = await startPlay();
  // From another server, so his application takes the cross route.
  const bob = new Friend(play, 'bob', play.player.serverId - 1);
  const kind = { serverId: 0, teamType: TeamCopy };
  gameApi.teamApi.reqCreateTeam(0, TeamCopy);
  // With 1 an applicant has to wait for the leader, which gives the screen below somebody to show.
  gameApi.teamApi.reqApprovalSettingTeam(0, TeamCopy, 1);
  await play.run(0.2);
  const teamId = playerData.teamData.getTeam(TeamCopy)!.id!;
  bob.ask('cross.crossTeamHandler.applyTeam', { ...kind, teamId, fromInvite: 0 });
  await play.run(0.1);
  viewManage.shortLoad(DRD.viewObject.teamApplyView, (view: TeamApplyView) => {
    view.show();
    view.setData(TeamCopy);
  });
  await play.until(() => !!play.find('teamApplyView/同意'), 'he has applied');
  // The server carries out the approval but its answer is lost. The friend must still become a
  // member, and his application must leave the list.
  play.server.faults.plan('cross.crossTeamHandler.auditTeam', 'cut');
  await play.tap('teamApplyView/同意', 5);
  expect(members()).toEqual([play.player.id, bob.player.id]);
  expect(play.find('teamApplyView/暂无申请')).toBeDefined();
  // What the push itself tells holds, also where nobody answers for the rest.
  play.server.faults.plan('cross.crossTeamHandler.getSelfTeamList', { refuse: 500 });
  gameApi.teamApi.reqKickTeam(0, TeamCopy, bob.player.id);
  await play.run(0.5);
  // The refresh of the team is refused here, so the friend can only have gone through the push of
  // his exit.
  expect(members()).toEqual([play.player.id]);
  // Somebody else comes instead once the leader has had time to ask a friend, and waits to be let in.
  await play.run(13);
  expect(playerData.teamData.getApply(TeamCopy)).toHaveLength(1);
  // The applicant is one of the server's own people, not a second player.
  expect(isTownsman(play.server.players.find(playerData.teamData.getApply(TeamCopy)[0]!.id!)!)).toBe(true);
});
