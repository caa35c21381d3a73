/*
 * Counts down to previewEnd and leads to the park, where the guide to fishing takes over. The wish
 * not to be reminded today is stored only on closing, whichever way the view is closed through
 * close.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { Toggle } from '#engine/ui/toggle';
import { GuidePark } from '#features/home-park/guide-park';
import { DRD } from '#state/drd';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeTxt, isMarkedForToday, markForToday } from '#state/utils';
import { countDown } from '#ui/kit/count-down';
import { ViewObject } from '#ui/views/view-object';
import { NO_REMINDER, previewEnd } from './times';

/** How long it takes until the pond opens. */
export class FishingPreviewView extends ViewObject {
  txtTime = ref(RichText);
  nodeNoTips = ref(Node);
  toggleNoTips = ref(Toggle);

  override start(): void {
    // Once the mark for today is set there is nothing left to choose, and close will not write it
    // again.
    this.nodeNoTips.active = !isMarkedForToday(NO_REMINDER);
    const end = previewEnd();
    countDown(
      this.txtTime,
      () => end - getSecond(),
      left => `开启倒计时：<color=#84b558>${getTimeTxt(left)}</color>`,
    );
  }

  override close(): void {
    if (this.nodeNoTips.active && this.toggleNoTips.checked) markForToday(NO_REMINDER);
    super.close();
  }

  btnGoClick(): void {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.HOME_PARK, true)) return;
    // Taken out before close, since it is still needed once this view has gone.
    const { viewManage } = this;
    this.close();
    viewManage.shortLoad(DRD.viewObject.park_view, view => {
      view.show();
      view.getComponent(GuidePark)?.forceGuideFishing();
    });
  }
}
