import { ref } from '#engine/refs';
import { drawIn } from '#features/activities/draws';
import { isFree, isGone } from '#features/activities/gift-rules';
import { giftRows } from '#features/activities/gifts';
import { takeReward } from '#features/activities/records';
import { showPrice } from '#features/shop/goods/price-tag';
import { CCError } from '#startup/cc-log';
import { MsgCode } from '#startup/game-api';
import { payMgr } from '#startup/payment/pay-mgr';
import { activityRecord } from '#state/activities';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { rechargeType } from '#state/public-def/recharge';
import { showCommonReward } from '#state/rewards';
import { TaskState } from '#state/task-progress';
import { setSprite } from '#state/utils';
import { closeAtEnd } from '#ui/activities/activity-page';
import { ActivityEveryDaySVItem1, inOrder } from '#ui/activities/every-day-item';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { watchVideo } from '#ui/widgets/video';
import { goodsOf } from './goods';
import { BUY, FREE } from './rows';

const CURRENCY = 112_007;
/** The advertisement's place. */
const VIDEO = 1702;

/** The shop of an activity: for a currency of its own, for money or for nothing. */
export class ActivityExchangeMall extends HalfFullScreenView {
  content = ref(RowList);
  costItem = ref(QuantityItem);
  /** Says that the player has too little of the currency. */
  noEnoughTips = '物品不足';
  #actId = 0;

  init(actId: number, itemId = CURRENCY): void {
    this.#actId = actId;
    this.costItem.init(itemId, false);
    overallEventTarget.on('ActivityRecordChange', this.#recordChanged, this);
    closeAtEnd(this, actId);
    this.#refresh();
  }

  override onDestroy(): void {
    overallEventTarget.offOwner(this);
  }

  #recordChanged = (actId: number): void => {
    if (actId === this.#actId) this.#refresh();
  };

  get #record() {
    return activityRecord(ACTIVITY_MODE_TYPE.TREASURE_HUNT, this.#actId);
  }

  /** What is gone comes last. */
  #refresh(): void {
    const record = this.#record;
    if (!record) return;
    const { giftpack } = record;
    const stateOf = (row: ShopRow) => (isGone(giftpack, row) ? TaskState.claimed : TaskState.claimable);
    const rows = inOrder(giftRows(goodsOf(this.#actId, record)), stateOf);
    this.content.showRows(rows, ActivityEveryDaySVItem1, (item, row) => {
      const isForNothing = isFree(row);
      const state = stateOf(row);
      const isLimited = !isForNothing && row.quotaNumber > 0 && state === TaskState.claimable;
      item.setData({
        ...{ title: row.name, rewards: row.rewards, state },
        tips: isLimited ? `限购：${giftpack[row.id] ?? 0}/${row.quotaNumber}` : '',
        gone: isForNothing ? '已领取' : '已售罄',
        tapped: () => this.#take(row),
      });
      item.red.active = isForNothing;
      showPrice(row, item.priceTxt, item.itemSprites);
      if (!isForNothing || row.extra !== 1) return;
      void setSprite(item.itemSprites, 'emoji/clapper-board');
      item.itemSprites.node.active = true;
    });
  }

  #take(row: ShopRow): unknown {
    if (isFree(row)) {
      const claim = () => takeReward(this.#actId, FREE, row.id);
      return row.extra === 1 ? watchVideo(VIDEO, claim, this.#actId) : claim();
    }
    if (row.canMoney === 1) return this.#pay(row);
    if (playerData.bag.getAmount(row.itemId) < row.amount) return viewManage.showTips(this.noEnoughTips);
    return this.#askHowMany(row);
  }

  #pay({ id, name, amount }: ShopRow): void {
    const order = { type: rechargeType.shopGift, typeId: id, typeIdEx: this.#actId };
    payMgr.pay({ ...order, rechargeId: amount, productName: name }, ({ code, msg }) => {
      if (code !== MsgCode.OK) CCError('ActivityExchangeMall:', msg);
    });
  }

  #askHowMany(row: ShopRow): void {
    const bought = this.#record?.giftpack[row.id] ?? 0;
    // The window knows only what the shops have sold, so it gets what is left as the limit.
    const quotaNumber = row.quotaNumber < 0 ? row.quotaNumber : row.quotaNumber - bought;
    viewManage.shortLoad(DRD.viewObject.common_AddShop, view => {
      view.init({ ...row, quotaNumber }, times => void this.#buy(row, times), false);
      view.show();
    });
  }

  async #buy({ id }: ShopRow, shopNum: number): Promise<void> {
    const won = await drawIn(this.#actId, { opt: BUY, actId: this.#actId, shopId: id, shopNum });
    if (won) showCommonReward(won.reward);
  }
}
