/*
 * Lists the goods of one shop type and draws them anew when the page is enabled, after a recharge
 * and on the day's alarm. Each pass reads the candidates again and hands the page to each cell as
 * its view, so that a purchase leads back to init.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { RowList } from '#ui/kit/row-list';
import { CargoItem } from './cargo-item';
import { candidatesOf, standingOnList } from './listing';

/** A page of the shop with goods of one type. */
export class CargoPage extends Component {
  content = ref(RowList);
  /** Set in the markup. */
  type = 0;

  override onLoad(): void {
    for (const event of ['RechargeSuccess', 'updateDayAlarmClock'] as const)
      overallEventTarget.on(event, this.init, this);
  }

  override onEnable(): void {
    this.init();
  }

  init(): void {
    // A row stays when islock returns true. Sold-out rows pass as well; CargoItem covers them with
    // its mask.
    const isListed = (row: ShopRow) => standingOnList(row) !== 'gone' && sysData.sysShop.islock(row);
    const rows = candidatesOf(this.type).filter(isListed);
    this.content.showRows(rows, CargoItem, (cell, row) => {
      cell.view = this;
      cell.init(row);
    });
  }
}
