import { ref } from '#engine/refs';
import { takeReward } from '#features/activities/records';
import { showPrice } from '#features/shop/goods/price-tag';
import type { ItemChange } from '#messages/records/item-change';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { payMgr } from '#startup/payment/pay-mgr';
import { activityRecord } from '#state/activities';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { rechargeType } from '#state/public-def/recharge';
import { showCommonReward, showPropSourceView } from '#state/rewards';
import { sysData } from '#state/sys-data';
import { TaskState } from '#state/task-progress';
import { setSprite } from '#state/utils';
import { ActivityEveryDaySVItem1, inOrder } from '#ui/activities/every-day-item';
import { TimedPage } from '#ui/activities/timed-page';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { limitText } from '#ui/common/shop/shop-rules';
import { RowList } from '#ui/kit/row-list';
import { confirmByTips } from '#ui/widgets/confirm';
import { watchVideo } from '#ui/widgets/video';
import { countOf, isFree, isGone } from './packs';

/** The advertisement's place. */
const VIDEO = 1401;
const BUY = 1;
const QUESTION = 150_003;

/** Gifts that are worth more than they cost. */
export class ActivityGreatValueGiftPack extends TimedPage {
  content = ref(RowList);

  override refresh(): void {
    const record = activityRecord(ACTIVITY_MODE_TYPE.GREATVALUE_PACKAGE, this._actId);
    if (!record) return;
    const stateOf = (row: ShopRow) => (isGone(record, row) ? TaskState.claimed : TaskState.claimable);
    this.content.showRows(inOrder(giftsOf(this.group), stateOf), ActivityEveryDaySVItem1, (item, row) => {
      const isForNothing = isFree(row);
      item.setData({
        ...{ title: row.name, rewards: row.rewards, state: stateOf(row) },
        tips: isForNothing ? '' : limitText(row, countOf(record, row)),
        gone: isForNothing ? '已领取' : row.quotaNumber > 0 ? '已售罄' : '',
        tapped: () => this.#take(row),
      });
      item.red.active = isForNothing;
      showPrice(row, item.priceTxt, item.itemSprites);
      const hasVideo = isForNothing && row.extra === 1;
      if (hasVideo) void setSprite(item.itemSprites, 'emoji/clapper-board');
      if (hasVideo) item.itemSprites.node.active = true;
    });
  }

  #take(row: ShopRow): unknown {
    if (isFree(row)) return this.#takeFree(row);
    if (row.canMoney === 1) return this.#pay(row);
    if (playerData.bag.getAmount(row.itemId) < row.amount) return showPropSourceView(row.itemId);
    const icon = sysData.sysItem.getItemCfg(row.itemId)?.icon;
    return confirmByTips(QUESTION, () => void this.#buy(row), {
      values: [`<img src='${icon}'/>`, row.amount],
    });
  }

  #takeFree({ id, extra }: ShopRow): unknown {
    const take = () => takeReward(this._actId, id, 1);
    return extra === 1 ? watchVideo(VIDEO, take, this._actId) : take();
  }

  #pay({ id, name, amount }: ShopRow): void {
    const order = { type: rechargeType.shopGift, typeId: id, typeIdEx: this._actId };
    payMgr.pay({ ...order, rechargeId: amount, productName: name }, ({ code, msg }) => {
      if (code !== MsgCode.OK) CCError('ActivityEveryDaySVItem1.onRechargeBtnClickCB:', msg);
    });
  }

  async #buy({ id }: ShopRow): Promise<void> {
    const request = JSON.stringify({ opt: BUY, shopId: id });
    const reply = await gameApi.activityApi.requestActivityOption(this._actId, request);
    if (!reply) return;
    const { consumeItems = [], reward = [] } = reply as {
      consumeItems?: ItemChange[];
      reward?: ItemChange[];
    };
    void playerData.bag.resultData([...consumeItems, ...reward]);
    showCommonReward(reward);
  }
}

/** In the order of the table. */
export function giftsOf(group: number): ShopRow[] {
  const { sysActGeneric, sysShop } = sysData;
  const ids = sysActGeneric.getActivityGenericShopRefByGroup(group)?.gift ?? [];
  return ids.flatMap(id => sysShop.findByIdShopRef(id) ?? []);
}
