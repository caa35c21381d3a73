/*
 * Shows one pool of summons and turns taps into draws, wishes, milestone claims and shop visits.
 * init hands over the pool and fills the view from playerData and sysData, so it has to run before
 * the tap handlers, which read the pool from a private field. A draw passes the wish check, then a
 * free count, payment or an ad, then the server request, and its reply opens either cards or a
 * list of rewards. Draws, saved wishes and claims end in tellRed for summonNew, which onLoad
 * watches in order to run init again with the same pool and host.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { gameApi } from '#startup/game-api';
import { tellRed, watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import {
  type DisplayItem,
  getLocalStorage,
  getSecond,
  setLocalStorage,
  showCommonReward,
  showRedPoint,
  timeConvert,
} from '#state/utils';
import { countDown } from '#ui/kit/count-down';
import { Price } from '#ui/kit/price';
import { qualities } from '#ui/theme';
import { viewManage } from '#ui/views/view-manage';
import { ViewEvent } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { watchVideo } from '#ui/widgets/video';
import { askToPay, costOf, drawForScore, drawFrom, HUNDRED, lacksWish, paysFor } from './draw';
import type { PoolRow } from './rows';
import { SummonDrawCode, type SummonDrawReply } from './summon-api';
import type { DrawSize } from './summon-data';
import { WishArea } from './wish-area';

/** Until the server tells when an activity ends. */
const UNKNOWN_END = 11_231;

/** The ad that pays for a draw. */
export const DRAW_AD = 0;

/** In the device store: "1" for players who want all cards to lie open at once. */
const SKIPS_CARDS = 'summon_skips_cards';

/** Others list what has been won. */
const dealsCards = ({ isSpecial }: PoolRow) => isSpecial === 1;

/** One pool of summons: what may be won there, and the ways to draw. Which pool, its host says. */
export class SummonSysView extends Component {
  cost1Item = ref(QuantityItem);
  cost2Item = ref(QuantityItem);
  summon1Btn = ref(Price);
  summon10Btn = ref(Price);
  /** Says that the great draw makes a hundred. */
  summon100Tips = ref(Node);
  adSummon = ref(Label);
  adBtn = ref(Node);
  scoreSummonBtn = optional(Node);
  scoreSummonCount = optional(Label);
  greatCount = ref(Label);
  greatNode = ref(Node);
  /** What is certain then. */
  greatName = ref(Label);
  countDown = ref(Label);
  countDownNode = ref(Node);
  jumpAnimaToggle = ref(Toggle);
  wishes = ref(WishArea);
  /** The next reward for all draws. */
  accSummonRewardNode = ref(Node);
  accItem = ref(PropItem);
  accState = ref(Label);
  accDesc = ref(Label);
  shopBtn = optional(Node);
  suggestBtn = optional(Node);

  /**
   * The host is kept so that the redraw in onLoad can hand it back to init unchanged.
   */
  summonNewView: Component | null = null;
  /** A button that draws, or tells of the draws, has been tapped. */
  tapped: () => void = () => {};
  /**
   * Undefined until the first init, whatever the type says, which is why the watchers in onLoad
   * test it before they do anything.
   */
  #pool!: PoolRow;
  #wishItems: readonly DisplayItem[] = [];

  override onLoad(): void {
    this.wishes.opened = slot => this.openSummonWishView(slot);
    // Runs the whole of init again, because a draw or a saved wish can change costs, counts,
    // wishes and the milestone together.
    const update = () => {
      if (this.#pool) this.init(this.#pool, this.summonNewView);
    };
    watchDots(this, update, [RedPointType.summonNew, RedPointType.skill]);
    // This watcher names no types and does only the lighter work of setting the red points,
    // without filling the view again.
    watchDots(this, () => this.#pool && this.updateRedPoint());
    // What is missing can be bought from here, and then other things pay for a draw.
    overallEventTarget.onFor(this)('BagItemChange', ({ id }) => {
      if (this.#pool && paysFor(this.#pool, id)) this.refreshSummonCostInfo();
    });
  }

  get wishItems(): readonly DisplayItem[] {
    return this.#wishItems;
  }

  /**
   * Read from the device store at each access. The key names no pool, so the setting is shared by
   * all of them, and a missing value counts as off.
   */
  get jumpAnima(): boolean {
    return getLocalStorage(SKIPS_CARDS) === '1';
  }

  get pool(): PoolRow {
    return this.#pool;
  }

  /** Shows a pool. After each change it does so again by itself. */
  init(pool: PoolRow, host: Component | null): void {
    this.#pool = pool;
    this.summonNewView = host;
    const { type, itemCost, moneyCost, moneyMax, scoreCost, scoreType = 0, shopItem = [] } = pool;
    const { summonData, bag, isReview } = playerData;
    this.cost1Item.init(itemCost[0][0]);
    this.cost2Item.init(moneyCost[0][0]);
    // A moneyMax of 0 means that money cannot pay for draws here, so the amount of it that the
    // player owns is hidden.
    this.cost2Item.node.active = moneyMax > 0;
    const great = summonData.getSummonGreatCount(type);
    this.greatCount.text = String(great);
    this.greatNode.active = great > 0;
    const quality = summonData.getSummonGreatQuality(type);
    this.greatName.text = sysData.sysEquip.fingColorId(quality)?.name ?? '';
    // Qualities count from 1 and the theme's list from 0, so quality 5 takes entry 4. A quality
    // outside the list falls back to the first entry.
    this.greatName.color = (qualities[quality - 1] ?? qualities[0]).light;
    this.refreshSummonCostInfo();
    this.jumpAnimaToggle.checked = this.jumpAnima;
    this.jumpAnimaToggle.node.active = dealsCards(pool);
    this.adSummon.text = `${summonData.adsLeft(pool)}/${pool.ad}`;
    this.adBtn.active = summonData.adsLeft(pool) > 0;
    this.refreshWishInfo();
    this.refreshAccSummonReward();
    this.updateRedPoint();
    const end = this.#findEnd();
    // An end of 0 stands for a pool without a running activity, and its countdown stays hidden.
    this.countDownNode.active = end > 0;
    // The remaining time is worked out from the clock at each call instead of being counted down
    // from a stored number.
    countDown(this.countDown, () => end - getSecond(), timeConvert);
    if (this.shopBtn) this.shopBtn.active = !isReview && shopItem.length > 0;
    if (this.suggestBtn) this.suggestBtn.active = sysData.sysFuncOpen.hasScreen(pool.jump ?? 0);
    // Everything below concerns the score button alone. Whatever must also be set in layouts
    // without that button belongs above this return.
    if (!this.scoreSummonBtn) return;
    const isOpen = !isReview && sysData.sysFuncOpen.IsOpenFunction(scoreType);
    this.scoreSummonBtn.active = isOpen && !!scoreCost;
    // Reads as owned/price: with 3 of the score item and a price of 5 it shows 3/5.
    if (scoreCost && this.scoreSummonCount)
      this.scoreSummonCount.text = `${bag.getAmount(scoreCost[0])}/${scoreCost[1]}`;
  }

  refreshSummonCostInfo(): void {
    this.#showCost(this.summon1Btn, 1);
    this.#showCost(this.summon10Btn, 10);
    this.summon100Tips.active = this.#drawsHundred();
  }

  /**
   * A free draw takes precedence over any price: the label becomes 免费召唤1次 instead of 召唤1次 and no
   * cost is shown. costOf depends on what the bag holds, so this has to run again when an item
   * that pays for the pool changes.
   */
  #showCost(button: Price, size: DrawSize): void {
    const isFree = playerData.summonData.freeLeft(this.#pool, size) > 0;
    const { itemId, amount } = costOf(this.#pool, size);
    button.label.text = `${isFree ? '免费' : ''}召唤${size}次`;
    if (isFree) button.showFree();
    else button.show(itemId, amount, false);
  }

  /**
   * The great draw needs two things: tickets, not money, must be what pays for ten, and the bag
   * must hold at least HUNDRED of them. Both are read afresh at each call, so the tip and the draw
   * itself follow the same rule.
   */
  #drawsHundred(): boolean {
    const [ticket] = this.#pool.itemCost[1];
    return costOf(this.#pool, 10).itemId === ticket && playerData.bag.getAmount(ticket) >= HUNDRED;
  }

  // The time of a pool that belongs to an activity

  #findEnd(): number {
    // Only pools whose gamePlayType has an activity condition, in open or otherOpen, with that
    // activity now in activityMap get an end. The first match decides, and 0 is returned if there
    // is none.
    const row = sysData.sysFuncOpen.getFuncOpenCfg(this.#pool.gamePlayType);
    const { activityMap, activityTimeMap } = playerData.activityData;
    const running = [...(row?.open ?? []), ...(row?.otherOpen ?? [])].find(
      ([kind, activity = 0]) => kind === TaskConditionType.value_activity_active && activityMap.has(activity),
    );
    // The || also replaces a stored end of 0, not just a missing one. The substitute is counted
    // from now, so each init starts such a countdown again at 11,231.
    return running ? activityTimeMap.get(running[1] ?? 0) || getSecond() + UNKNOWN_END : 0;
  }

  // Draws

  onclickSummonOne(): void {
    this.#draw(1);
  }

  onclickSummonTen(): void {
    this.#draw(10);
  }

  /**
   * The order matters: a missing wish stops the draw before anything is spent, and a free draw is
   * used up before the player is asked to pay.
   */
  #draw(size: DrawSize): void {
    this.tapped();
    const pool = this.#pool;
    if (lacksWish(pool)) {
      viewManage.showTips('请选择心愿单', this.wishes.chooser);
      return;
    }
    if (playerData.summonData.freeLeft(pool, size) > 0) {
      void this.showSummonResult(size, SummonDrawCode.free);
      return;
    }
    // What pays is known only in this callback, so the great draw is settled here. Ten draws paid
    // with tickets become a hundred if the bag holds enough; with any other code the size stays as
    // it was tapped.
    askToPay(pool, size, code => {
      const isGreat = size === 10 && code === SummonDrawCode.ticket && this.#drawsHundred();
      void this.showSummonResult(isGreat ? HUNDRED : size, code, pool);
    });
  }

  onclickAdSummon(): void {
    this.tapped();
    // Noted before the ad plays, so that the draw goes to the pool on show at the tap, even if
    // init has set another one since.
    const pool = this.#pool;
    if (lacksWish(pool)) viewManage.showTips('请选择心愿', this.wishes.chooser);
    else watchVideo(DRAW_AD, () => this.showSummonResult(1, SummonDrawCode.ad, pool));
  }

  async onclickScoreSummon(): Promise<void> {
    const pool = this.#pool;
    const [score, price] = pool.scoreCost ?? [0, 0];
    if (playerData.bag.getAmount(score) < price) {
      viewManage.showTips(`${sysData.sysItem.getItemCfg(score)?.name}不足`);
      return;
    }
    // The request reads #pool before the first wait, so it draws from the pool noted above. Draws
    // for score go straight to the cards, even in a pool that otherwise lists its rewards.
    const reply = await this.getScoreSummonResult(1);
    if (reply) this.#openCards(pool, 1, reply, true, false);
  }

  /** What is drawn is the player's when it is shown. */
  getSummonResult(
    times: DrawSize | typeof HUNDRED,
    code: SummonDrawCode,
    pool = this.#pool,
  ): Promise<SummonDrawReply | undefined> {
    return drawFrom(pool, times, code);
  }

  getScoreSummonResult(times: number): Promise<SummonDrawReply | undefined> {
    return drawForScore(this.#pool, times);
  }

  async showSummonResult(
    times: DrawSize | typeof HUNDRED,
    code: SummonDrawCode,
    pool = this.#pool,
  ): Promise<void> {
    // Without a reply nothing opens and no red point is told, so the view stays as it was before
    // the tap.
    const reply = await this.getSummonResult(times, code, pool);
    if (reply) this.present(pool, times, reply, code);
  }

  /** Opens the cards, or the list of what was won. The player may have turned to another pool meanwhile. */
  present(
    pool: PoolRow,
    times: DrawSize | typeof HUNDRED,
    reply: SummonDrawReply,
    code: SummonDrawCode,
  ): void {
    const isAd = code === SummonDrawCode.ad;
    // A draw of a hundred is listed even in a pool that deals cards.
    if (dealsCards(pool) && times !== HUNDRED) {
      this.#openCards(pool, times, reply, false, isAd);
      return;
    }
    viewManage.open(DRD.viewObject.summonRewardView, view =>
      view.setData(reply.rewards ?? [], false, '', false, pool, this, isAd),
    );
    tellRed(RedPointType.summonNew);
  }

  #openCards(pool: PoolRow, times: number, reply: SummonDrawReply, isScore: boolean, isAd: boolean): void {
    viewManage.shortLoad(DRD.viewObject.summonResultView, view => {
      view.show();
      view.init(pool, times, reply, this, isScore, isAd);
    });
    // Also reruns init through the watcher in onLoad, which brings costs, free draws and the
    // milestone up to date.
    tellRed(RedPointType.summonNew);
  }

  onclickJumpAnima(): void {
    // The toggle has already changed when this runs, so its state is stored as it stands. init
    // later reads it back through jumpAnima.
    setLocalStorage(SKIPS_CARDS, this.jumpAnimaToggle.checked ? '1' : '0');
  }

  // Wishes

  refreshWishInfo(): void {
    // The same array goes to the wish area and later to the wish view and the odds, so #wishItems
    // has to be renewed before wishes.init.
    this.#wishItems = playerData.summonData.getSummonWishItems(this.#pool.type);
    this.wishes.init(this.#pool, this.#wishItems);
  }

  openSummonWishView(slot = 0): void {
    const { type } = this.#pool;
    // Type and area are fixed here and captured by save, so the wishes go to the pool they were
    // chosen for even if another one is shown by then.
    const area = sysData.sysSummon.wishAreaOf(type);
    viewManage.open(DRD.viewObject.summonWishView, view => {
      const save = (wishes: readonly (DisplayItem | undefined)[]) =>
        void this.#saveWishes(type, area, wishes);
      view.init(this.#wishItems, sysData.sysSummon.getRewardItemsByRewardId(area), this.#pool, save, slot);
      view.setEventCallback(event => {
        if (event === ViewEvent.close) tellRed(RedPointType.summonNew);
      });
    });
  }

  async #saveWishes(
    type: number,
    area: readonly number[],
    wishes: readonly (DisplayItem | undefined)[],
  ): Promise<void> {
    // Empty slots and wishes that match no prize in the area drop out, so the list closes up:
    // prize 7, an empty slot and prize 9 are sent as [7, 9].
    const ids = wishes.flatMap(
      wish => (wish && sysData.sysSummon.getRewardIdByRewardItems(wish, area)) || [],
    );
    // If the server refuses, the local wishes stay untouched and nothing is redrawn.
    if (!(await gameApi.summonApi.setWish(type, ids))) return;
    // Must come before tellRed, since the redraw that follows reads the wishes from summonData.
    playerData.summonData.setSummonWishInfo(type, ids);
    tellRed(RedPointType.summonNew);
  }

  // What there is besides

  refreshAccSummonReward(): void {
    const { type } = this.#pool;
    const { summonData } = playerData;
    // No next milestone means that there is nothing left to show, and the whole node is hidden.
    const next = summonData.nextMilestone(type);
    this.accSummonRewardNode.active = !!next;
    if (!next) return;
    // With a milestone at 50 and 47 draws made, 3 are left and the text is 还差3抽. At 50 or more,
    // left is 0 or less and the reward can be claimed.
    const left = next.num - summonData.getSummonTotalCount(type);
    this.accItem.setData(next.reward[0] ?? [0, 0]);
    this.accState.text = left <= 0 ? '可领取' : `还差${left}抽`;
    this.accDesc.text = next.desc;
    showRedPoint(this.accSummonRewardNode, summonData.checkAccSummonRewardRed(type));
  }

  async onclickAccSummonReward(): Promise<void> {
    const { type } = this.#pool;
    const { summonData, bag } = playerData;
    const next = summonData.nextMilestone(type);
    if (!next) return;
    // Before the milestone is reached, a tap only shows what the reward is; from then on it claims
    // it.
    if (summonData.getSummonTotalCount(type) < next.num) {
      this.accItem.showPropInfo();
      return;
    }
    const reply = await gameApi.summonApi.onChoukaGreatReward(type, next.num);
    if (!reply) return;
    // The server may name the milestone it has paid out. If it does not, the one asked for is
    // recorded.
    const { rewards = [], num = next.num } = reply;
    void bag.resultData(rewards);
    showCommonReward(rewards);
    // Recorded before tellRed, so that the redraw already looks for the milestone after this one.
    summonData.setAccSummonGetRewardList(type, [...summonData.getAccSummonGetRewardList(type), num]);
    tellRed(RedPointType.summonNew);
  }

  onclickSummonProb(): void {
    this.tapped();
    const { type, helpTip = 0 } = this.#pool;
    const { sysSummon } = sysData;
    const odds = sysSummon.getCurrTypeActivePool(type, playerData.summonData.getSummonTotalCount(type));
    if (!odds) return;
    const [wish] = this.#wishItems;
    // Only the first wish counts for the odds. Its place is looked up in the pool's full wishArea,
    // not in the list cut down to the player's career, because the wish columns of the odds are
    // indexed by that place: in [101, 102, 103] a wish for 102 gives 1, and no wish gives -1.
    const wished = wish && sysSummon.getRewardIdByRewardItems(wish, this.#pool.wishArea ?? []);
    const place = wished ? (this.#pool.wishArea ?? []).indexOf(wished) : -1;
    viewManage.open(DRD.viewObject.summonProbView, view =>
      view.init(helpTip, sysSummon.getProbDataByPool(type, odds, place)),
    );
  }

  onclickShop(): void {
    viewManage.open('view/home/common/common_exchange_shop', view => {
      view.init(this.#pool.shopItem ?? [], true);
      view.setEventCallback(event => {
        if (event === ViewEvent.close) tellRed(RedPointType.summonNew);
      });
    });
  }

  onclickSuggest(): void {
    sysData.sysFuncOpen.goHome(this.#pool.jump ?? 0);
  }

  updateRedPoint(): void {
    const { summonData } = playerData;
    const { type } = this.#pool;
    showRedPoint(this.summon1Btn.node, summonData.checkSummon1Red(type));
    showRedPoint(this.summon10Btn.node, summonData.checkSummon10Red(type));
    if (this.scoreSummonBtn) showRedPoint(this.scoreSummonBtn, summonData.checkScoreSummonRed(type));
    if (this.shopBtn) showRedPoint(this.shopBtn, summonData.checkSummonShopRed(type));
    if (this.suggestBtn) showRedPoint(this.suggestBtn, summonData.checkSuggestRed(type));
  }
}
