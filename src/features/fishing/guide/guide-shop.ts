/*
 * Points new players at the bait in the fishing shop while they are just before the Buy step. The
 * step is recorded by a tap on the pointer, by exeGuide, or at once if there is nothing to point
 * at.
 */
import { playerData } from '#state/player-data';
import { CommonShopItem } from '#ui/common/shop/common-shop-item';
import { CommonShopView } from '#ui/common/shop/common-shop-view';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { ShopGuide } from '#ui/common/slots';
import { FishingStoreType, GuideFishingId } from '../names';
import { isBefore, pass, show } from './steps';

/** Bait, which every catch pays for. */
const GOODS = 312_001;

/** Shows new anglers what fish are good for. */
export class GuideShop extends ShopGuide {
  checkGuide(shopType: number, rows: readonly ShopRow[]): void {
    if (shopType !== FishingStoreType || !isBefore(GuideFishingId.Buy, 'GuideShop.checkGuide')) return;
    // The row must be the bait and its buy limit not yet reached.
    const place = rows.findIndex(
      ({ id, quotaNumber }) => id === GOODS && playerData.shop.getBuyLimit(id) < quotaNumber,
    );
    // Without this the guide would stay at Buy with no row to show.
    if (place < 0) {
      this.#done();
      return;
    }
    // The rows get their places first.
    this.scheduleOnce(() => {
      const view = this.getComponent(CommonShopView);
      // The index comes from the rows, so the cells must stand in the same order.
      const row = view?.content.node.getComponentsInChildren(CommonShopItem)[place];
      show(row?.node_btn ?? null, view, this.#done);
    });
  }

  exeGuide(shopType: number): void {
    if (shopType === FishingStoreType) this.#done();
  }

  #done = (): void => {
    pass(GuideFishingId.Buy, 'GuideShop.exeFishingGuide');
  };
}
