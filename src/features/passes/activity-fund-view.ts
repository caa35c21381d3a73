/*
 * Shows a fund step by step, with the rewards of its goals, and lets the player buy a step and
 * claim what he has reached. #fundId and #step say what is on the screen; nearly all else is read
 * from the tables and from fundInfo, which #fetch renews. init opens a fund and chooses the step
 * itself, while flush stays on a given step. Purchases and claims change nothing here directly:
 * they ask the server again and then redraw.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import { Toggle } from '#engine/ui/toggle';
import { boughtTiers, reachedRewards, rewardRowsOf } from '#features/recharge/funds';
import { Tier } from '#features/recharge/records';
import type { FundRow } from '#features/recharge/rows';
import { showYuan } from '#features/shop/goods/price-tag';
import { GameRoute } from '#messages/game-route';
import { gameApi, MsgCode } from '#startup/game-api';
import { payMgr } from '#startup/payment/pay-mgr';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { BuyShareType } from '#state/public-def/chat';
import { rechargeType } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { checkMutilTask } from '#state/tables/task-conditions';
import {
  getItemDataByRewardConfig,
  setNodeGray,
  setSprite,
  showCommonReward,
  showRedPoint,
  unionSameItem,
} from '#state/utils';
import { summedUp } from '#ui/common/rewards/summed-up';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { mayOpenItself, openPreview } from './reward-preview';
import { showTiers } from './tier-row';

/** Its first purchase brings levels. */
const WITH_LEVELS = 2;
const LEVELS = '送5级';

/** A fund: steps that are bought one by one and bring more for each goal that the player reaches. */
export class ActivityFundView extends FullScreenView {
  banner = ref(Label);
  /** From the first step. */
  steps = refs(Toggle);
  stepRow = ref(Node);
  descLbs = refs(Label);
  bannerItem = ref(PropItem);
  bannerPicture = ref(Sprite);
  scroll = ref(ScrollView);
  row = ref(Prefab);
  freeLb = ref(Label);
  firstLb = ref(Label);
  /** Only for those who have that tier. */
  secondLb = ref(Label);
  unitLb = ref(Label);
  buyBtn = ref(Node);
  buyLb = ref(Label);
  priceLb = ref(Label);
  priceIcon = ref(Sprite);
  rebate = ref(Node);
  #fundId = 0;
  /**
   * Counts from 1: step n is row n - 1 of #rows and toggle n - 1 of steps, so the rows have to be
   * in order without gaps.
   */
  #step = 1;
  /**
   * Made when fundInfo is first known, then reused for every step, and destroyed with the view.
   */
  #list: XScrollView | null = null;

  override onLoad(): void {
    overallEventTarget.on('StageTaskUpdate', this.#stageChanged, this);
    overallEventTarget.on('updateDayAlarmClock', this.#dayChanged, this);
  }

  override onDestroy(): void {
    this.#list?.destroy();
  }

  #stageChanged = (): void => void this.flush(this.#step);
  /**
   * A new day may open or hide steps, so the step is chosen afresh; a change of stage leaves the
   * player where he is.
   */
  #dayChanged = (): void => void this.init(this.#fundId);

  /**
   * Empty for a fund without rows. init and flush stop then, because #row would have nothing to
   * give.
   */
  get #rows(): readonly FundRow[] {
    return sysData.sysActRechargeGift.fundConfigs.get(this.#fundId) ?? [];
  }

  /** Of the step that shows. */
  get #row(): FundRow {
    return this.#rows[this.#step - 1]!;
  }

  /** Before the answer nobody knows: who has bought it must not be offered it again. */
  get #isForSale(): boolean {
    const { fundInfo } = playerData.activityRechargeData;
    return !!fundInfo && (boughtTiers(fundInfo, this.#fundId, this.#step) & Tier.first) === 0;
  }

  /**
   * A quiet call follows a claim: it waits for the answer before it draws, and does not bring up
   * the preview.
   */
  async init(fundId: number, isQuiet = false): Promise<void> {
    this.#fundId = fundId;
    if (this.#rows.length === 0) return;
    // What is known shows until the answer comes.
    if (!isQuiet) this.#draw();
    if (!(await this.#fetch())) return;
    this.#draw();
    // mayOpenItself is asked last, when everything else already speaks for the preview.
    if (!isQuiet && this.#isForSale && this.#row.isPush && mayOpenItself())
      this.scheduleOnce(() => this.showRewarPreview(false));
  }

  #draw(): void {
    // Comes first, as the toggle, the banner and the rewards all depend on the step. Should
    // checking the toggle call its handler, changeCasteView finds the same step and does nothing.
    this.#step = this.#showSteps();
    this.steps[this.#step - 1]!.checked = true;
    this.#showBanner();
    this.#showStep();
  }

  override refresh(): void {
    // Draws from what is known, without asking the server.
    void this.flush(this.#step, false);
  }

  async flush(step: number, isFetched = true): Promise<void> {
    if (isFetched && !(await this.#fetch())) return;
    // Checked here too, since a call without a fetch has not looked whether the view still exists.
    if (!this.valid || this.#rows.length === 0) return;
    this.#step = step;
    this.#showStep();
    this.#showSteps();
  }

  /** Whether the view is still there, and knows how things stand. */
  async #fetch(): Promise<boolean> {
    const info = await gameApi.activityApi.requestFundData();
    // A failed request keeps the former state, and the caller then draws nothing new.
    if (info) playerData.activityRechargeData.fundInfo = info;
    return info !== undefined && this.valid;
  }

  /** Gives the step to begin with: the first where something is left or, without any, the last that is open. */
  #showSteps(): number {
    const steps = this.#rows.map(({ step }) => step);
    const open = steps.filter(step => this.checkCasteOpen(step, false));
    const red = open.filter(step => this.#isRed(step));
    for (const [i, { node }] of this.steps.entries()) {
      node.active = open.includes(i + 1);
      showRedPoint(node, red.includes(i + 1));
    }
    this.stepRow.active = open.length > 1;
    // With steps 1 to 3 open and something left in 2 and 3 it gives 2; with nothing left, 3; with
    // none open, 1.
    return red[0] ?? open.at(-1) ?? 1;
  }

  /** Also while the player has not bought it. */
  #isRed(step: number): boolean {
    const data = playerData.activityRechargeData;
    const { fundInfo } = data;
    if (!fundInfo) return false;
    const rewards = rewardRowsOf(this.#fundId, step);
    const all = Tier.free | Tier.first;
    // The second part holds as long as any row lacks its free or its first reward, whether or not
    // the goal is reached. A row without a record counts as nothing taken.
    return (
      data.checkFundCasteRed(this.#fundId, step, rewards, this.#rows[step - 1]!) ||
      rewards.some(({ rewardsId }) => ((fundInfo.rewardGets?.[rewardsId] ?? 0) & all) !== all)
    );
  }

  /**
   * Two things must hold: the step's conditions are met, and it lies above the number in hides.
   * With hides at 2, steps 1 and 2 are closed and 3 is open. The tip comes only for unmet
   * conditions, and the step must have a row.
   */
  checkCasteOpen(step: number, tells = true): boolean {
    const { effectConfig, effectConfigWriter } = this.#rows[step - 1]!;
    if (checkMutilTask(effectConfig))
      return step > (playerData.activityRechargeData.fundInfo?.hides?.[this.#fundId] ?? 0);
    if (tells) viewManage.showTips(effectConfigWriter);
    return false;
  }

  #showBanner(): void {
    const { banner, bannerPos, name1, desc } = this.#row;
    // The first entry decides: 0 and 1 show a picture named by the second, 2 shows an item with
    // the second as its id and the third as its amount. With any other, both stay hidden.
    const [kind, value = '', amount] = banner;
    const isPicture = kind === '0' || kind === '1';
    this.bannerItem.node.active = kind === '2';
    this.bannerPicture.node.active = isPicture;
    if (kind === '2') this.bannerItem.setData({ itemId: Number(value), amount: Number(amount) });
    if (isPicture) void setSprite(this.bannerPicture, DRD.icon.activityRecharge + value);
    if (bannerPos) this.bannerPicture.node.setPosition(...bannerPos);
    this.banner.text = name1;
    for (const [i, label] of this.descLbs.entries()) label.text = desc[i] ?? '';
  }

  #showStep(): void {
    const { price, type, name1, name2, name3, conditionName } = this.#row;
    this.freeLb.text = name1;
    this.firstLb.text = name2;
    this.secondLb.text = name3;
    this.unitLb.text = conditionName;
    const { fundInfo } = playerData.activityRechargeData;
    // Until the answer comes only the headings are filled in; prices and rewards depend on what
    // has been bought.
    this.buyBtn.active = !!fundInfo;
    if (!fundInfo) return;
    const rewards = rewardRowsOf(this.#fundId, this.#step);
    // A number of rows, not a goal: 3 marks the first three as reached, which needs the rows to be
    // sorted by goal.
    const reached = reachedRewards(rewards);
    const bought = boughtTiers(fundInfo, this.#fundId, this.#step);
    this.#list ??= new XScrollView(this.scroll);
    const rows = rewards.map((reward, i) => ({
      goal: reward.effectNum,
      unit: conditionName,
      free: reward.rewards,
      first: reward.buyRewards1,
      second: reward.buyRewards2,
      isReached: i < reached,
      bought,
      taken: fundInfo.rewardGets?.[reward.rewardsId] ?? 0,
      claim: () => this.getFundAward(),
    }));
    // The key tells steps of all funds apart: fund 3, step 2 gives 302. This holds while a fund
    // has fewer than 100 steps.
    showTiers(this.#list, this.row, 100 * this.#fundId + this.#step, rows);
    this.secondLb.node.active = (bought & Tier.second) !== 0;
    const isForSale = this.#isForSale;
    // The row's price holds the id of a shop entry; the amount in yuan stands there, and 0 is used
    // if the entry is missing.
    const yuan = sysData.sysShop.findById(price[0])?.price ?? 0;
    showYuan(yuan, this.priceLb, this.priceIcon);
    this.priceLb.node.active = isForSale;
    // Can only switch the icon off, so one that showYuan has hidden stays hidden. It has to follow
    // that call.
    this.priceIcon.node.active &&= isForSale;
    this.buyLb.text = isForSale ? '解锁' : '已购买';
    setNodeGray(this.buyBtn, !isForSale);
    this.rebate.active = type === WITH_LEVELS && isForSale;
  }

  onclickChangeCaste(_event: unknown, step: string): void {
    // The toggle hands over its step as text, and the comparison with #step needs a number.
    this.changeCasteView(Number(step));
  }

  changeCasteView(step: number): void {
    if (step === this.#step || !this.checkCasteOpen(step)) return;
    this.#step = step;
    this.#showStep();
  }

  /** All that has been reached of the step. */
  async getFundAward(): Promise<void> {
    // No single goal is named, so one click claims for the whole step.
    const step = { id: this.#fundId, step: this.#step };
    const reply = await gameApi.askOnce(GameRoute.connector_shopHandler_fundGetReward, step);
    if (!reply) return;
    void playerData.bag.resultData(reply.rewards);
    showCommonReward(reply.rewards ?? []);
    // Chooses the step anew, so after a claim the view may move to the first step that still has
    // something left.
    if (this.valid) await this.init(this.#fundId, true);
  }

  onclickBuy(): void {
    if (!this.#isForSale) return;
    // Kept from before the payment: the player may look at another step by the time it ends, and
    // the chat message must name the one he bought.
    const [fundId, step] = [this.#fundId, this.#step];
    const [rechargeId] = this.#row.price;
    const productName = sysData.sysShop.findById(rechargeId)?.name ?? '';
    const order = { type: rechargeType.fund, typeId: 100 * fundId + step, typeIdEx: Tier.first };
    payMgr.pay({ ...order, rechargeId, productName }, ({ code }) => {
      if (code === MsgCode.OK)
        sysData.sysChat.sendBuyMsg({ type: BuyShareType.FUND, id: fundId, extData: step });
      // Runs after a failed payment too; whether the step now counts as bought is for the fetched
      // fundInfo to say.
      if (this.valid) void this.flush(this.#step);
    });
  }

  onclickRewradPrevew(): void {
    this.showRewarPreview();
  }

  showRewarPreview(isAskedFor = true): void {
    const { name1, name2, price, type, openRewards1 = [] } = this.#row;
    // Adds up the free and the first tier of every goal, reached or not. What the purchase brings
    // at once is joined to it below, with equal items merged.
    const ofGoals = rewardRowsOf(this.#fundId, this.#step).flatMap(({ rewards, buyRewards1 }) =>
      getItemDataByRewardConfig([...rewards, ...buyRewards1]),
    );
    const preview = {
      title: `${name1}奖励`,
      rewardTitle1: `${name2}奖励汇总`,
      reward1: unionSameItem([...summedUp(ofGoals), ...getItemDataByRewardConfig(openRewards1)]),
      price1: sysData.sysShop.findById(price[0])?.price ?? 0,
      priceStr1: `解锁${name2}`,
      rebate1: type === WITH_LEVELS ? LEVELS : '',
      // Goes through onclickBuy, which checks again that the step is for sale, as that may have
      // changed while the preview was open.
      buyCallback1: () => this.onclickBuy(),
    };
    openPreview(preview, isAskedFor, this.#isForSale);
  }

  onclickClose(): void {
    tellRed(RedPointType.rechargeGift);
    this.close();
  }
}

export function openFund(fundId: number): void {
  viewManage.shortLoad(DRD.viewObject.activityFund, view => {
    view.show();
    // Until this call #fundId is 0; init names the fund and fills the view.
    void view.init(fundId);
  });
}
