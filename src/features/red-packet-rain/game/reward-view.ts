import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { audioManage } from '#state/audio-manage';
import { ViewObject } from '#ui/views/view-object';
import type { ItemRecord } from '#ui/widgets/item-info';
import { PropItem } from '#ui/widgets/prop-item';

/** Of the name, as red as the packets. */
const OUTLINE = '#933421';

/** A packet that has just been opened. */
export class ActivityRedPacketRainRewardView extends ViewObject {
  packet = ref(Node);
  nameTxt = ref(Label);
  item = ref(PropItem);
  normalBg = ref(Node);
  specialBg = ref(Node);
  receiveBtn = ref(Node);

  init(_number: number, item: ItemRecord, name: string, special: boolean): void {
    this.nameTxt.text = name;
    this.nameTxt.outlineColor = OUTLINE;
    this.item.setData(item);
    // The player goes on tapping, and shall not land in what explains the item.
    this.item.setClickHandler(() => this.onclickClose());
    this.specialBg.active = special;
    this.normalBg.active = !special;
    this.receiveBtn.active = false;
    void audioManage.playOneShot(special ? 'sound/sound_3' : 'sound/sound_6');
    this.packet.setScale(0);
    tween(this.packet)
      .to(0.3, { scale: 1.2 })
      .to(0.2, { scale: 1 })
      .call(() => {
        this.receiveBtn.active = true;
      })
      .start();
  }

  onclickClose(): void {
    if (this.receiveBtn.active) this.close();
  }
}
