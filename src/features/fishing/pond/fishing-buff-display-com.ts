import { Component } from '#engine/component';
import { refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';

/** What a larger team brings. Lines that are not in force are a little paler, but a reason to form a team. */
export class FishingBuffDisplayCom extends Component {
  txtEffect = refs(Label);

  setData(memberCount: number): void {
    const [one, ...more] = sysData.sysFishing.fishParameter.eventTriggerRate;
    for (const [i, label] of this.txtEffect.entries()) {
      label.text = `${i + 2}人组队，事件触发概率提升${((more[i] ?? one) - one) / 1000}%`;
      label.node.opacity = memberCount >= i + 2 ? 255 : 200;
    }
  }
}
