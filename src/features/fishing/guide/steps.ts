import type { Node } from '#engine/node';
import { pointAt } from '#features/guide/guide-mask';
import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';
import { isSkipGuide } from '#ui/home/info/weak-guides';
import type { GuideFishingId } from '../names';

/** Who has come by an invitation wants to fish, not to be shown around. */
const isGuided = () => !playerData.fishingData.skipGuide4Chat && !isSkipGuide();

/** Whether the player is just before a step. */
export const isBefore = (step: GuideFishingId, caller: string): boolean =>
  isGuided() && playerData.fishingData.checkIsGuide(step, caller);

/** Records the step if the player was just before it. */
export function pass(step: GuideFishingId, caller: string): boolean {
  const isNow = isBefore(step, caller);
  if (isNow) playerData.fishingData.reqRecordFishingGuide(step);
  return isNow;
}

/** The last step that he has done; 0 for none. */
export const lastStep = (): number => playerData.guideData[GuideType.Fishing] ?? 0;

export function show(target: Node | null, view: object | null, tapped?: () => void): boolean {
  return isGuided() && pointAt(target, { view, tapped });
}
