import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { roleData } from '../role-data';

/** Longer names come from older servers and have to be changed. */
const LONGEST_NAME = 6;

/** Of the player's head: something waits in the menu behind it. */
export function hasHeadDot(): boolean {
  const { role } = playerData;
  const { sysFuncOpen } = sysData;
  return (
    role?.getRedHomeviewOtherNode() ||
    role?.redSysGameNotice() ||
    role?.getfadSkinRed() ||
    (roleData().name ?? '').length > LONGEST_NAME ||
    sysFuncOpen.homeViewOtherNodeList.some(({ refId }) => sysFuncOpen.IsOpenFunction(refId) && hasDot(refId))
  );
}
