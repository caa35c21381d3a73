import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { candidatesOf, standingOnList } from './listing';
import { PackItem } from './pack-item';

/** The gift packs of a shop. */
export class PackView extends Component {
  content = ref(RowList);
  nothingTips = ref(Node);
  type: number = _ShopType.LB;
  /** Tells below each pack when its limit begins anew. */
  countsDown = false;

  override onLoad(): void {
    for (const event of ['RechargeSuccess', 'updateDayAlarmClock', 'ShopSelectRewardRefresh'] as const)
      overallEventTarget.on(event, this.init, this);
  }

  override onEnable(): void {
    this.init();
  }

  init(): void {
    const { shop } = playerData;
    const candidates = candidatesOf(this.type);
    // Also what is not listed counts as seen: nothing new waits behind the red point any more.
    for (const { id, quota } of candidates) if (quota !== 0) shop.giftShopRedData[id] = 1;
    shop.setGiftShopRedData();
    const rows = candidates.filter(row => standingOnList(row) !== 'gone' && sysData.sysShop.islock(row));
    this.content.showRows(rows, PackItem, (item, row) => {
      item.view = this;
      item.init(row, standingOnList(row) === 'sold out');
      if (this.countsDown) item.setShountDownTime();
    });
    this.nothingTips.active = rows.length === 0;
    tellRed(RedPointType.shop);
  }
}
