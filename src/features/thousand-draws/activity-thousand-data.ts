import type { GiftCounts } from '#features/activities/gift-rules';
import { winByOption } from '#features/activities/records';
import { ActivityId } from '#features/activities/sys-activity';
import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { groupOf } from '#state/activities';
import { tellActivityRed } from '#state/dots';
import { playerData } from '#state/player-data';
import type { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { countsAt } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { checkMutilTask } from '#state/tables/task-conditions';
import { TaskState } from '#state/task-progress';
import { getSecond, showCommonReward } from '#state/utils';
import type { ShopRow } from '#ui/common/shop/shop-row';
import {
  type MilestoneRow,
  THOUSAND_GIFTS,
  ThousandOption,
  type ThousandRecord,
  TICKET,
  type WheelState,
} from './rows';
import { earnedAt, playsUpTo, stagesToNext } from './rules';

declare module '#state/player-data' {
  interface PlayerData {
    actThousand: ActivityThousandData;
  }
}

/** What the server keeps of the player in activities with gifts. */
interface ActivityState {
  round?: number;
  condition?: number;
  taskGets?: number[];
  giftTimes?: Record<number, number>;
  buyrecord?: Record<number, number>;
  rewardrecord?: number[];
}

interface OptionReply {
  count?: number;
  round?: number;
  consumeItems?: ItemChange[];
  rewards?: ItemChange[];
  lotteryRewards?: ItemChange[];
}

/** What the player has of the thousand draws. Two of its requests serve other activities with gifts, too. */
export class ActivityThousandData {
  actId: number = ActivityId.thousand;
  buyrecord: GiftCounts = {};
  /** When each gift was bought last, in server seconds. */
  buyTimeRecord: GiftCounts = {};
  /** Milestones that have been claimed. */
  rewardrecord: readonly number[] = [];
  /** 0 until the server has told. */
  round = 0;
  cycle = 0;
  /** Stage rewards that have been taken. */
  count = 0;
  /** Places of the present wheel that have been won. */
  rewards: readonly number[] = [];

  /** Answers once, without a record when there is none. */
  async requestThousandData(
    actId: number,
    callback?: (data?: ActivityState) => void,
  ): Promise<ActivityState | undefined> {
    const data: ActivityState | undefined = await gameApi.activityApi.requestActivityData(actId);
    callback?.(data);
    return data;
  }

  /** Takes a milestone or a gift, keeps and shows it. After a refusal `callback` isn't called, and there is no record. */
  async getThousandGift(
    actId: number,
    index: number,
    callback?: (index: number, data: ActivityState) => void,
    group = 0,
  ): Promise<ActivityState | undefined> {
    const data: ActivityState | undefined = await winByOption(actId, { index, group: group || undefined });
    if (data) callback?.(index, data);
    return data;
  }

  async initRequestThousandInfo(): Promise<void> {
    if ((playerData.activityData.activityTimeMap.get(this.actId) ?? 0) <= getSecond()) return;
    await this.requestThousandInfo();
    this.tellRed();
  }

  async requestThousandInfo(): Promise<void> {
    const { activityApi } = gameApi;
    const record = await activityApi.requestActivityData<typeof ACTIVITY_MODE_TYPE.THOUSANDLOTTERY>(
      this.actId,
    );
    if (record) this.take(record);
  }

  take({ buyrecord = {}, buyTimeRecord = {}, rewardrecord = [], lotteryData }: ThousandRecord): void {
    this.buyrecord = buyrecord;
    this.buyTimeRecord = buyTimeRecord;
    this.rewardrecord = rewardrecord;
    this.dealData(lotteryData);
  }

  /** What it doesn't tell counts as nothing. */
  dealData({ round = 0, cycle = 0, count = 0, rewards = [] }: Partial<WheelState> = {}): void {
    this.round = round;
    this.cycle = cycle;
    this.count = count;
    this.rewards = rewards;
  }

  /** What a play brings is stored, but still to be shown. Null when the server refuses. */
  async requestActivityOption(opt: ThousandOption): Promise<OptionReply | null> {
    const reply: OptionReply | undefined = await gameApi.activityApi.requestOptionOnce(
      this.actId,
      JSON.stringify({ opt }),
    );
    if (!reply) return null;
    const { consumeItems = [], rewards = [], lotteryRewards = [] } = reply;
    void playerData.bag.resultData([...consumeItems, ...rewards, ...lotteryRewards]);
    this.count = reply.count ?? this.count;
    this.round = reply.round ?? this.round;
    showCommonReward(rewards);
    if (opt === ThousandOption.takeStageReward) this.tellRed();
    return reply;
  }

  // Stage rewards

  get #stageId(): number {
    return playerData.role._roleData.stageId ?? 0;
  }

  get #rounds() {
    return sysData.sysActThousand.thousandTurnConf.get(this.cycle) ?? [];
  }

  /** After the last round that one still counts. */
  getClientRound(): number {
    return Math.min(this.round, this.#rounds.length);
  }

  getCurRoundRewardLimit(round: number): number {
    return playsUpTo(this.#rounds, round);
  }

  /** -1 when this round has no more of them, 0 when one can be taken, else the stages until the next one. */
  getCurRewardState(): number {
    const round = this.getClientRound();
    const row = sysData.sysActThousand.getTurnConfByRound(this.cycle, round);
    if (!row || this.count >= this.getCurRoundRewardLimit(round)) return -1;
    const isEarned = this.count < earnedAt(this.#rounds, row, this.#stageId);
    return isEarned ? 0 : stagesToNext(row, this.#stageId);
  }

  redThousandPass(): boolean {
    return this.getCurRewardState() === 0;
  }

  canPlay(): boolean {
    const [item, amount] = TICKET;
    const hasWheel = !!sysData.sysActThousand.getTurnConfByRound(this.cycle, this.round);
    return hasWheel && playerData.bag.getAmount(item) >= amount;
  }

  // Milestones

  getShowGroup(): number {
    return groupOf(this.actId);
  }

  get milestones(): readonly MilestoneRow[] {
    return sysData.sysActThousand.lotteryGroupConf.get(this.getShowGroup()) ?? [];
  }

  stateOf({ index, condition: [, stageId] }: MilestoneRow): TaskState {
    if (this.rewardrecord.includes(index)) return TaskState.claimed;
    return stageId < this.#stageId ? TaskState.claimable : TaskState.running;
  }

  /** The next milestone: stages until it is passed, or -1 when none is left, and what it brings. */
  getNeedStageDis(passed: boolean): readonly [distance: number, itemId: number, amount: number] {
    const rows = this.milestones;
    const next = rows.find(({ index, condition: [, stageId] }) => {
      const isThere = passed ? this.#stageId >= stageId : stageId >= this.#stageId;
      return isThere && !this.rewardrecord.includes(index);
    });
    const [itemId, amount] = (next ?? rows.at(passed ? 0 : -1))?.reward[0] ?? [0, 0];
    return [next ? next.condition[1] - this.#stageId + 1 : -1, itemId, amount];
  }

  // Gifts

  /** Those that the player is offered now. */
  get gifts(): ShopRow[] {
    const rows = sysData.sysShop.findByTypeShopRef(THOUSAND_GIFTS);
    return rows.filter(({ limitation }) => checkMutilTask(limitation));
  }

  /** Purchases that count against the limit, which may have begun anew since the last one. */
  getBuyNum(id: number): number {
    const { quota = 0 } = sysData.sysShop.findByIdShopRef(id) ?? {};
    const boughtAt = this.buyTimeRecord[id] ?? getSecond();
    return countsAt(getSecond(), quota, boughtAt) ? (this.buyrecord[id] ?? 0) : 0;
  }

  /** The shop itself counts what is free. */
  boughtOf({ id, amount, canMoney }: ShopRow): number {
    return amount === 0 && canMoney !== 1 ? playerData.shop.getBuyLimit(id) : this.getBuyNum(id);
  }

  isSoldOut(row: ShopRow): boolean {
    return row.quotaNumber !== -1 && this.boughtOf(row) >= row.quotaNumber;
  }

  // Red points

  hasMilestone(): boolean {
    return this.milestones.some(row => this.stateOf(row) === TaskState.claimable);
  }

  hasFreeGift(): boolean {
    return this.gifts.some(row => row.amount === 0 && !this.isSoldOut(row));
  }

  getRed(): boolean {
    return this.round > 0 && (this.redThousandPass() || this.hasMilestone() || this.hasFreeGift());
  }

  /** Of the button on the home screen. */
  getRedTurn(): boolean {
    return this.getRed() || this.canPlay();
  }

  tellRed(): void {
    tellActivityRed(this.actId, this.getRed());
  }
}
