/*
 * Lets the player trade supplies for troops that come back after some time. init works out how
 * many can be had and gives that bound to the number input, whose changes update the cost and the
 * time. A purchase writes the server's answer into the data shared with the main view, then has
 * that view draw itself anew.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { gameApi } from '#startup/game-api';
import { sysData } from '#state/sys-data';
import { getTimeTxt } from '#state/utils';
import { CommonNumberInput } from '#ui/common/quantity/common-number-input';
import { ViewObject } from '#ui/views/view-object';
import type { GvgMainView } from '../screen/gvg-main-view';

/** How many troops shall come back. */
export class GvgMilitaryBuyView extends ViewObject {
  militaryPb = ref(ProgressBar);
  militaryTips = ref(Label);
  consumTime = ref(Label);
  consumItem = ref(Label);
  militaryCount = ref(CommonNumberInput);
  #view!: GvgMainView;
  #count = 1;

  init(view: GvgMainView): void {
    this.#view = view;
    const { gvgData } = view;
    const { military = 0, source = 0 } = gvgData.gvgViewData ?? {};
    const limit = gvgData.getMilitaryLimit();
    this.militaryPb.progress = military / limit;
    this.militaryTips.text = `${military}/${limit}`;
    const { militaryRecoveryAndConsumption: price } = sysData.sysCrossGVG.crossGVGMainConfg;
    // Bounded by the supplies and by the room that is left: source 1000 at price 30 pays for 33,
    // but 80 troops of 100 leave room for 20, so 20 is the most. The outer max keeps it at 0 when
    // there are more troops than the limit.
    const most = Math.max(0, Math.min(Math.floor(source / price), limit - military));
    this.militaryCount.initData(most, count => {
      this.#count = count;
      this.updateConsumInfo();
    });
    // Takes over the number with which the input really starts, so that cost and time fit it
    // before the first change.
    this.#count = this.militaryCount.getNum();
    this.updateConsumInfo();
  }

  /** After a lost answer: once troops are on their way, there is nothing left to buy. */
  override refresh(): void {
    // The end time is read when the half second is over, not at the call, and the main view may be
    // gone by then.
    this.scheduleOnce(() => {
      if (this.#view.valid && this.#view.gvgData.nextGetMilitaryTimeDt) this.close();
    }, 0.5);
  }

  updateConsumInfo(): void {
    const { militaryRecoveryAndConsumption } = sysData.sysCrossGVG.crossGVGMainConfg;
    this.consumTime.text = `耗时：${this.getConsumTime()}`;
    this.consumItem.text = String(this.#count * militaryRecoveryAndConsumption);
  }

  getConsumTime(): string {
    return getTimeTxt(this.#count * sysData.sysCrossGVG.crossGVGMainConfg.militaryRecoveryTime);
  }

  async onclickButton(_event: unknown, number: string): Promise<void> {
    // The button's argument comes as text, and only '1' buys. A count of 0, as when nothing can be
    // afforded, is not sent.
    if (number !== '1' || this.#count < 1) return;
    const reply = await gameApi.gvgApi.militaryGet(this.#count);
    const { gvgData } = this.#view;
    if (!reply || !gvgData.gvgViewData) return;
    const { source, military, militaryWaitEnd = 0, militaryWait } = reply;
    // Done even if this window has closed meanwhile: the troops are bought, and the shared data
    // must say so.
    Object.assign(gvgData.gvgViewData, { source, military, militaryWaitEnd, militaryWait });
    gvgData.nextGetMilitaryTimeDt = militaryWaitEnd;
    if (this.#view.valid) this.#view.flushGvgViewPlayerInfo();
    if (this.valid) this.close();
  }
}
