import type { Toggle } from '#engine/ui/toggle';
import { gameApi, outcomeOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
import type { CommonTeamType } from '#state/public-def/cross-server';

/** Whether everybody may join, or only whom the leader lets in. A switch that the server refuses goes back. */
export async function sendApproval(toggle: Toggle, serverId: number, type: CommonTeamType): Promise<void> {
  const result = await gameApi.teamApi.reqApprovalSettingTeam(serverId, type, toggle.checked ? 0 : 1);
  if (outcomeOf(result) === 'done' || !toggle.valid) return;
  toggle.checked = playerData.teamData.getTeam(type)?.approval === 0;
}
