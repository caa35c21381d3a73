import { playerData } from '#state/player-data';

/** Of the guide state. */
const KEY = 20;

/** The player has found a point for a halo, and has let it practise. The park leads to the room until it has begun. */
export const GuideStep = { begun: 1, finished: 2 } as const;
export type GuideStep = (typeof GuideStep)[keyof typeof GuideStep];

export const isPast = (step: GuideStep): boolean => (playerData.guideData[KEY] ?? 0) >= step;

/** The server hears of the end at once: nobody is led there again another day. */
export function pass(step: GuideStep): void {
  if (!isPast(GuideStep.begun)) playerData.setGuideData(KEY, GuideStep.finished);
  playerData.guideData[KEY] = step;
}
