/*
 * Shows one pack of the activity by giving a shared PackItem its two ways to act: open the view
 * for choosing, or buy from the shop. The activity's id and group are passed along, since the row
 * alone does not tell them.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { isFree } from '#features/activities/gift-rules';
import { PackItem } from '#features/shop/goods/pack-item';
import { tellRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { RedPointType } from '#state/public-def/red-points';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { limitText } from '#ui/common/shop/shop-rules';
import { viewManage } from '#ui/views/view-manage';
import { watchVideo } from '#ui/widgets/video';

/** The advertisement's place. */
const VIDEO = 1401;

/** A pack with what the player has chosen for it. */
export class ActivitySelectGiftPackItem extends Component {
  pack = ref(PackItem);

  init(row: ShopRow, isSoldOut: boolean, group: number, actId: number): void {
    this.pack.ways = {
      choose: ({ id }, done) =>
        viewManage.open('view/shop/select_props', view =>
          view.init(id, done, group, ACTIVITY_MODE_TYPE.AUTO_SELECT_GIFT, actId),
        ),
      buy(_, done) {
        const buy = () =>
          playerData.shop.shopBuy(row, () => {
            done();
            tellRed(RedPointType.activity);
          });
        // Only a row that is free and has extra 1 goes through the video, which gets the purchase
        // as its callback. A priced row is bought at once, whatever its extra.
        if (isFree(row) && row.extra === 1) watchVideo(VIDEO, buy, actId);
        else buy();
      },
    };
    // Comes before the limit text below, which then has the last word for priced rows.
    this.pack.init(row, isSoldOut);
    // The shop doesn't count what activities sell.
    if (!isFree(row))
      this.pack.txt_limit.text = limitText(row, playerData.selectGiftPackData.getBuyNum(row.id));
  }
}
