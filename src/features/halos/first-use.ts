import type { Node } from '#engine/node';
import { pointAt } from '#features/guide/guide-mask';
import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';

const USED = 2;
/** Of the text that explains it. */
const EXPLAINED = 15;

/** With the first advanced halo, the player is shown how to use its skill. */
export function pointAtFirstUse(useButton: Node): void {
  const { guideData, haloData } = playerData;
  if (haloData.sHaloData.adv_info?.length || guideData[GuideType.gjzf]) return;
  pointAt(useButton, { desId: EXPLAINED, tapped: () => playerData.setGuideData(GuideType.gjzf, USED) });
}
