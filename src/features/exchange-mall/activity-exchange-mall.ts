/*
 * Shows the goods of one activity and carries out what a tap on a row asks for. The list is drawn
 * from the activity's record, and again whenever an event reports a change to that record. A tap
 * leads to one of three ways: a free reward, a payment with money, or a purchase for items that
 * first asks for the number. Purchases don't touch the list themselves; it follows the record.
 */
import { ref } from '#engine/refs';
import { drawIn } from '#features/activities/draws';
import { isFree } from '#features/activities/gift-rules';
import { listGifts, payFor } from '#features/activities/gifts';
import { takeReward } from '#features/activities/records';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { showCommonReward } from '#state/utils';
import { closeAtEnd } from '#ui/activities/activity-page';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { watchVideo } from '#ui/widgets/video';
import { goodsOf } from './goods';
import { BUY, FREE, type MallRecord } from './rows';

const CURRENCY = 112_007;
/** The advertisement's place. */
const VIDEO = 1702;

/**
 * Empty both for goods without a limit and once the limit is reached: 1 of 3 gives 限购：1/3, 3 of 3
 * gives nothing.
 */
const limitOf = ({ quotaNumber }: ShopRow, bought: number): string =>
  quotaNumber > 0 && bought < quotaNumber ? `限购：${bought}/${quotaNumber}` : '';

/** The shop of an activity: for a currency of its own, for money or for nothing. */
export class ActivityExchangeMall extends HalfFullScreenView {
  content = ref(RowList);
  costItem = ref(QuantityItem);
  /** Says that the player has too little of the currency. */
  noEnoughTips = '物品不足';
  #actId = 0;

  /**
   * The id has to be set first, since the record, the event filter and the first drawing all go by
   * it.
   */
  init(actId: number, itemId = CURRENCY): void {
    this.#actId = actId;
    this.costItem.init(itemId, false);
    overallEventTarget.on('ActivityRecordChange', this.#recordChanged, this);
    closeAtEnd(this, actId);
    this.#refresh();
  }

  /**
   * An arrow function in a field, so it keeps its `this` as a listener. Changes to other
   * activities' records are ignored.
   */
  #recordChanged = (actId: number): void => {
    if (actId === this.#actId) this.#refresh();
  };

  /** Activities of several kinds have a mall. */
  get #record(): MallRecord | undefined {
    return playerData.actAlchemyData[this.#actId] as MallRecord | undefined;
  }

  #refresh(): void {
    // Without a record the list stays as it was; the event draws it once the record is there.
    const record = this.#record;
    if (!record) return;
    const gifts = goodsOf(this.#actId, record);
    listGifts(this.content, { gifts, counts: record.giftpack }, limitOf, row => this.#take(row));
  }

  /**
   * The order of the checks matters: free goods and those for money must leave before the price is
   * compared with the bag.
   */
  #take(row: ShopRow): unknown {
    if (isFree(row)) {
      const claim = () => takeReward(this.#actId, FREE, row.id);
      // An `extra` of 1 puts a video before the reward; the claim is handed over as its callback.
      return row.extra === 1 ? watchVideo(VIDEO, claim, this.#actId) : claim();
    }
    if (row.canMoney === 1) return payFor({ actId: this.#actId }, row);
    // Compares with the price of a single one. How many it will be is asked only afterwards.
    if (playerData.bag.getAmount(row.itemId) < row.amount) return viewManage.showTips(this.noEnoughTips);
    return this.#askHowMany(row);
  }

  #askHowMany(row: ShopRow): void {
    // With a limit of 3 and 1 bought, the window gets 2. A negative limit passes unchanged, as
    // subtracting from it would only distort the mark.
    const bought = this.#record?.giftpack[row.id] ?? 0;
    // The window knows only what the shops have sold, so it gets what is left as the limit.
    const quotaNumber = row.quotaNumber < 0 ? row.quotaNumber : row.quotaNumber - bought;
    viewManage.open(DRD.viewObject.common_AddShop, view =>
      view.init({ ...row, quotaNumber }, times => void this.#buy(row, times), false),
    );
  }

  async #buy({ id }: ShopRow, shopNum: number): Promise<void> {
    const won = await drawIn(this.#actId, { opt: BUY, actId: this.#actId, shopId: id, shopNum });
    // Without a result no reward window opens.
    if (won) showCommonReward(won.reward);
  }
}
