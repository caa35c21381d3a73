/*
 * Cuts the looks on sale into shelves of three and hands them to the row list, which fills one
 * line of cells for each shelf. Enabling the page draws it and, when this device holds no mark
 * yet, stores one and has the shop's red point told. A successful recharge draws the page again
 * and leaves the mark alone.
 */
import { Component } from '#engine/component';
import { ref, refs } from '#engine/refs';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { getLocalStorage, setLocalStorage } from '#state/utils';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { isOnShow, isUnlocked } from '#ui/common/shop/shop-rules';
import { RowList } from '#ui/kit/row-list';
import { FashionShopItem } from './fashion-shop-item';

const SEEN = 'fashion_shop_open';
const PER_LINE = 3;

/** Nobody has looked at the page on this device. */
export const isFashionShopNew = (): boolean => !getLocalStorage(SEEN);

/** A shelf with looks for sale. */
export class FashionShopLine extends Component {
  cells = refs(FashionShopItem);
}

/** The page of the shop that sells looks. What has been bought stands last. */
export class FashionShopView extends Component {
  content = ref(RowList);

  override onLoad(): void {
    overallEventTarget.on('RechargeSuccess', this.createShopItem, this);
  }

  override onEnable(): void {
    this.updateItem();
  }

  updateItem(): void {
    this.createShopItem();
    if (!isFashionShopNew()) return;
    // The mark goes in before the red point is told, so a check that calls isFashionShopNew from
    // there on already gets false.
    setLocalStorage(SEEN, '1');
    tellRed(RedPointType.shop);
  }

  createShopItem(): void {
    const bought = ({ id }: ShopRow) => playerData.shop.getNumBuyTotal(id);
    // The sort works on a copy and is stable: looks bought equally often keep their order from the
    // table. With totals 1, 0, 0 the first look moves to third place.
    const rows = sysData.sysShop
      .findByTypeShopRef(_ShopType.FASHION)
      .toSorted((a, b) => bought(a) - bought(b));
    const lines = Array.from({ length: Math.floor(rows.length / PER_LINE) + 1 }, (_, i) =>
      rows.slice(i * PER_LINE, (i + 1) * PER_LINE),
    );
    // What is not offered yet leaves its place empty.
    this.content.showRows(rows.length > 0 ? lines : [], FashionShopLine, ({ cells }, line) => {
      for (const [i, cell] of cells.entries()) {
        // Undefined beyond the end of a short shelf. With 7 looks the third shelf holds one row,
        // so its other cells are switched off.
        const row = line[i];
        const isOffered = !!row && isUnlocked(row) && isOnShow(row);
        cell.node.active = isOffered;
        cell.view = this;
        if (isOffered) cell.init(row);
      }
    });
  }
}
