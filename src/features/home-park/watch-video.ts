import { cvSdk, pe_adPlayState } from '#startup/platform/cv-sdk';

/** Of the videos in the park, as the host counts them. */
export const ParkVideo = { manure: 502, seeds: 503, building: 504, study: 501, mine: 701 } as const;

/** Whether the player has watched it to its end, or need not. */
export const watchVideo = (video: number): Promise<boolean> =>
  new Promise(done => cvSdk.showRewardedVideoAd(video, state => done(state === pe_adPlayState.success)));
