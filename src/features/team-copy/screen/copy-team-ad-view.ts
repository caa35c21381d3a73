import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { type Videos, videosOf } from '#features/copies/ticket-videos';
import { FubenType } from '#state/public-def/copies';
import { sysData } from '#state/sys-data';
import { ViewObject } from '#ui/views/view-object';
import { watchVideo } from '#ui/widgets/video';

/** Where the videos are shown. */
const VIDEO = 1003;

/** Offers a video to who has no ticket. What it brings is up to the opener. */
export class CopyTeamAdView extends ViewObject {
  txtNum = ref(Label);
  callback: (() => void) | null = null;

  setData(callback: () => void): void {
    this.callback = callback;
  }

  get #videos(): Videos {
    return videosOf(sysData.sysCopy.getCopyRefById(FubenType.team)!);
  }

  override start(): void {
    const { all, left } = this.#videos;
    this.txtNum.text = `(${left}/${all})`;
  }

  btnAdClick(): void {
    if (this.#videos.left === 0) {
      this.viewManage.showTips('今日广告次数已用完');
      return;
    }
    watchVideo(VIDEO, () => {
      this.viewManage.showTips('广告观看完成');
      this.callback?.();
      this.close();
    });
  }
}
