/*
 * Fills a list with the gifts that ActivityThousandData offers. Limits and sold-out states are
 * asked of the player data for each row, so calling setInfo again after a purchase is enough to
 * bring the page up to date.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { showPrice } from '#features/shop/goods/price-tag';
import { renewActivity } from '#state/activities';
import { playerData } from '#state/player-data';
import { TaskState } from '#state/task-progress';
import { ActivityEveryDaySVItem1, inOrder } from '#ui/activities/every-day-item';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { limitText } from '#ui/common/shop/shop-rules';
import { RowList } from '#ui/kit/row-list';

/**
 * Expressed as a task state so that inOrder can sort gifts. A row whose quotaNumber is -1 is never
 * sold out.
 */
const stateOf = (row: ShopRow) =>
  playerData.actThousand.isSoldOut(row) ? TaskState.claimed : TaskState.claimable;

/** Gifts that the shop sells only here. What is sold out comes last. */
export class ActivityThousandGift extends Component {
  list = ref(RowList);

  setInfo(): void {
    const { actThousand, shop } = playerData;
    this.list.showRows(inOrder(actThousand.gifts, stateOf), ActivityEveryDaySVItem1, (item, row) => {
      item.setData({
        title: row.name,
        rewards: row.rewards,
        state: stateOf(row),
        gone: '已售罄',
        tips: limitText(row, actThousand.boughtOf(row)),
        // Purchases are counted from the activity's record, so it is renewed once bought.
        tapped: () => shop.shopBuy(row, () => renewActivity(actThousand.actId)),
      });
      item.red.active = row.amount === 0;
      showPrice(row, item.priceTxt, item.itemSprites);
    });
  }
}
