import { DRD } from '#state/drd';
import { ViewObject } from '#ui/views/view-object';
import { watchVideo } from '#ui/widgets/video';

/** Of the advertisement that pays for the trial. */
const VIDEO = 101;
/** Seconds after which the offer asks by itself whether it may go. */
const PATIENCE = 590;

/** Offers a look of the box for some time. It goes only when the player has taken it or says no. */
export class TryClayPotView extends ViewObject {
  /** Grants the trial. */
  useCb: (() => void) | null = null;
  #question: ViewObject | null = null;

  override onLoad(): void {
    this.scheduleOnce(() => this.askToClose(), PATIENCE);
  }

  onclickUse(): void {
    watchVideo(VIDEO, () => {
      if (!this.valid) return;
      this.viewManage.showTips('广告观看完成');
      this.#question?.close();
      this.#question = null;
      this.useCb?.();
      this.close();
    });
  }

  askToClose(): void {
    if (this.#question) return;
    this.viewManage.open(DRD.window.confirmwindow, window => {
      this.#question = window;
      // Runs after a confirmation too.
      window.cancelCallback = () => {
        this.#question = null;
      };
      window.init('是否取消陶罐皮肤：龙吟赐福试用？', () => this.close());
    });
  }
}
