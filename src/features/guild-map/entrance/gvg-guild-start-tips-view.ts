/*
 * Fills a dialog with the time left until a given moment and, unless it is a preview, offers a
 * button that closes it and runs the caller's callback.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { getSecond, getTimeTxt } from '#state/utils';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';

/** Tells when the map opens, or leads there while it is open. */
export class GvgGuildStartTipsView extends HalfFullScreenView {
  time = ref(RichText);
  gotoBtn = ref(Node);
  #callback: (() => void) | undefined;

  /** In server seconds. */
  init(time: number, callback?: () => void, isPreview = false): void {
    this.#callback = callback;
    const words = isPreview ? '活动开启倒计时：' : '活动倒计时：';
    // The remaining time is worked out once, when `init` runs; nothing here counts it down
    // afterwards.
    this.time.text = `${words}<color=#84b558>${getTimeTxt(time - getSecond())}</color>`;
    this.gotoBtn.active = !isPreview;
  }

  onclickGoto(): void {
    this.close();
    this.#callback?.();
  }
}
