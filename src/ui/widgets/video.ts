import { cvSdk, pe_adPlayState } from '#startup/platform/cv-sdk';
import { oneAtATime } from '#state/one-at-a-time';
import { viewManage } from '../views/view-manage';

const earn = oneAtATime(async (watched: () => unknown) => {
  await watched();
});

/**
 * Shows the advertisement of a place. A player who has watched it to its end gets what it pays for: `watched` asks for
 * it, and while its promise runs, no other does. `id` is for the statistics; `force` has even those watch who need not.
 */
export function watchVideo(place: number, watched: () => unknown, id = 0, force = false): void {
  const ended = (state: pe_adPlayState) => {
    if (state === pe_adPlayState.success) void earn(watched);
    else viewManage.showTips('广告播放失败！');
  };
  cvSdk.showRewardedVideoAd(place, ended, force, id);
}
