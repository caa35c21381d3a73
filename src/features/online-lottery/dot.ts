import { runAt } from '#state/global-timer-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { drawsLeft } from './draws-left';

export const tellDot = (red: boolean): void =>
  overallEventTarget.emit('RED_HOMEVIEW_OTHER', { id: Functions.ONLINE_LOTTERY, red });

const tellThatItRested = () => tellDot(true);

/** Whoever has looked at the wheel knows of the videos, until he has watched one. */
export const videos = { areKnown: false };

/** While the wheel rests, the dot comes by itself when it is ready. */
export function onlineRewardReddot(): boolean {
  const draw = sysData.sysOnlineRewards.drawRef;
  if (!draw || !sysData.sysFuncOpen.IsOpenFunction(Functions.ONLINE_LOTTERY)) return false;
  const { free, all, rest } = drawsLeft(draw, playerData.onlineData, getSecond());
  if (rest > 0) runAt(getSecond() + rest, 'online lottery', tellThatItRested);
  return all > 0 && rest === 0 && (free > 0 || !videos.areKnown);
}
