import type { Node } from '#engine/node';
import { guideMask, pointAt } from '#features/guide/guide-mask';
import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';

const USED = 2;
/** The text that explains the skill, and the frame around it. */
const EXPLAINED = { desId: 15, rectId: 3 };
/** Seconds: the touch that leads on must not reach the button. */
const MOMENT = 0.1;

/** With the first advanced halo, the player hears of its skill and is shown how to use it. */
export function showFirstUse(skill: Node, useButton: Node): void {
  if (playerData.guideData[GuideType.gjzf]) return;
  const showButton = () =>
    pointAt(useButton, { force: false, tapped: () => playerData.setGuideData(GuideType.gjzf, USED) });
  pointAt(skill, { ...EXPLAINED, tapped: () => guideMask()?.scheduleOnce(showButton, MOMENT) });
}
