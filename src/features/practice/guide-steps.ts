import { playerData } from '#state/player-data';

/** Of the guide state. */
const KEY = 20;

/** The player has tapped a free point, to which the park has led him, and then has let a halo practise there. */
export const GuideStep = { begun: 1, finished: 2 } as const;
export type GuideStep = (typeof GuideStep)[keyof typeof GuideStep];

export const isPast = (step: GuideStep): boolean => (playerData.guideData[KEY] ?? 0) >= step;

/** The first step already tells the server that the guide is over, so that no later login begins it again. */
export function pass(step: GuideStep): void {
  if (!isPast(GuideStep.begun)) playerData.setGuideData(KEY, GuideStep.finished);
  playerData.guideData[KEY] = step;
}
