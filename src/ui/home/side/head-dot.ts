import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { roleData } from '../role-data';

/** Longer names come from older servers and have to be changed. */
const LONGEST_NAME = 6;

/** New ones wait in the wardrobe, to which his page leads. */
const badges = [SkinType.title, SkinType.broder, SkinType.chat];

/** Of the player's head: something waits in the menu behind it. */
export function hasHeadDot(): boolean {
  const { role } = playerData;
  const { sysFuncOpen } = sysData;
  return (
    role?.getRedHomeviewOtherNode() ||
    role?.redSysGameNotice() ||
    role?.getfadSkinRed() ||
    badges.some(type => role?.isRedByType(type)) ||
    (roleData().name ?? '').length > LONGEST_NAME ||
    sysFuncOpen.homeViewOtherNodeList.some(({ refId }) => sysFuncOpen.IsOpenFunction(refId) && hasDot(refId))
  );
}
