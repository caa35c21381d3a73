/*
 * Runs the view of idle income: what has gathered, how long the store still fills, and the ways to
 * speed it up or enlarge it. initData sets the mode and draws the tabs, then takes either a given
 * away reply or asks the server; both ways meet in #showStore. From then on update moves the clock
 * and asks again every minute, in idle mode alone. Collecting, speeding up and enlarging each send
 * their own request and emit an event on which the icon on the home screen asks anew.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { showPrice } from '#features/shop/goods/price-tag';
import { GameRoute } from '#messages/game-route';
import type { ItemChange } from '#messages/records/item-change';
import type { ReplyOf } from '#messages/routes';
import { CCWarn } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { payMgr } from '#startup/payment/pay-mgr';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { getSecond, setLocalStorage, showCommonReward, timeConvert } from '#state/utils';
import { idleReward, OutboardViewType } from '#ui/home/time-away';
import { RowList } from '#ui/kit/row-list';
import { PropItem } from '#ui/widgets/prop-item';
import { watchVideo } from '#ui/widgets/video';
import { ChapterIncomeView } from './chapter-income-view';
import { hasIncome } from './idle-store';
import { OutboardInviteItem } from './outboard-invite-item';
import { nextSpeedUp, speedUpOffer } from './speed-ups';

type Store = ReplyOf<'connector.stageHandler.checkGuajiReward'>;
type AwayStore = ReplyOf<'connector.stageHandler.getOfflineReward'>;

const VIDEO = 301;
/** What a video brings, as the server names it beside the two kinds of income. */
const LARGER_STORE = 3;
/**
 * Colours of the price label, by whether the bag holds enough; the second also marks the remaining
 * time.
 */
const ENOUGH = '#4B4639';
const TOO_LITTLE = '#F74343';

/** What the hero has earned beside his fights, and what speeds that up. */
export class OutboardView extends ChapterIncomeView {
  title = ref(Label);
  txt_time = ref(Label);
  leftTime = ref(RichText);
  hookBar = ref(ProgressBar);
  /** Time and income, once the server has told them. */
  known = ref(Node);
  /** What waits to be collected. */
  rewardList = ref(RowList);
  empty = ref(Node);
  /** A speed-up that costs nothing is left. */
  speedRed = ref(Node);
  txt_desc = ref(Label);
  txt_tips = ref(Label);
  left_num = ref(Label);
  cost_layout = ref(Node);
  cost_icon = ref(Sprite);
  cost_num = ref(Label);
  btn_get = ref(Node);
  /** Ways to a larger store. */
  node_addTime = ref(Node);
  ads_gain = ref(Label);
  ads_num = ref(Label);
  left_time = ref(Label);
  content = ref(RowList);
  /** For who has not bought it. */
  payRow = ref(Node);
  pay_gain = ref(Label);
  pay_price = ref(Label);
  pay_icon = ref(Sprite);

  canReceive = false;
  /**
   * Stays 0 until requestReward has an answer, and update leaves the clock alone as long as it is
   * 0.
   */
  startTime = 0;
  lastTime = getSecond();
  /**
   * Set by initData, so that start does not replace an away view that its opener has already
   * filled with the idle one.
   */
  #isFilled = false;

  override onLoad(): void {
    overallEventTarget.on('BagItemChange', this.initAds, this);
    overallEventTarget.on('UpdateActivityRecharge', this.initAds, this);
    overallEventTarget.on('flushStageId', this.#flushStore, this);
    // With a new day there are new speed-ups.
    overallEventTarget.on('updateDayAlarmClock', this.initAds, this);
  }

  /** Opened from its entrance, nobody says what it is to show. */
  override start(): void {
    if (!this.#isFilled) this.initData(OutboardViewType.TYPE_IDLE);
  }

  initData(type: OutboardViewType, away?: AwayStore): void {
    this.#isFilled = true;
    // Has to come before initTab, which draws the rates of the current chapter by this mode.
    this.iType = type;
    const isAway = type === OutboardViewType.TYPE_OFFLINE;
    this.title.text = isAway ? '离线收益' : '挂机奖励';
    this.node_addTime.active = !isAway;
    this.leftTime.node.active = !isAway;
    // hasIdleReward reads this mark, so opening the view counts as having looked at the rewards.
    setLocalStorage('time_reward_red', '1');
    this.initTab();
    this.initAds();
    // An away reply already holds the amounts and the total time, and no request is needed.
    if (away) this.initReward(away);
    else void this.requestReward();
  }

  override refresh(): void {
    this.#flushStore();
    this.initAds();
  }

  // What has been earned

  initReward(away: AwayStore): void {
    // Must run first: through updateFixedReward it sets maxTime, by which updateTime divides. With
    // 8 hours of room, 4 hours away fill half the bar.
    this.#showStore(away);
    this.updateTime(away.totalTime ?? 0);
  }

  async requestReward(): Promise<void> {
    const { code, data, msg } = await gameApi.stageApi.requestReward();
    // The view may have been closed during the request, and its labels are then gone.
    if (!this.valid) return;
    if (code !== MsgCode.OK) {
      CCWarn('checkGuajiReward:', msg ?? data);
      return;
    }
    // #showClock counts from this second, and update starts moving the clock once it is set.
    this.startTime = data.begindt ?? 0;
    this.#showStore(data);
    this.#showClock();
  }

  #flushStore = (): void => {
    // An away view keeps the reply it was opened with; an idle answer would overwrite its amounts.
    if (this.iType === OutboardViewType.TYPE_IDLE) void this.requestReward();
  };

  #showStore(store: Store): void {
    const { fixedReward = [], randomReward = [] } = store;
    // Comes before updateFixedReward, which takes both the capacity and the friends' bonus from
    // here.
    this.extensions = store;
    this.known.active = true;
    this.canReceive = hasIncome(fixedReward, randomReward);
    this.empty.active = !this.canReceive;
    this.btn_get.active = this.canReceive;
    this.createRewardItem([...fixedReward, ...randomReward].filter(({ amount = 0 }) => amount > 0));
    // Uses the chosen tab and not the current chapter, so that the request of every minute does
    // not throw the player back.
    this.updateFixedReward(fixedReward, this.selectChapter);
    this.#showInvited(store.invite ?? 0);
    this.payRow.active = store.pay !== 1;
  }

  createRewardItem(rewards: readonly ItemChange[]): void {
    this.rewardList.node.active = rewards.length > 0;
    this.rewardList.showRows(rewards, PropItem, (cell, { itemId = 0, amount = 0 }) =>
      cell.setData({ itemId, amount }),
    );
  }

  async onClickGet(): Promise<void> {
    // The mode itself tells the server which of the two incomes is collected.
    const { code, data } = await gameApi.stageApi.receiveReward(this.iType);
    if (code !== MsgCode.OK) {
      // It may have been collected all the same.
      if (this.valid) this.initData(OutboardViewType.TYPE_IDLE);
      return;
    }
    idleReward.getReward = true;
    const { rewards = [] } = data;
    // Stands outside the check of valid below: the goods reach the bag even if the view was closed
    // meanwhile.
    void playerData.bag.resultData(rewards);
    overallEventTarget.emit('UdateOnLineRewardRed');
    if (this.valid) this.close();
    // After the time away there is more to tell, and he has just read what it was.
    if (this.iType !== OutboardViewType.TYPE_OFFLINE) showCommonReward(rewards);
  }

  override close(): void {
    // What was not collected waits in the store.
    if (this.iType === OutboardViewType.TYPE_OFFLINE) idleReward.getReward = true;
    super.close();
  }

  // Time

  override update(): void {
    const now = getSecond();
    if (now === this.lastTime) return;
    this.lastTime = now;
    // Runs in both modes and before the check of the mode, as the wait for the next advertisement
    // does not depend on the store.
    this.#showCooldown();
    if (this.iType !== OutboardViewType.TYPE_IDLE || this.startTime === 0) return;
    this.#showClock();
    const elapsed = now - this.startTime;
    // Asks one second after each full minute, at 1, 61, 121 and so on, and stops when the store is
    // full, since no more is added then.
    if (elapsed < this.maxTime && elapsed % 60 === 1) void this.requestReward();
  }

  #showClock(): void {
    // Held at the capacity: after 9 hours in a store of 8 the label says 8 hours and 0 are left,
    // not a negative time.
    const elapsed = Math.min(getSecond() - this.startTime, this.maxTime);
    this.updateTime(elapsed);
    const left = timeConvert(this.maxTime - elapsed);
    this.leftTime.text = `<b>剩余挂机时长：<color=${TOO_LITTLE}>${left}</color></b>`;
  }

  updateTime(seconds: number): void {
    this.txt_time.text = timeConvert(seconds);
    // Before the capacity is known maxTime is 0, and the lower bound keeps the division valid.
    this.hookBar.progress = seconds / Math.max(1, this.maxTime);
  }

  // Speed-ups

  initAds = (): void => {
    // Worked out afresh on every call from the day's counters, so they must be up to date before
    // initAds runs.
    const { caption, left, tips, cost, isFree } = speedUpOffer();
    this.txt_desc.text = caption;
    this.left_num.text = left;
    this.txt_tips.text = tips;
    // A free speed-up and the hint at the month card come without a cost, and the price row is
    // hidden for both.
    this.cost_layout.active = cost !== undefined;
    if (cost) {
      this.setRewardIcon(this.cost_icon, cost[0]);
      const held = playerData.bag.getAmount(cost[0]);
      // Reads as held against needed: 15 of a price of 20 gives 15/20 in the warning colour.
      this.cost_num.text = `${held}/${cost[1]}`;
      this.cost_num.color = held >= cost[1] ? ENOUGH : TOO_LITTLE;
    }
    this.speedRed.active = isFree;
    const watched = playerData.cycle.getCysNum(CycleOperType.Day0_guajiAd);
    const { adCount, adAwardTime, payAwardTime, payRecharge } = sysData.sysLevel.lordLevelConfigRef;
    this.ads_num.text = `(${watched}/${adCount})`;
    this.ads_gain.text = `广告延长${adAwardTime / 3600}小时`;
    this.pay_gain.text = `永久延长${payAwardTime / 3600}小时`;
    showPrice({ canMoney: 1, amount: payRecharge, itemId: 0 }, this.pay_price, this.pay_icon);
    this.#showCooldown();
  };

  async onClickExtra(): Promise<void> {
    // Decided anew at the press instead of being taken from the drawn button, as the bag or the
    // counters may have changed since.
    const next = nextSpeedUp();
    if (next === 'none') this.viewManage.showTips('购买次数已用完！');
    else if (next === 'card') sysData.sysFuncOpen.goHome(Functions.MONTH_CARD);
    else if (next.cost && playerData.bag.getAmount(next.cost[0]) < next.cost[1]) {
      this.viewManage.showTips('勾玉不足！');
    } else await this.#speedUp(next.iType);
  }

  async #speedUp(iType: number): Promise<void> {
    const reply = await gameApi.askOnce(GameRoute.connector_stageHandler_getTypeReward, { iType });
    // Without a reply neither the bag nor the counters are touched.
    if (!reply) return;
    idleReward.getReward = true;
    const { reward = [], consumeItems, adCode = 0, adCount = 0 } = reply;
    showCommonReward(reward);
    void playerData.bag.resultData(consumeItems);
    void playerData.bag.resultData(reward);
    // Must precede initAds below, which would otherwise offer the speed-up that was just used.
    playerData.cycle.updateData(adCode, adCount);
    overallEventTarget.emit('UdateOnLineRewardRed');
    if (this.valid) this.initAds();
  }

  // A larger store

  /** The second at which the next advertisement may be watched. */
  get adTime(): number {
    // This counter holds a point in time and not a number of uses, hence the comparison with
    // getSecond.
    return playerData.cycle.getCysNum(CycleOperType.GuajiAdCD);
  }

  get isCdTime(): boolean {
    return this.adTime > getSecond();
  }

  #showCooldown(): void {
    this.left_time.node.active = this.isCdTime;
    if (this.isCdTime) this.left_time.text = timeConvert(this.adTime - getSecond());
  }

  onClickAds(): void {
    const { cycle } = playerData;
    // Tested first: an advertisement that already lengthens the present store rules out another
    // one until that store is collected, whatever the cooldown or the daily count say.
    if (this.extensions.ad) {
      this.viewManage.showTips('挂机时长已延长，领取奖励后可再次观看');
      return;
    }
    const isOver = cycle.getCysNum(CycleOperType.Day0_guajiAd) >= sysData.sysLevel.lordLevelConfigRef.adCount;
    if (this.isCdTime) this.viewManage.showTips('观看广告冷却时间未结束');
    else if (isOver) this.viewManage.showTips('今日广告次数已用完');
    else watchVideo(VIDEO, () => this.watchAdsGetReward());
  }

  async watchAdsGetReward(): Promise<void> {
    // Goes through the same request as collecting; the kind alone makes it an extension of the
    // time.
    const { code } = await gameApi.stageApi.receiveReward(LARGER_STORE);
    if (code !== MsgCode.OK) return;
    // Awaited so that the redraw in #enlarged finds the new count and cooldown.
    await playerData.cycle.getCycleRefresh();
    this.#enlarged();
  }

  onClickPay(): void {
    const { payRecharge: rechargeId } = sysData.sysLevel.lordLevelConfigRef;
    const order = { type: rechargeType.guajiGift, typeId: 1, rechargeId, productName: '延长挂机时长' };
    payMgr.pay(order, () => this.#enlarged());
  }

  /** There is room again, also in the picture on the home screen. */
  #enlarged(): void {
    // Emitted even if this view is closed, because the icon on the home screen keeps its own
    // capacity and has to ask again.
    overallEventTarget.emit('UdateOnLineRewardRed');
    if (this.valid) this.refresh();
  }

  #showInvited(count: number): void {
    const places = Array.from({ length: sysData.sysLevel.lordLevelConfigRef.helpNum }, (_, i) => i);
    this.content.showRows(places, OutboardInviteItem, (row, place) => {
      // No friend is passed, so the row shows its number and gain but no head.
      row.initView(place);
      // With one friend invited, place 0 loses its button while places 1 and up keep theirs.
      row.btnAdd.active = place >= count;
    });
  }
}
