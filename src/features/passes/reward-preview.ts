import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { showYuan } from '#features/shop/goods/price-tag';
import { DRD } from '#state/drd';
import type { DisplayItem } from '#state/utils';
import { isMarkedForToday, markForToday } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';

/** What a tier that costs money brings in all. */
export interface RewardPreview {
  title: string;
  rewardTitle1: string;
  reward1: readonly DisplayItem[];
  /** Yuan. */
  price1: number;
  /** On the button. */
  priceStr1: string;
  /** What comes with it, such as some levels. */
  rebate1: string;
  buyCallback1(): void;
}

/** In the device store: when the preview may open by itself again. */
const OPENED = 'envisage_preview';

export const mayOpenItself = (): boolean => !isMarkedForToday(OPENED);

/** The same for war orders and funds. By itself it opens once a day. */
export class ActivityEnvisagePreview extends ViewObject {
  title = ref(Label);
  rewardTitleLb = ref(Label);
  rewards = ref(Node);
  buyBtn1 = ref(Node);
  buyLb = ref(Label);
  priceLb = ref(Label);
  priceIcon = ref(Sprite);
  rebateLb = ref(Label);
  rebate = ref(Node);
  #buy = () => {};

  init(preview: RewardPreview, isAskedFor: boolean): void {
    if (!isAskedFor) markForToday(OPENED);
    this.title.text = preview.title;
    this.rewardTitleLb.text = preview.rewardTitle1;
    PropItem.showItems(this.rewards, preview.reward1);
    this.buyLb.text = preview.priceStr1;
    showYuan(preview.price1, this.priceLb, this.priceIcon);
    this.rebate.active = preview.rebate1 !== '';
    this.rebateLb.text = preview.rebate1;
    this.#buy = preview.buyCallback1;
  }

  onclickBuy(): void {
    this.close();
    this.#buy();
  }
}

export function openPreview(preview: RewardPreview, isAskedFor: boolean, isForSale: boolean): void {
  viewManage.open(DRD.viewObject.activityEnvisagePreview, view => {
    view.init(preview, isAskedFor);
    view.buyBtn1.active = isForSale;
  });
}
