import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

/** Something waits in the settings. */
export function hasSettingsDot(): boolean {
  const { role } = playerData;
  return !!role && (role.getProfileRed() || role.getfadSkinRed());
}

/** Of the player's head: something waits in the menu behind it. */
export function hasHeadDot(): boolean {
  const { role } = playerData;
  const { sysFuncOpen } = sysData;
  return (
    role?.getRedHomeviewOtherNode() ||
    role?.redSysGameNotice() ||
    hasSettingsDot() ||
    sysFuncOpen.homeViewOtherNodeList.some(({ refId }) => sysFuncOpen.IsOpenFunction(refId) && hasDot(refId))
  );
}
