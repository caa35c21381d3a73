/*
 * Fills the dream shop from the rows on offer and keeps one node for each shop id, so that a
 * refresh reuses what is there. The view's init runs on load, on two global events and after a
 * purchase of plain goods, which reach it through their list. The view treats both kinds of item
 * alike; only #itemFor chooses between their prefabs.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { isFree } from '#features/activities/gift-rules';
import { PackItem } from '#features/shop/goods/pack-item';
import { showPrice } from '#features/shop/goods/price-tag';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { RedPointType } from '#state/public-def/red-points';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { checkTask } from '#state/tables/task-conditions';
import { TaskState } from '#state/task-progress';
import { getSecond, putLast } from '#state/utils';
import { ActivityEveryDaySVItem1 } from '#ui/activities/every-day-item';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { isOnShow, limitText } from '#ui/common/shop/shop-rules';
import { countDown } from '#ui/kit/count-down';

const COMPOSED = 1;

/**
 * A row without close conditions stays; the check of the length keeps an empty list away from
 * checkTask.
 */
const isWithdrawn = ({ closeCondit = [] }: ShopRow) =>
  closeCondit.length > 0 && checkTask(closeCondit).finish;

/**
 * A quota of 0 or a negative quotaNumber means no limit. With a quota above 0 and a quotaNumber of
 * 2, the row is sold out from the second purchase on.
 */
const isSoldOut = ({ id, quota, quotaNumber }: ShopRow) =>
  quota > 0 && quotaNumber >= 0 && playerData.shop.getBuyLimit(id) >= quotaNumber;

function offeredGoods(): ShopRow[] {
  const rows = sysData.sysShop.findByTypeShopRef(_ShopType.DREAM);
  return rows.filter(row => isOnShow(row) && !isWithdrawn(row));
}

/**
 * Free goods that are sold out don't count, so this turns false once the last of them has been
 * taken.
 */
export const hasFreeGoods = (): boolean => offeredGoods().some(row => isFree(row) && !isSoldOut(row));

export abstract class DreamShopItem extends Component {
  /** Around it. */
  list!: { init(): void };

  abstract init(shopId: number): void;
}

/** Goods of the dream shop. */
export class DreamShopViewSVItem extends DreamShopItem {
  row = ref(ActivityEveryDaySVItem1);

  init(shopId: number): void {
    const goods = sysData.sysShop.findByIdShopRef(shopId)!;
    this.row.setData({
      title: goods.name,
      rewards: goods.rewards,
      gone: '已售罄',
      tips: limitText(goods, playerData.shop.getBuyLimit(shopId)),
      state: isSoldOut(goods) ? TaskState.claimed : TaskState.claimable,
      // The answer may come when the item is already gone, hence the check of valid. The whole
      // list is filled again, as goods that just sold out move to the end.
      tapped: () => playerData.shop.shopBuy(goods, () => this.valid && this.list.init()),
    });
    this.row.red.active = isFree(goods);
    showPrice(goods, this.row.priceTxt, this.row.itemSprites);
  }
}

/** Goods that the player composes. */
export class DreamShopViewAutoSelectSVItem extends DreamShopItem {
  pack = ref(PackItem);

  init(shopId: number): void {
    const goods = sysData.sysShop.findByIdShopRef(shopId)!;
    this.pack.view = this.list;
    this.pack.init(goods, isSoldOut(goods));
  }
}

/** A shop whose goods come back each day. */
export class DreamShopView extends Component {
  item = ref(Prefab);
  item2 = ref(Prefab);
  parentNode = ref(Node);
  timeTxt = ref(Label);
  readonly #items = new Map<number, DreamShopItem>();

  override onLoad(): void {
    for (const event of ['RechargeSuccess', 'updateDayAlarmClock'] as const)
      overallEventTarget.on(event, this.init, this);
    this.init();
    this.refreshTimeTxt();
  }

  /** What is sold out comes last. */
  init(): void {
    const offered = offeredGoods();
    // Every known node is hidden first, and the loop below shows those still on offer. A withdrawn
    // row thus disappears, but its node stays in the map for a later return.
    for (const { node } of this.#items.values()) node.active = false;
    const sorted = putLast(offered, isSoldOut);
    for (const [i, row] of sorted.entries()) {
      const item = this.#itemFor(row);
      item.init(row.id);
      item.node.active = true;
      // Kept nodes still have their old places and new ones were added at the end, so each gets
      // its index anew.
      item.node.siblingIndex = i;
    }
    tellRed(RedPointType.shop);
  }

  /**
   * The row's extra counts only when the node is made: 1 takes item2, anything else item. The list
   * must be set before init, where composed goods hand it on to their pack.
   */
  #itemFor({ id, extra }: ShopRow): DreamShopItem {
    const known = this.#items.get(id);
    if (known) return known;
    const node = instantiate(extra === COMPOSED ? this.item2 : this.item);
    const item = node.getComponent(DreamShopItem)!;
    item.list = this;
    this.#items.set(id, item);
    this.parentNode.addChild(node);
    return item;
  }

  refreshTimeTxt(): void {
    // Both times are read inside the callbacks, so each call gives the whole seconds left at that
    // moment.
    const end = () => playerData.cycle.getCysNum(CycleOperType.Reset_time_Day0);
    countDown(this.timeTxt, () => Math.floor(end() - getSecond()));
  }
}
