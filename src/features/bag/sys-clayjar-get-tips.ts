import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { screen } from '#engine/screen';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import type { ItemChange } from '#messages/records/item-change';
import { sysData } from '#state/sys-data';
import { changeNumToK, markForToday } from '#state/utils';
import { nameForPlayer } from '#ui/common/items/item-texts';
import { RowList } from '#ui/kit/row-list';
import { liftOfItems } from '#ui/tips/zdl-tips';
import { ItemsGotTips } from '#ui/views/slots';
import { viewManage } from '#ui/views/view-manage';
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

/** From the upper edge of the screen: in the sky, below the title of the stage. */
const PLACE = 325;

/** Seconds from one look at what else there is to the next. */
const LOOK = 0.1;

/** Seconds in which more items than there is room for pass by. */
const PASSING = 3.5;

/** Lists what has just come, and goes by itself. */
export class SysClayjarGetTips extends ItemsGotTips {
  list = ref(RowList);
  /** Takes no touches, so that they reach what lies underneath. */
  scroll = ref(ScrollView);
  time = ref(Label);
  todayNoTipsToggle = ref(Toggle);
  /** Seconds left. */
  dTime = 5;

  override onLoad(): void {
    this.schedule(this.#giveWay, LOOK);
  }

  /** To other views, and to whoever shows the player what to tap. Its time stands still meanwhile. */
  #giveWay = (): void => {
    const isSeen = !this.view || viewManage.isOnTop(this.view);
    this.node.active = isSeen && !viewManage.guideMask?.isGuide;
  };

  showMsg(entries: readonly ItemChange[]): void {
    this.#giveWay();
    this.node.y = screen.visibleHeight / 2 - PLACE + liftOfItems();
    this.list.showRows(entries, SysClayjarGetTipsItem, (row, entry) => row.init(entry));
    this.scroll.enabled = false;
    this.scroll.scrollToRight(PASSING);
  }

  override update(dt: number): void {
    this.dTime -= dt;
    if (this.dTime <= 0) this.node.destroy();
    else this.time.text = `${Math.floor(this.dTime)}秒后自动关闭`;
  }

  onClickButton(): void {
    // Until then no more of these come.
    if (this.todayNoTipsToggle.checked) markForToday('items_tips');
    this.node.destroy();
  }
}
