import { GameRoute } from '#messages/game-route';
import { CCLog } from '#startup/cc-log';
import { gameApi } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { getLocalStorage, getSecond, setLocalStorage } from '#state/utils';
import { hostProfile } from './host-profile';

const KEY = 'today_has_upload_wx_head';

/** The server gets the picture that the player has at the host. False when there is none. */
export async function uploadAvatar(): Promise<boolean> {
  const profile = await hostProfile();
  if (!profile?.avatarUrl) return false;
  const reply = await gameApi.ask(GameRoute.connector_playerHandler_onSendHeadDetail, {
    code: profile.avatarUrl,
  });
  CCLog('上传头像', reply);
  return reply !== undefined;
}

/** Tries at most once a day, whatever becomes of it. */
export function uploadAvatarOfDay(): void {
  if (getSecond() - Number(getLocalStorage(KEY) || 0) < DAY) return;
  setLocalStorage(KEY, String(getSecond()));
  void uploadAvatar();
}
