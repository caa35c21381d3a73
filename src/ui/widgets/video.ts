import { cvSdk, pe_adPlayState } from '#startup/platform/cv-sdk';
import { viewManage } from '../views/view-manage';

/**
 * Shows the advertisement of a place. Only who has watched it to its end gets what it pays for. `id` is for the
 * statistics; `force` has even those watch who need not.
 */
export function watchVideo(place: number, watched: () => void, id = 0, force = false): void {
  const ended = (state: pe_adPlayState) => {
    if (state === pe_adPlayState.success) watched();
    else viewManage.showTips('广告播放失败！');
  };
  cvSdk.showRewardedVideoAd(place, ended, force, id);
}
