import { playerData } from '#state/player-data';

/** Of the guide state. The home screen leads to the park until the player has found the room. */
const KEY = 20;

export const GuideStep = { arrived: 2, begun: 3 } as const;
export type GuideStep = (typeof GuideStep)[keyof typeof GuideStep];

export const isPast = (step: GuideStep): boolean => (playerData.guideData[KEY] ?? 0) >= step;

export const pass = (step: GuideStep): void => playerData.setGuideData(KEY, step);
