import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { ViewObject } from '../../views/view-object';
import { setItemIcon } from '../../widgets/item-icon';
import { CommonNumberInput } from './common-number-input';

/** Asks how many of an item to use up for something that grows with each. The opener does the using. */
export class CommonUseItem extends ViewObject {
  /** Frame of the item's quality. */
  bg = ref(Sprite);
  img_item = ref(Sprite);
  /** The same picture beside the amount that the player has. */
  icon = ref(Sprite);
  itemName = ref(Label);
  ownNum = ref(Label);
  gain = ref(Label);
  numberInput = ref(CommonNumberInput);
  useCallback: ((number: number) => void) | null = null;
  #gainOfOne = 0;

  initData(itemId: number, gainOfOne: number, use: (number: number) => void): void {
    this.useCallback = use;
    this.#gainOfOne = gainOfOne;
    const amount = playerData.bag.getAmount(itemId);
    const item = sysData.sysItem.getItemCfg(itemId);
    if (item) {
      const frame = sysData.sysEquip?.fingColorId(item.quality)?.bottom;
      if (frame) void setSprite(this.bg, DRD.icon.equipQuality + frame);
      for (const picture of [this.img_item, this.icon]) setItemIcon(picture, itemId);
      this.itemName.text = item.name;
    }
    this.ownNum.text = `已拥有: ${amount}`;
    this.numberInput.initData(amount, this.#showGain);
    this.#showGain(this.numberInput.getNum());
  }

  onClickUse(): void {
    const number = this.numberInput.getNum();
    if (number <= 0) return;
    this.useCallback?.(number);
    this.close();
  }

  #showGain = (number: number): void => {
    this.gain.text = `使用后可获得强化值: ${number * this.#gainOfOne}`;
  };
}
