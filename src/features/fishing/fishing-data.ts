import { type EventRewards, eventOf } from '#features/activities/system-events';
import type { FishCollection, FishInfo, FishingProcess, RoomEvent } from '#messages/records/fish';
import type { ItemChange } from '#messages/records/item-change';
import type { TeamRecord } from '#messages/records/team';
import type { ReplyOf } from '#messages/routes';
import { showErrorTips } from '#startup/error-utils';
import { gameApi, MsgCode, type Outcome, outcomeOf, replyOf } from '#startup/game-api';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ports } from '#state/ports';
import { SystemActiveType } from '#state/public-def/activities';
import { ChannelType } from '#state/public-def/chat';
import { CommonTeamType } from '#state/public-def/cross-server';
import { GuideType } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { getLocalStorage, getSecond, setLocalStorage } from '#state/utils';
import { FishingHelper } from './fishing-helper';
import { FishingState, type GuideFishingId } from './names';
import type { FishRow } from './rows';
import { biteOf, isInHours, type PullValue } from './rules';
import { type LogEntry, type LogRecord, TeamLog } from './team-log';

declare module '#state/player-data' {
  interface PlayerData {
    fishingData: FishingData;
  }
}

const { CrossFishPlay } = CommonTeamType;

/** Seconds for which a video lets the player fish automatically. */
const GRANT = 600;
/** Seconds between two invitations, and for which one is good. */
const INVITE_PAUSE = 10;
export const INVITED_FOR = 300;

const BAIT_KEY = 'fishing_auto_bait';
const AUTO_KEY = 'fishing_auto';

/** Of a request that changes the bag. Where nobody says how, the next login does. */
export function storeChanges(...changes: (readonly ItemChange[] | undefined)[]): void {
  const known = changes.flatMap(each => each ?? []);
  if (known.length > 0) void playerData.bag.resultData(known);
  else gameApi.catchUp();
}

/** The player's fishing as the server last told it, and what only this device knows of it. */
export class FishingData {
  readonly helper = new FishingHelper();
  readonly #log = new TeamLog();
  /** The team that was at the pond last. */
  #pondTeam = 0;
  /** By player: the lines of all members. */
  fishingProcess: Record<number, FishingProcess> = {};
  fishPackage: FishInfo[] = [];
  fishCollection: FishCollection[] = [];
  fishEvent: RoomEvent[] = [];
  /** End of the time that a video has granted. */
  autoFishingEndTime = 0;
  /** Catches of which the player has not been told. */
  autoCollectFish: FishInfo[] = [];
  autoCollectActivityReward: EventRewards[] = [];
  /** When a friend was invited last. */
  inviteRecords: Record<number, number> = {};
  isAutoUseBait = false;
  lastInviteTime = 0;
  dayFishingAdCount = 0;
  /** The switch of automatic fishing. */
  isAuto = false;
  isAllCollect = false;
  /** The server has told all of it. */
  isLoaded = false;
  serverData: ReplyOf<'connector.playerHandler.getFishingData'> = {};

  // The team

  /** 0: teams of anglers live on the cross server. */
  get serverId(): number {
    return playerData.teamData.serverOf(CrossFishPlay);
  }

  get teamData(): TeamRecord | undefined {
    return playerData.teamData.getTeam(CrossFishPlay);
  }

  get isInTeam(): boolean {
    return this.teamData !== undefined;
  }

  isMyTeam(teamId: number): boolean {
    return this.teamData?.id === teamId;
  }

  /** Its leader has started. */
  get isInPond(): boolean {
    return this.isInTeam && this.isMyTeam(this.#pondTeam);
  }

  /** The lines of its members tell it, and to the leader his own start. True when it is new. */
  #enterPond(): boolean {
    const { id = 0 } = this.teamData ?? {};
    if (id === 0 || id === this.#pondTeam) return false;
    this.#pondTeam = id;
    overallEventTarget.emit('FishingTeamEnterRoom');
    return true;
  }

  get isInFishPond(): boolean {
    return this.isInPond;
  }

  // Lines

  getFishingProcess(playerId = playerData.getPlayerId()): FishingProcess | undefined {
    return this.fishingProcess[playerId];
  }

  /** A line on which nothing bites comes out by itself when its time is over. */
  setFishingProcess(process: FishingProcess): void {
    const { end } = biteOf(process, sysData.sysFishing.fishParameter);
    const isOver = !process.fishId && getSecond() >= end;
    this.fishingProcess[process.playerId ?? 0] = isOver ? { ...process, fishTime: 0 } : process;
    if (process.playerId === playerData.getPlayerId()) this.serverData.fisingEndTime = process.fisingEndTime;
  }

  /** Whether his line is in the water. */
  getIsFishing(playerId: number): boolean {
    return !!this.getFishingProcess(playerId)?.fishTime;
  }

  get isFishing(): boolean {
    return this.getIsFishing(playerData.getPlayerId());
  }

  getFishingState(playerId = playerData.getPlayerId()): FishingState {
    const process = this.getFishingProcess(playerId);
    if (!process || !this.getIsFishing(playerId)) return FishingState.Idle;
    const now = getSecond();
    const { start, end } = biteOf(process, sysData.sysFishing.fishParameter);
    if (start <= now && now < end) return FishingState.Bait;
    if (now >= end) return FishingState.PullTimeOut;
    return now > (process.fisingEndTime ?? 0) ? FishingState.FishingTimeOut : FishingState.Await;
  }

  /** He has time left, or a ticket that waits. */
  get canCast(): boolean {
    const { fisingEndTime = 0, preUseFishCount = 0 } = this.serverData;
    return this.isInPond && this.isInFishingTime && (fisingEndTime > getSecond() || preUseFishCount > 0);
  }

  get isInFishingTime(): boolean {
    return isInHours(sysData.sysFishing.fishParameter, getSecond());
  }

  get isFishingActivityPlaying(): boolean {
    return this.isInFishingTime;
  }

  // What he has

  getFishEvent(): RoomEvent[] {
    return this.fishEvent;
  }

  getLog(): readonly LogEntry[] {
    return this.#log.entries;
  }

  get fishingLog(): readonly LogEntry[] {
    return this.#log.entries;
  }

  addLog(record: LogRecord): void {
    this.#log.add(record);
  }

  getFishCollection(type: number): FishCollection | undefined {
    return this.fishCollection.find(({ fishType }) => fishType === type);
  }

  /** Where the server tells only of the kind, all its sorts count as caught. */
  isCaught({ id, type }: FishRow): boolean {
    const { collectStatus = 0, caught = [] } = this.getFishCollection(type) ?? {};
    return collectStatus > 0 && (caught.length === 0 || caught.some(({ fishId }) => fishId === id));
  }

  /** All sorts of the kind are caught, and its reward is still there. */
  canComplete(type: number): boolean {
    const isOpen = this.getFishCollection(type)?.collectStatus === 1;
    return isOpen && sysData.sysFishing.getFishByType(type).every(fish => this.isCaught(fish));
  }

  getFishPackageById(id: number): FishInfo[] {
    return this.fishPackage.filter(({ fishId }) => fishId === id);
  }

  get freeTicketMax(): number {
    return sysData.sysFishing.fishParameter.freeTickets;
  }

  /** Free ones of today, and those in the bag. */
  get tickets(): number {
    const free = Math.max(0, this.freeTicketMax - (this.serverData.dayFreeFishing ?? 0));
    return free + playerData.bag.getAmount(ItemIdStatic.ItemFishingTimeItem);
  }

  // Friends

  get inviteCD(): number {
    return Math.max(0, this.lastInviteTime + INVITE_PAUSE - getSecond());
  }

  /** As long as the invitation is good. */
  isInvited(friendId: number): boolean {
    return (this.inviteRecords[friendId] ?? 0) + INVITED_FOR > getSecond();
  }

  setInvited(friendId: number): void {
    this.lastInviteTime = getSecond();
    this.inviteRecords[friendId] = this.lastInviteTime;
  }

  // Automatic fishing

  get hasCard(): boolean {
    const { AUTO_FISHING_CARD, AUTO_FISHING_TRY_CARD } = PRIVILEGE_CARD_ID;
    const { activityRechargeData } = playerData;
    return [AUTO_FISHING_CARD, AUTO_FISHING_TRY_CARD].some(id => activityRechargeData.hasCard(id));
  }

  /** He has a card, or the time that a video has granted is not over. */
  get mayAuto(): boolean {
    return this.hasCard || this.autoFishingEndTime > getSecond();
  }

  get isAutoFishing(): boolean {
    return this.isAuto && this.mayAuto && (this.isFishing || this.canCast);
  }

  /** It was on when the player left. */
  get isEnableAuto(): boolean {
    return this.mayAuto && getLocalStorage(AUTO_KEY) === '1';
  }

  get autoUseBait(): boolean {
    return this.isAutoUseBait;
  }

  setAutoUseBait(isOn: boolean): void {
    this.isAutoUseBait = isOn;
    setLocalStorage(BAIT_KEY, isOn ? '1' : '0');
  }

  getAutoFishingEndTime(): number {
    return this.autoFishingEndTime;
  }

  initLocalSave(): void {
    this.isAutoUseBait = getLocalStorage(BAIT_KEY) === '1';
  }

  /** `grant` is for who has watched a video. */
  startAutoFishing(on: boolean, grant = false, requireFishing = false): void {
    if (on && requireFishing && !this.isFishing) {
      ports.viewManage.showTips('请先开始钓鱼');
      return;
    }
    this.isAuto = on;
    setLocalStorage(AUTO_KEY, on ? '1' : '0');
    if (grant && on && this.autoFishingEndTime < getSecond()) {
      this.autoFishingEndTime = getSecond() + GRANT;
      this.dayFishingAdCount++;
      void this.reqSaveCustomData(1, this.autoFishingEndTime);
    }
    ports.viewManage.showTips(on ? '自动钓鱼开启' : '自动钓鱼关闭');
    overallEventTarget.emit('FishingAuto');
  }

  getAutoCollectFish(): FishInfo[] {
    return this.autoCollectFish;
  }

  clearAutoCollectFish(): void {
    this.autoCollectFish = [];
  }

  getAutoCollectActivityReward(): EventRewards[] {
    return this.autoCollectActivityReward;
  }

  clearAutoCollectActivityReward(): void {
    this.autoCollectActivityReward = [];
  }

  pushAutoCollectActivityReward(reward: EventRewards): void {
    this.autoCollectActivityReward.push(reward);
  }

  /** The event that pays for fishing. */
  getFishingActivity() {
    return eventOf(SystemActiveType.fish) ?? null;
  }

  // Guide

  /** The name of who asks is for whoever looks for a fault. */
  checkIsGuide(step: GuideFishingId, _caller: string): boolean {
    return (playerData.guideData[GuideType.Fishing] ?? 0) === step - 1;
  }

  reqRecordFishingGuide(step: GuideFishingId): void {
    playerData.setGuideData(GuideType.Fishing, step);
  }

  // Requests

  async reqFishingData(): Promise<void> {
    const reply = replyOf(await gameApi.fishingApi.reqGetFishingData());
    if (!reply) return;
    this.serverData = reply;
    // Who isn't told keeps what a video has just granted.
    this.autoFishingEndTime = reply.dayAutoFishingTime ?? this.autoFishingEndTime;
    this.dayFishingAdCount = reply.adSave ?? this.dayFishingAdCount;
    overallEventTarget.emit('FishingGetData');
  }

  async reqTeamFishing(): Promise<void> {
    const reply = replyOf(await gameApi.fishingApi.reqGetTeamFishing());
    if (!reply) return;
    const { processes = [] } = reply;
    this.fishingProcess = {};
    for (const process of processes) this.setFishingProcess(process);
    if (processes.length > 0) this.#enterPond();
    overallEventTarget.emit('FishingGetProcess');
  }

  async reqFishingEvent(): Promise<void> {
    const reply = replyOf(await gameApi.fishingApi.reqGetRoomEventList());
    if (!reply) return;
    this.fishEvent = reply.events ?? [];
    this.helper.updateRedPoint();
  }

  async reqFishPackage(): Promise<void> {
    const result = await gameApi.fishingApi.reqGetFishPackage();
    const reply = replyOf(result);
    if (reply) this.fishPackage = reply.fishPackage ?? [];
    // Otherwise he would think that his fish are gone.
    else if (outcomeOf(result) === 'refused') showErrorTips(result.data?.errorCode);
  }

  /** Takes the team to the pond. `guide` is 1 for who is shown around. */
  async startTeam(guide: 0 | 1): Promise<Outcome> {
    const outcome = outcomeOf(await gameApi.fishingApi.reqStarTeamFishing(guide));
    if (outcome === 'done') this.#enterPond();
    return outcome;
  }

  /** Casts, for the player or by itself. */
  readonly reqStartFishing = oneAtATime(async (): Promise<void> => {
    const result = await gameApi.fishingApi.reqStarPlayerFishing();
    const outcome = outcomeOf(result);
    if (outcome === 'unknown') return;
    if (outcome === 'refused') showErrorTips(result.data?.errorCode, '现在不能抛竿');
    // Whether a ticket was used, or why he may not: he has less time than he was told.
    await this.reqFishingData();
    if (outcome === 'refused') return;
    // The team is told of the line, he too, but perhaps later.
    if (!this.isFishing) await this.reqTeamFishing();
    overallEventTarget.emit('FishingGetStart');
  });

  /** Ends the player's cast. If that cannot be, the server says how things stand. */
  async pull(value: PullValue): Promise<boolean> {
    const result = await gameApi.fishingApi.reqPullPlayerFishing(value);
    const isDone = outcomeOf(result) === 'done';
    if (!isDone) await this.reqTeamFishing();
    return isDone;
  }

  async reqAddFishingTime(preUsed: number) {
    const result = await gameApi.fishingApi.reqAddFishingTime(preUsed);
    const reply = replyOf(result);
    if (reply) {
      const { dayFreeFishing = 0, fisingEndTime = 0, preUseFishCount = 0, consumeItems = [] } = reply;
      // Free ones don't lie in the bag.
      const isFree = dayFreeFishing !== (this.serverData.dayFreeFishing ?? 0);
      if (!isFree || consumeItems.length > 0) storeChanges(consumeItems);
      Object.assign(this.serverData, { dayFreeFishing, fisingEndTime, preUseFishCount });
      const process = this.getFishingProcess();
      if (process) process.fisingEndTime = fisingEndTime;
      this.helper.updateRedPoint();
      overallEventTarget.emit('FishingGetAddTime');
    } else if (outcomeOf(result) === 'refused') showErrorTips(result.data?.errorCode);
    return result;
  }

  async reqBuyFishingItem(count: number) {
    const result = await gameApi.fishingApi.reqBuyFishingItem(count);
    const reply = replyOf(result);
    if (reply) {
      this.serverData.dayFishingBuy = (this.serverData.dayFishingBuy ?? 0) + count;
      storeChanges(reply.consumeItems, reply.rewards);
    }
    return result;
  }

  async reqFishingCollection() {
    const result = await gameApi.fishingApi.reqGetFishCollection();
    const reply = replyOf(result);
    if (reply) {
      this.fishCollection = reply.fishCollectionList ?? [];
      this.isAllCollect =
        this.fishCollection.length === sysData.sysFishing.fishBook.length &&
        this.fishCollection.every(({ collectStatus }) => collectStatus === 2);
      this.helper.updateRedPoint();
      overallEventTarget.emit('FishingGetCollection');
    }
    return result;
  }

  async reqAddFishPlusTime() {
    const result = await gameApi.fishingApi.reqAddFishPlusTime();
    const reply = replyOf(result);
    if (reply) {
      storeChanges(reply.consumeItems);
      await this.reqFishingData();
    }
    return result;
  }

  async reqSaveCustomData(adSave: number, endTime: number): Promise<void> {
    const result = await gameApi.fishingApi.reqSaveFishingCustomData(adSave, endTime);
    if (outcomeOf(result) !== 'refused') return;
    await this.reqFishingData();
    overallEventTarget.emit('FishingAuto');
  }

  /** For the time that runs. */
  async useFishingBait(withTips: boolean): Promise<boolean> {
    const fault = this.#baitFault();
    if (fault && withTips) ports.viewManage.showTips(fault);
    return !fault && (await this.reqAddFishPlusTime()).code === MsgCode.OK;
  }

  #baitFault(): string | undefined {
    if (!this.isFishingActivityPlaying) return '活动未开启';
    if (playerData.bag.getAmount(ItemIdStatic.ItemFishPlusTimeItem) < 1) return '钓饵不足';
    if (this.serverData.preUseFishPlusCount) return '已使用钓饵';
    return this.isFishing ? undefined : '请先开始钓鱼';
  }

  /** Somebody of the team has cast. */
  onFishingTeamPlayerFishing(process: FishingProcess): void {
    this.setFishingProcess(process);
    overallEventTarget.emit('FishingTeamPlayerFishing', process);
    // Others may have cast before.
    if (this.#enterPond()) void this.reqTeamFishing();
  }

  /** Somebody of the team has pulled; without a fish where he has caught nothing. */
  onFishingTeamPlayerPullFishing(process: FishingProcess, fishInfo?: FishInfo): void {
    // With the last fish the time may be over.
    const isAway = this.isAutoFishing && !ports.viewManage.getViewByName('FishingMainView');
    const { fishTime: known = 0 } = this.getFishingProcess(process.playerId) ?? {};
    // He may have cast again meanwhile; else the record is that of the line that has come out.
    const isNext = known > 0 && (process.fishTime ?? 0) > known;
    this.setFishingProcess(isNext ? process : { ...process, fishTime: 0 });
    if (!fishInfo) return;
    this.addLog({ process, info: fishInfo });
    if (process.playerId !== playerData.getPlayerId()) return;
    if (isAway) this.autoCollectFish.push(fishInfo);
    if (sysData.sysFishing.fish.get(fishInfo.fishId ?? 0)?.iconDesc?.[0])
      sysData.sysChat.sendFishingShareMsg(ChannelType.CROSS, 0, { fishInfo });
  }

  // What other features read

  get redPoint() {
    return this.helper.redPoint;
  }

  get skipGuide4Chat(): boolean {
    return this.helper.skipGuide4Chat;
  }
  set skipGuide4Chat(isSkipped: boolean) {
    this.helper.skipGuide4Chat = isSkipped;
  }
}
