/*
 * Walks cards for a team challenge through the outcomes of a tap on join. The server's answers
 * come from the stage, tips are collected in stage.tips, and moves to an activity land in a mock,
 * so the lists compared at the end show the outcomes in order. The steps share one activityMap and
 * the same player data, so moving one of them changes what the later ones see.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { cardOfType } from '#features/chat/tests/built-card';
import { TeamApi } from '#features/teams/team-api';
import { type Ports, usePorts } from '#startup/connection/ports';
import { ErrorCodes } from '#startup/error-utils';
import { gameApi } from '#startup/game-api';
import { ChatMsgType } from '#state/public-def/chat';
import { NOON, put, putTables } from '#state/testing/stage';
import { PLAYER, startUiStage, type UiStage } from '#tests/ui-stage';
import { readTables } from '../../../tools/tables/read-tables';
import { ChatTeamChallengeItem } from './chat-card';
import { SysActivityTeamChallenge } from './sys-activity-team-challenge';

let stage: UiStage;
beforeEach(async () => {
  stage = await startUiStage();
  usePorts({ showTips: (text: string) => void stage.tips.push(text) } as Ports);
  Object.assign(gameApi, { teamApi: new TeamApi() });
  put({ teamData: { isInTeam: () => false } });
});

const challenge = (leaderId: number, more = {}) => ({
  type: ChatMsgType.TEAM_CHALLENGE,
  expireTime: NOON + 9,
  actId: 5,
  teamData: { serverId: 12, teamType: 3, leaderId, teamId: 8 },
  ...more,
});

test('a challenge says why nobody can join, and leads there who can', async () => {
  putTables({ sysActTeamChallenge: new SysActivityTeamChallenge(readTables()) });
  const gotoActivity = vi.fn();
  const activityMap = new Map<number, object>();
  put({ activityData: { activityMap, activityListView: { gotoActivity } } });
  const own = await cardOfType(ChatTeamChallengeItem, challenge(PLAYER));
  // Without a difficulty the card falls back to 1, and without a number of members to 0.
  expect(own.desc.text).toBe('(简单难度)(0/2)');
  await own.btnJoinClick();
  // The card's leader is the player himself, so the tap ends before any request.
  expect(stage.requests).toEqual([]);
  const card = await cardOfType(ChatTeamChallengeItem, challenge(99, { diff: 2, teamMember: 1 }));
  expect(card.desc.text).toBe('(普通难度)(1/2)');
  // The first code is not among the card's own refusals, the second is, and 500 gets the general
  // text.
  for (const code of [ErrorCodes.common_team_not_exist, ErrorCodes.activity_not_count, 500]) {
    stage.refuse('area.teamHandler.applyTeam', code);
    await card.btnJoinClick();
  }
  stage.reply('area.teamHandler.applyTeam', {});
  await card.btnJoinClick();
  // The fourth tip follows a successful join: activity 5 is not in the map yet.
  expect(stage.tips).toEqual(['队伍已解散', '挑战次数不足', '无法加入队伍', '组队挑战活动已结束']);
  activityMap.set(5, {});
  await card.btnJoinClick();
  put({ teamData: { isInTeam: () => true } });
  await card.btnJoinClick();
  // 5 comes from the card after joining; 1_600_001 is where a player who is already in a team is
  // led without asking to join.
  expect(gotoActivity.mock.calls).toEqual([[5], [1_600_001]]);
  // Who could not go there doesn't join, either.
  put({ teamData: { isInTeam: () => false }, wildBossData: { isInBossMap: true } });
  // Earlier taps have sent requests, so the difference is what counts.
  const asked = stage.requests.length;
  await card.btnJoinClick();
  expect([stage.requests.length - asked, stage.tips.at(-1)]).toEqual([0, '处于boss场景中，无法接受邀请']);
});
