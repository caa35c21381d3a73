/*
 * Fills a ShelfShop with the manor's goods on two shelves and keeps today's purchases of the
 * limited items in `playerData.shop`. The counts are requested on loading, at each refresh and on
 * 'updateDayAlarmClock'. Drawing follows the reply, so the shelves are built from fresh counts.
 */
import { ShelfShop } from '#features/home-park/shelf-shop';
import { gameApi, replyOf } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { HomeManorItem, ItemIdStatic } from '#state/public-def/items';
import { _ShopType } from '#state/public-def/shops';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { viewManage } from '#ui/views/view-manage';
import { seeds } from '../manor-dots';

const { Item_seed_2, Item_manure_2 } = HomeManorItem;
/** Of these the shop has only so many a day. They have the numbers of their items. */
const limited = [Item_seed_2, Item_manure_2];

/**
 * The first reward alone decides. A row without rewards is no seed and lands on the second shelf.
 */
const isSeed = ({ rewards }: ShopRow): boolean => seeds.some(seed => seed === rewards[0]?.[0]);

/** Sells what the field and the houses take. */
export class ManorShopView extends ShelfShop {
  protected override readonly shop = _ShopType.MANOR;
  protected override readonly money = [ItemIdStatic.ItemIdCoin, ItemIdStatic.ItemIdGold];

  override onLoad(): void {
    super.onLoad();
    void this.updateManorShopTodayBuyCount();
    overallEventTarget.on('updateDayAlarmClock', this.refresh, this);
  }

  override refresh = (): void => void this.updateManorShopTodayBuyCount();

  async updateManorShopTodayBuyCount(): Promise<void> {
    const reply = replyOf(await gameApi.shopApi.onManorShopInfo());
    // Without a reply the former counts stay as they are.
    if (!reply) return;
    // An item missing from the record has not been bought today and is entered as 0, so the new
    // map can replace the old one whole.
    const counts = limited.map(id => [id, reply.buyRecord?.[id] ?? 0]);
    playerData.shop.manorShopTodayBuyMap = Object.fromEntries(counts);
    // The view may have been closed during the request; the counts are kept even then.
    if (this.valid) this.draw();
  }

  /** Seeds, and all else. */
  protected override shelvesOf(goods: readonly ShopRow[]): ShopRow[][] {
    return [goods.filter(isSeed), goods.filter(row => !isSeed(row))];
  }
}

export function openManorShop(): void {
  viewManage.open('view/home/park/manor/shop/manor_shop_view');
}
