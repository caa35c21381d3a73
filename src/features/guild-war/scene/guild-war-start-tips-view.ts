/*
 * Shows a dialog with the time left and reports, once it closes, whether the player pressed the
 * button that leads there.
 */
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { getTimeTxt } from '#state/utils';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { ViewEvent } from '#ui/views/view-object';

/** Invites the player to choose a road. */
export class GuildWarStartTipsView extends HalfFullScreenView {
  time = ref(RichText);
  #goes = false;

  init(seconds: number, answered: (goes: boolean) => void): void {
    this.time.text = `活动倒计时：<color=#669837>${getTimeTxt(seconds)}</color>`;
    this.setEventCallback(event => {
      if (event === ViewEvent.close) answered(this.#goes);
    });
  }

  onclickGoto(): void {
    // Has to be set before close, whose event passes it on; closing without this press answers
    // false.
    this.#goes = true;
    this.close();
  }
}
