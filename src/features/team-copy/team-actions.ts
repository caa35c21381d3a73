import type { Node } from '#engine/node';
import { escapeRichText } from '#engine/ui/rich-text-parse';
import { teamKinds } from '#features/teams/kinds';
import type { TeamMemberInfo } from '#messages/records/team';
import { gameApi, type Outcome, outcomeOf, replyOf } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { FubenType } from '#state/public-def/copies';
import { CommonTeamType } from '#state/public-def/cross-server';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { isConfirmed } from '#ui/widgets/confirm';

const { TeamCopy } = CommonTeamType;

/** Row of the window-tips table: members would have to leave. */
const LEVEL_TOO_HARD = 80_003;

/** Seconds for which an invitation is good. */
const INVITED_FOR = 300;

/** What an invitation to the player's team says. */
export function invitation(level: number) {
  const { id: teamId = 0, members = [] } = playerData.teamData.getTeam(TeamCopy) ?? {};
  return {
    type: FubenType.team,
    lv: level,
    teamId,
    num: members.length,
    maxNum: teamKinds[TeamCopy].size,
    expireTime: getSecond() + INVITED_FOR,
  };
}

/** The server allows the invitation, or doesn't. Player 0 stands for all who will read it in the chat. */
export async function allowInvitation(level: number, playerId = 0, serverId = 0): Promise<Outcome> {
  return outcomeOf(await gameApi.copyApi.copyTeamInvite(FubenType.team, level, playerId, serverId));
}

/**
 * Lets the player write an invitation into the chat of those who look for a team, if he is still at the team's screen
 * once the server has allowed it: the fight may have begun.
 */
export async function recruit(level: number, screen: Node): Promise<void> {
  if ((await allowInvitation(level)) !== 'done') return;
  await playerData.teamData.reqSelfTeam(TeamCopy, playerData.copyData.copyTeamServerId);
  if (!screen.activeInScene) return;
  const posted = () => overallEventTarget.emit('CopyTeamRecruitSuccess');
  const card = { data: invitation(level) };
  sysData.sysChat.openShareModeChatView(ChatMsgType.COPY_INVITE, card, ChannelType.TEAM, posted);
}

/** The team takes on another level. False when it stays at its own, since some members could not follow. */
export async function changeTeamLevel(level: number, members: readonly TeamMemberInfo[]): Promise<boolean> {
  const { copyApi } = gameApi;
  const reply = replyOf(await copyApi.getChangeCopyLevel(level, 1));
  if (!reply) return false;
  const { quickMemberList = [], copyLevel = level } = reply;
  const leaving = members.filter(({ id = 0 }) => quickMemberList.includes(id));
  const mayChange = leaving.length === 0 || (await mayLose(leaving, copyLevel));
  if (mayChange) copyApi.getChangeCopyLevel(level, 0);
  return mayChange;
}

function mayLose(members: readonly TeamMemberInfo[], level: number): Promise<boolean> {
  const names = members.slice(0, 2).map(({ name = '' }) => escapeRichText(name));
  return isConfirmed(LEVEL_TOO_HARD, { values: [names.join('和'), level, level] });
}
