import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { openAlone } from '#features/activities/screen/agg-activity-container-view';
import { getSecond, getTimeTxt } from '#state/utils';
import { tellEnd } from '#ui/activities/activity-page';
import { countDown } from '#ui/kit/count-down';
import { ViewObject } from '#ui/views/view-object';

/** Seconds for which it cannot be closed: it may open under a finger that was after something else. */
const LOCKED = 3;

/** Calls to a rain of red packets that runs, or is about to. */
export class ActivityRedPacketRainTipsView extends ViewObject {
  timeTxt = ref(RichText);
  #isRunning = false;
  #time = 0;
  #actId = 0;
  #canClose = false;

  /** `time` is the end of a running round, or the start of the next one; in server seconds. */
  init(isRunning: boolean, time: number, actId: number): void {
    this.#isRunning = isRunning;
    this.#time = time;
    this.#actId = actId;
    this.scheduleOnce(() => {
      this.#canClose = true;
    }, LOCKED);
    const color = (text: string) => `<color=#6bee68>${text}</color>`;
    const title = isRunning ? '活动进行中：' : '开始时间：';
    const words = (left: number) => title + color(getTimeTxt(left));
    countDown(
      this.timeTxt,
      () => time - getSecond(),
      words,
      () => {
        if (isRunning) this.timeTxt.text = color('活动已结束');
        else this.close();
      },
    );
  }

  onclickJoin(): void {
    if (this.#time <= getSecond()) {
      if (this.#isRunning) tellEnd();
      return;
    }
    openAlone(this.#actId);
    this.close();
  }

  onclickClose(): void {
    if (this.#canClose) this.close();
  }
}
