import { DAY } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getTimeZero } from '#state/utils';

/** Server second until which fishing is announced on a new server. */
export const previewEnd = (): number =>
  getTimeZero(playerData.role.openDtMill ?? 0) +
  DAY * (sysData.sysFishing.fishParameter.previewCloseTime - 1);

/** Key of what the player has chosen on this device: until then it does not open by itself. */
export const NO_REMINDER = 'fishing_preview_no_tips_end_time';
