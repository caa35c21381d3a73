/*
 * Sends the leader's answer to an application and, once the server has accepted it, updates the
 * local list and shows a tip.
 */
import { gameApi, outcomeOf } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ports } from '#state/ports';
import { CommonTeamType } from '#state/public-def/cross-server';

/** The leader lets somebody come along, or doesn't. */
export async function audit(applicantId: number, isWelcome: boolean): Promise<void> {
  const { fishingData, teamData } = playerData;
  const { CrossFishPlay } = CommonTeamType;
  const pass = isWelcome ? 1 : 0;
  const result = await gameApi.teamApi.reqAuditTeam(fishingData.serverId, CrossFishPlay, applicantId, pass);
  if (outcomeOf(result) !== 'done') return;
  // Taken off before the event goes out, as FishingApplyView reads the list anew when it hears it.
  teamData.removeApply(CrossFishPlay, applicantId);
  overallEventTarget.emit('CommonTeamRefreshApply');
  ports.viewManage.showTips(isWelcome ? '已同意' : '已拒绝');
}
