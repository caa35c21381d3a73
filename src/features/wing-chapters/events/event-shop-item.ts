/*
 * Shows one offer of a stall, with its price and how many the player may still buy, and sends the
 * purchase. `setData` has to run before `onClickBuy`, which needs the stored place and row. The
 * number left is worked out only in `setData`, so the stall must fill its cells again after a
 * purchase.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { showPropSourceView } from '#state/utils';
import { Price } from '#ui/kit/price';
import { PropItem } from '#ui/widgets/prop-item';
import type { WingShopRow } from '../rows';

/** Something that a stall on the map sells. */
export class EventShopItem extends Component {
  item = ref(PropItem);
  label_name = ref(Label);
  label_left = ref(Label);
  btn = ref(Button);
  price = ref(Price);
  #place: [number, number, number, number] = [0, 0, 0, 0];
  #row!: WingShopRow;

  setData(chapterId: number, nodeId: number, index: number, eventId: number, row: WingShopRow): void {
    this.#place = [chapterId, nodeId, index, eventId];
    this.#row = row;
    const [itemId, amount] = row.goods;
    this.item.setData({ itemId, amount });
    this.label_name.text = sysData.sysItem.getItemCfg(itemId)?.name ?? '';
    const { id, limit, price } = row;
    // An id that is not in the dictionary counts as not bought yet. With a limit of 5 and 2
    // bought, 3 are left.
    const left = limit - (playerData.wingLevelData.shopEventDic[id] ?? 0);
    this.label_left.text = left > 0 ? `限购 ${left}` : '已售罄';
    this.btn.interactable = left > 0;
    this.price.showKnown(price);
  }

  async onClickBuy(): Promise<void> {
    // A row without a price needs an amount of 0, so the check below does not hold it up.
    const [itemId, amount] = this.#row.price ?? [0, 0];
    if (playerData.bag.getAmount(itemId) < amount) {
      showPropSourceView(itemId);
      return;
    }
    await playerData.wingLevelData.requestShopBuy(...this.#place, this.#row.id, 1);
  }
}
