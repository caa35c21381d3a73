/*
 * Shows a timed notice that a fish is biting or that fishing has ended, with a button that leads
 * to the main fishing view. setData fills in the texts, start fixes the end time, and a tick each
 * second closes the view once that time has come, unless the button closes it sooner.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { DRD } from '#state/drd';
import { getSecond } from '#state/utils';
import { CommonStateSwitch } from '#ui/common/controls/common-state-switch';
import { ViewObject } from '#ui/views/view-object';
import { FishingPropItem } from '../catch/fishing-prop-item';

const NoticeKind = { Bite: 0, End: 1 } as const;

/** Calls a player who is elsewhere back to the pond. */
export class FishingNoticeView extends ViewObject {
  comState = ref(CommonStateSwitch);
  comItem = ref(FishingPropItem);
  txtDesc = ref(Label);
  txtBtn = ref(Label);
  /** Seconds for which it shows. */
  duration = 15;
  #endTime = 0;

  setData(kind: number, fishId: number): void {
    this.comState.state = kind;
    const isBite = kind === NoticeKind.Bite;
    // The end of fishing has no fish to show, so comItem is left as it is then.
    if (isBite) this.comItem.setData({ fishId, fishCount: 1, fishWeight: 0 });
    this.txtDesc.text = isBite ? '鱼已上钩' : '钓鱼结束';
    this.txtBtn.text = isBite ? '前往起竿' : '前往查看';
  }

  override start(): void {
    this.#endTime = getSecond() + this.duration;
    this.schedule(this.#tick, 1);
  }

  #tick = (): void => {
    if (getSecond() < this.#endTime) return;
    this.unschedule(this.#tick);
    this.close();
  };

  btnGoClick(): void {
    const { viewManage } = this;
    this.close();
    viewManage.open(DRD.viewObject.fishingMainView);
  }
}
