import type { ConsumeInfo } from '#features/activities/sys-activity';
import { GameRoute } from '#messages/game-route';
import type { PrivilegeCard } from '#messages/records/privilege-card';
import type { ReplyOf } from '#messages/routes';
import { type Callback, gameApi, MsgCode, type Result } from '#startup/game-api';
import { activityRecord } from '#state/activities';
import { hasDot, tellActivityRed, tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { entranceOf } from '#state/slots/entrances';
import { sysData } from '#state/sys-data';
import { checkMutilTask } from '#state/tables/task-conditions';
import { getActivityOpenDay, getSecond } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { bagDays, cardsElsewhere, dailyRewards, grantedGrade, isTakenToday } from './cards/card-rules';
import { boughtTiers, hasStepReward, listedFunds, offerBoxFund, rewardRowsOf } from './funds';
import type {
  ContinuousPayRecord,
  FundRecord,
  MonthSignRecord,
  SignFundRecord,
  WarOrderRecord,
} from './records';
import type { CardRow, FundRewardRow, FundRow, GiftEntranceRow } from './rows';
import { hasBox, hasLevelReward, hasTaskReward } from './war-orders';

declare module '#state/player-data' {
  interface PlayerData {
    activityRechargeData: ActivityRechargeData;
  }
}

type ClaimRoute = 'onGetDayReward' | 'onGetAllReward' | 'onGetPrivilegeDayReward';
type Claimed = Result<ReplyOf<'connector.privilegeHandler.onGetAllReward'>>;
type CardRecord = Required<PrivilegeCard>;

const { DAY_REWARD, LIFE_CARD } = PRIVILEGE_CARD_ID;

/** The activity that pays for what was spent. */
const CONSUME = 100_001;

/** `openType` of war orders in the hub's list. */
const LISTED = 1;

const isOpen = (id: FunctionOpenId) => sysData.sysFuncOpen.IsOpenFunction(id);
const isRunning = (actId: number) => playerData.activityData.activityTimeMap.has(actId);

/**
 * What the player has of privilege cards, war orders, funds and sign-ins that are paid for, and whether something waits
 * for him there.
 */
export class ActivityRechargeData {
  /** The item of which the lifetime card gives some each day. */
  static readonly fudaiId = 3011;

  cardList: PrivilegeCard[] = [];
  /** 0 while today's free gift waits. */
  dayReward = 1;
  fundInfo?: FundRecord;
  monthSignInfo: MonthSignRecord | null = null;
  continuousPay: ContinuousPayRecord | null = null;

  // Records of activities, which are kept up to date with all others

  get warOrderInfoMap(): ReadonlyMap<number, WarOrderRecord> {
    return new Map(
      runningWarOrders().flatMap(([battleId, actId]) => {
        const record = activityRecord(ACTIVITY_MODE_TYPE.ZHANLING, actId);
        return record ? [[battleId, record]] : [];
      }),
    );
  }

  get signFundDataMap(): ReadonlyMap<number, SignFundRecord> {
    return new Map(
      runningSignFunds().flatMap(actId => {
        const record = activityRecord(ACTIVITY_MODE_TYPE.SIGN_FUND, actId);
        return record ? [[actId, record]] : [];
      }),
    );
  }

  get consumeData(): ConsumeInfo | undefined {
    return activityRecord(ACTIVITY_MODE_TYPE.RECHARGE, CONSUME);
  }

  // Cards

  /** For the lifetime card, the level of it that is in force. */
  getCardInfo(cardId: number): PrivilegeCard | undefined {
    const id = cardId === LIFE_CARD ? (this.#activeLevel(levelsOf(LIFE_CARD))?.id ?? cardId) : cardId;
    return this.cardList.find(card => card.cardId === id);
  }

  hasCard(cardId: number): boolean {
    return this.getCardInfo(cardId)?.effect === 1;
  }

  /** What the card adds by an effect; 0 while the player doesn't have it. */
  cardBonus(cardId: number, effect: number): number {
    return this.hasCard(cardId) ? this.getEffectValue(effect) : 0;
  }

  getCardVoById(cardId: number): CardRecord {
    const blank = { cardId, effect: 0, buyTime: 0, buyReward: 0, buyCount: 0 };
    return { ...blank, ...this.cardList.find(card => card.cardId === cardId) };
  }

  #activeLevel(levels: readonly CardRow[]): CardRow | undefined {
    return levels.find(({ id }) => this.getCardVoById(id).effect === 1);
  }

  get #cardsInForce(): CardRow[] {
    const { powerCardConfDic } = sysData.sysActRechargeGift;
    return this.cardList.flatMap(({ cardId = 0, effect }) =>
      effect === 1 ? (powerCardConfDic.get(cardId) ?? []) : [],
    );
  }

  checkCardEffect(effect: number): boolean {
    return grantedGrade(this.#cardsInForce, effect) !== undefined;
  }

  /** What the effect is worth, whether a card grants it or not. */
  getEffectValue(effect: number): number {
    const grade = grantedGrade(this.#cardsInForce, effect) ?? effect;
    return sysData.sysActRechargeGift.powerCardEffectConfDic.get(grade)?.effectConfig ?? 0;
  }

  /** Lucky bags that the card brings: until it is bought they pile up for some days. */
  hasFudaiNum(cardId: number): number {
    if (cardId !== LIFE_CARD) return 0;
    const row = sysData.sysActRechargeGift.powerCardConfDic.get(LIFE_CARD)!;
    const aDay = dailyRewards(row).find(([itemId]) => itemId === ActivityRechargeData.fudaiId)?.[1] ?? 0;
    const since = playerData.role._roleData.lifeCardUnlockTime;
    if (!since || this.hasCard(LIFE_CARD)) return aDay;
    return aDay * bagDays(since, getSecond(), row.totalBag ?? 1);
  }

  /** By the function that leads to the card, or by its row. */
  openCardView(functionId: number | undefined, card?: CardRow, record?: PrivilegeCard): void {
    const levels = levelsOf(sysData.sysActRechargeGift.powerCardConfFidDic[functionId ?? 0]?.id ?? 0);
    const row = this.#activeLevel(levels) ?? levels[0] ?? card;
    if (!row) return;
    viewManage.open(DRD.viewObject.activityCardView, view =>
      view.initVo(row, functionId ? this.getCardInfo(row.id) : record),
    );
  }

  // What the server is asked about cards

  async requestRecharData(done?: Callback<'connector.privilegeHandler.onPrivilegeDetailList'>) {
    const result = await gameApi.request(GameRoute.connector_privilegeHandler_onPrivilegeDetailList, {});
    if (result.code === MsgCode.OK) {
      this.cardList = result.data.cards ?? [];
      this.dayReward = result.data.dayReward ?? 0;
    }
    done?.(result);
    return result;
  }

  /** With it come the daily rewards of the card for them. */
  requestGetDayGift(done: (result: Claimed) => void): void {
    void this.#claim('onGetDayReward', {}, done, () => {
      this.dayReward = 1;
      this.#markTaken(DAY_REWARD);
    });
  }

  requestOneKeyGetGift(done: (result: Claimed) => void): void {
    void this.#claim('onGetAllReward', {}, done, () => this.resetCardGetGiftByOnekey());
  }

  requestCardDayReward(cardId: number, done: (result: Claimed) => void): void {
    void this.#claim('onGetPrivilegeDayReward', { cardId }, done, () => this.#markTaken(cardId));
  }

  resetCardGetGiftByOnekey(): void {
    if (isOpen(Functions.PRIVILEGE_CARDS)) this.dayReward = 1;
    for (const { cardId = 0 } of this.#waitingCards()) this.#markTaken(cardId);
  }

  #markTaken(cardId: number): void {
    const card = this.cardList.find(each => each.cardId === cardId);
    if (card) card.buyReward = getSecond();
  }

  /** What came is stored by the time that `done` runs. */
  async #claim(
    route: ClaimRoute,
    body: object,
    done: (result: Claimed) => void,
    mark: () => void,
  ): Promise<void> {
    const result: Claimed = await gameApi.requestOnce(GameRoute[`connector_privilegeHandler_${route}`], body);
    if (result.code !== MsgCode.OK) return;
    void playerData.bag.resultData(result.data.reward ?? []);
    mark();
    done(result);
    tellCards();
  }

  // Red points of the cards

  /** Cards in force whose rewards of today wait. */
  #waitingCards(): PrivilegeCard[] {
    const { powerCardConfDic } = sysData.sysActRechargeGift;
    return this.cardList.filter(({ cardId = 0, effect, buyReward = 0 }) => {
      const row = powerCardConfDic.get(cardId);
      if (!row || effect !== 1 || cardsElsewhere.has(cardId) || !isOpen(row.funcId)) return false;
      return dailyRewards(row).length > 0 && !isTakenToday(buyReward, getSecond());
    });
  }

  getPowerCardRed(): boolean {
    return (this.dayReward === 0 && isOpen(Functions.PRIVILEGE_CARDS)) || this.#waitingCards().length > 0;
  }

  getPrivilegeDayFreeRed(): boolean {
    if (this.dayReward === 0 && isOpen(Functions.FREE_GIFT)) return true;
    return this.#waitingCards().some(({ cardId }) => cardId === DAY_REWARD);
  }

  // War orders

  async requestWarOrderInfo(): Promise<void> {
    for (const [, actId] of runningWarOrders()) await gameApi.activityApi.requestActivityData(actId);
  }

  /** Also marks the activity of the war order. */
  checkWarOrderRed(battleId: number): boolean {
    const record = this.warOrderInfoMap.get(battleId);
    if (!record) return false;
    const isRed =
      hasLevelReward(battleId, record) || hasTaskReward(battleId, record) || hasBox(battleId, record);
    const activity = playerData.activityData.activityMap.get(
      sysData.sysActRechargeGift.getWarOrderActId(battleId),
    );
    if (activity) activity.redPoint = Number(isRed);
    return isRed;
  }

  /** Of those that stand among the recharge gifts; others have an entrance of their own. */
  getWarOrderRed(): boolean {
    const { battleConfigs } = sysData.sysActRechargeGift;
    const isListed = (id: number) => battleConfigs.get(id)?.openType === LISTED;
    return runningWarOrders().some(([id]) => isListed(id) && this.checkWarOrderRed(id));
  }

  /** The entrance leads to the first one that runs. */
  getNewWarOrderRed(): boolean {
    const [first] = runningWarOrders();
    return first !== undefined && this.checkWarOrderRed(first[0]);
  }

  /** There is something on the tab of war orders. */
  hasWarOrderList(): boolean {
    return runningWarOrders().length > 0 || listedFunds().length > 0;
  }

  // Funds

  async requestFundInfo(): Promise<void> {
    if (sysData.sysActRechargeGift.fundConfigs.size === 0) return;
    this.fundInfo = (await gameApi.activityApi.requestFundData()) ?? this.fundInfo;
  }

  checkFundRed(fundId: number): boolean {
    const steps = sysData.sysActRechargeGift.fundConfigs.get(fundId) ?? [];
    const [first] = steps;
    if (!first || !checkMutilTask(first.effectConfig)) return false;
    return steps.some(
      row =>
        this.checkPrevCasteIsBuy(fundId, row.step) &&
        this.checkFundCasteRed(fundId, row.step, rewardRowsOf(fundId, row.step), row),
    );
  }

  checkFundCasteRed(
    _fundId: number,
    _step: number,
    rewards: readonly FundRewardRow[],
    row: FundRow,
  ): boolean {
    return hasStepReward(this.fundInfo, row, rewards);
  }

  /** A step counts once something was bought of the one before it. */
  checkPrevCasteIsBuy(fundId: number, step: number): boolean {
    return step <= 1 || boughtTiers(this.fundInfo, fundId, step - 1) > 0;
  }

  getFundRed(): boolean {
    return listedFunds().some(({ id }) => this.checkFundRed(id));
  }

  checkShowBoxFund(): void {
    offerBoxFund(this.fundInfo);
  }

  // Sign funds

  async updateAllSignFundData(): Promise<void> {
    for (const actId of runningSignFunds()) await gameApi.activityApi.requestActivityData(actId);
    tellRed(RedPointType.rechargeGift);
  }

  /** A day has been reached whose reward is paid for and waits. */
  checkSignFundHasReward(actId: number): boolean {
    const record = this.signFundDataMap.get(actId);
    if (!record?.buy) return false;
    const [group = 0] = sysData.sysActivity.activityConfigs.get(actId)?.clientData ?? [];
    const today = getActivityOpenDay(playerData.activityData.activityOpenTimeMap.get(actId) ?? 0);
    const days = sysData.sysLoginRecharge.getLoginRechargeGiftRefByGroup(group);
    return days.some(({ day }) => day <= today && !record.getDays.includes(day));
  }

  checkSignFundRed(actId: number): boolean {
    return this.checkSignFundHasReward(actId);
  }

  getSignFundRed(): boolean {
    return runningSignFunds().some(actId => this.checkSignFundRed(actId));
  }

  // What players get for paying on several days. Whether something waits there their own features say. Nothing is asked
  // before their functions open; then the home screen does.

  /** After a payment: one in a month is enough. */
  async updateMonthSignInfo(): Promise<void> {
    if (this.monthSignInfo?.isRecharge !== 1) await this.fetchMonthSign();
  }

  async fetchMonthSign(): Promise<void> {
    if (!isOpen(Functions.MONTH_SIGN)) return;
    this.monthSignInfo = (await gameApi.loginRequestApi.monthSignInfo()) ?? this.monthSignInfo;
    tellRed(RedPointType.rechargeGift);
  }

  async updateContinuousPay(): Promise<void> {
    if (!isOpen(Functions.CONTINUOUS_PAY)) return;
    this.continuousPay = (await gameApi.loginRequestApi.getContinuousPay()) ?? this.continuousPay;
    tellRed(RedPointType.rechargeGift);
  }

  async updateConsumeData(): Promise<void> {
    if (isRunning(CONSUME)) await gameApi.activityApi.requestActivityData(CONSUME);
    const { red } = sysData.sysActivity.checkActvitiyConsumeRedPoint(this.consumeData, CONSUME);
    tellActivityRed(CONSUME, red);
  }

  getMonthSignRed(): boolean {
    return isOpen(Functions.MONTH_SIGN) && this.monthSignInfo !== null && hasDot(Functions.MONTH_SIGN);
  }

  getContinuousPayRed(): boolean {
    return (
      isOpen(Functions.CONTINUOUS_PAY) && this.continuousPay !== null && hasDot(Functions.CONTINUOUS_PAY)
    );
  }

  getSignInRewardRed(): boolean {
    return signInRewards().some(row => this.checkEntranceRed(row));
  }

  /** Of a way from the recharge gifts into another feature. */
  checkEntranceRed({ id }: GiftEntranceRow): boolean {
    return (id === 1 && this.getContinuousPayRed()) || (id === 2 && this.getMonthSignRed());
  }
}

/** What is sold out for today has gone from the home screen as well. */
export const leadsSomewhere = ({ function: id }: GiftEntranceRow): boolean =>
  isOpen(id) && entranceOf(id).isShown?.(false) !== false;

/** What the view of the sign-in rewards lists. */
export const signInRewards = (): GiftEntranceRow[] =>
  sysData.sysActRechargeGift.rechargeGiftAct.filter(
    row => row.function !== Functions.MONTH_SIGN && leadsSomewhere(row),
  );

/** The cards have changed, or what waits there. */
export function tellCards(): void {
  overallEventTarget.emit('UpdateActivityRecharge');
  tellRed(RedPointType.rechargeGift);
}

/** All levels of the card, from the first. */
function levelsOf(cardId: number): readonly CardRow[] {
  const { powerCardConfDic, powerCardConfTypeDic } = sysData.sysActRechargeGift;
  return powerCardConfTypeDic[powerCardConfDic.get(cardId)?.type ?? 0] ?? [];
}

/** With their activities. */
function runningWarOrders(): [battleId: number, actId: number][] {
  const { sysActRechargeGift: tables } = sysData;
  const all = [...tables.battleConfigs.keys()].map((id): [number, number] => [
    id,
    tables.getWarOrderActId(id),
  ]);
  return all.filter(([, actId]) => isRunning(actId));
}

const runningSignFunds = (): number[] =>
  [...playerData.activityData.activityMap.values()]
    .filter(({ actType }) => actType === ACTIVITY_MODE_TYPE.SIGN_FUND)
    .map(({ actId }) => actId);
