import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { screen } from '#engine/screen';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import type { ItemChange } from '#messages/records/item-change';
import { sysData } from '#state/sys-data';
import { changeNumToK, getNextSomeDay, setLocalStorage } from '#state/utils';
import { nameForPlayer } from '#ui/common/items/item-texts';
import { RowList } from '#ui/kit/row-list';
import { ItemsGotTips } from '#ui/views/neighbours';
import { PropItem } from '#ui/widgets/prop-item';

export class SysClayjarGetTipsItem extends Component {
  item = ref(PropItem);
  itemName = ref(Label);
  num = ref(Label);

  init({ itemId = 0, amount = 0 }: ItemChange): void {
    this.item.setData({ itemId, amount }, false);
    const item = sysData.sysItem.getItemCfg(itemId);
    this.itemName.text = item ? nameForPlayer(item) : '';
    this.num.text = `+${changeNumToK(amount, 1)}`;
  }
}

/** From the lower edge of the screen: neither the fight nor a window with its buttons is there. */
const PLACE = 90;

/** Lists what has just come, and goes by itself. */
export class SysClayjarGetTips extends ItemsGotTips {
  list = ref(RowList);
  time = ref(Label);
  todayNoTipsToggle = ref(Toggle);
  /** Seconds left. */
  dTime = 5;

  showMsg(entries: readonly ItemChange[]): void {
    this.node.y = PLACE - screen.visibleHeight / 2;
    this.list.showRows(entries, SysClayjarGetTipsItem, (row, entry) => row.init(entry));
  }

  override update(dt: number): void {
    this.dTime -= dt;
    if (this.dTime <= 0) this.node.destroy();
    else this.time.text = `${Math.floor(this.dTime)}秒后自动关闭`;
  }

  onClickButton(): void {
    // Until then no more of these come.
    if (this.todayNoTipsToggle.checked) setLocalStorage('items_tips', String(getNextSomeDay(1)));
    this.node.destroy();
  }
}
