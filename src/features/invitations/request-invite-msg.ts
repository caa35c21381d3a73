/*
 * Asks the server for the invited friends and the claimed rewards, and puts both on the role,
 * where the dot reads them. Without an answer or a role nothing is changed.
 */
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';

/** How many friends have come, and what the player has claimed for them. */
export async function requestInviteMsg(): Promise<void> {
  const data = await gameApi.ask(GameRoute.connector_playerHandler_getInviteInfo, {});
  const { role } = playerData;
  if (!data || !role) return;
  role.inviteFriendNum = data.amount ?? 0;
  // Splitting an empty string would give a list with one empty entry, so that case gets an empty
  // list.
  role.inviteFriendGiftList = data.hadGet ? data.hadGet.split(',') : [];
  overallEventTarget.emit('RED_HOMEVIEW_OTHER', { id: Functions.INVITATIONS, red: false });
}
