import { buffText } from '#battle/ui/buff-item';
import { GameRoute } from '#messages/game-route';
import type { FightRecord } from '#messages/records/fight-record';
import type { ItemChange } from '#messages/records/item-change';
import type { ChapterDetail, ChapterEntry, ChapterNode } from '#messages/records/wing-chapter';
import type { ReplyOf } from '#messages/routes';
import { gameApi, MsgCode } from '#startup/game-api';
import { weekNumber, weekStart } from '#startup/game-calendar';
import { runAt } from '#state/global-timer-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { getSecond, showCommonReward } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';
import { dispatchesOf } from './dispatches';
import { CAMP, EXPLORATION, MONSTER_BANE, WingLevelEeventType, type WingLevelRow } from './rows';
import { isFight } from './sys-wing-level';

declare module '#state/player-data' {
  interface PlayerData {
    wingLevelData: WingLevelData;
  }
}

/** The node that has changed; nothing when anything may have. */
export interface ChapterChange {
  mid: number;
  nid: number;
}

declare module '#state/event-payloads' {
  interface EventPayloads {
    WingLevelEventChange: [change?: ChapterChange];
    WingLevelMonsterUseItem: [item: { id: number }];
  }
}

const { ItemWingChapterExplore } = ItemIdStatic;

/** The shop of the chapters, as `type` of its goods. */
export const CHAPTER_SHOP = 27;

/** Seconds by which the server may be late. */
const MARGIN = 3;

const refusals: Readonly<Record<number, string>> = {
  794: '探索点不足',
  799: '正在探索派遣中，无法完成其它事件',
};

function textOf(buffId: number): string {
  const buff = sysData.sysSkill.findBuffById(buffId);
  return buff ? buffText(buff) : '';
}

type EventReply = ReplyOf<'connector.wingChapterHandler.onChapterEvent'>;

/** What the player has chosen for an event: an item, the verdict on his answer, a text or buff, or pets. */
export type EventOption =
  { use: number[] } | { win: 1 | 2 } | { idx: number } | { select: readonly number[] };

/** How an event has ended. */
interface Outcome {
  reward?: ItemChange[];
  /** What was chosen, from 1. */
  idx?: number;
}

/** The chapters as the server has them, and what the player is about to choose there. */
export class WingLevelData {
  /** The chapter whose map is open, or about to open. */
  curSceneConf: WingLevelRow | null = null;
  curSceneWidth = 0;
  curSceneHeight = 0;
  /** The place on the map that is shown first; -1 for none. */
  curOffx = -1;
  curOffy = -1;
  chapterList: { list?: ChapterEntry[] } | null = null;
  /** Of the open chapter. */
  chapterDetail: ChapterDetail | null = null;
  /** What is at the nodes of the open chapter. */
  nodeInfoDic = new Map<number, ChapterNode>();
  _curFbDiffculty = 0;
  /** By chapter: the difficulty in force, as far as the server has told it since the login. */
  readonly difficulties = new Map<number, number>();
  mapResId = 0;
  selectBuffInd = -1;
  selectBid = 0;
  selectAnswerInd = -1;
  selectMonsterItemId = 0;
  /** The chapters have begun anew, and the player has not looked yet. */
  redResetFbNum = false;
  /** Of which the chapters are. */
  #week = 0;
  /** The fight that the player has still to see. */
  bossEventRecord: FightRecord | null = null;
  /** When the next exploration point comes, in server seconds; 0 for never. */
  nodeLastTime = 0;
  curFindPoint = 0;
  /** The answer whose costs and rewards have still to be shown. */
  dealData: EventReply | null = null;
  dealOpt: Outcome | null = null;
  winglevelScene: ViewObject | null = null;
  /** The first node that new players are shown. */
  guideNid = 0;
  /** How many of each of the goods have been bought in the open shop. */
  shopEventDic: Record<number, number> = {};

  get #isOpen(): boolean {
    return sysData.sysFuncOpen.IsOpenFunction(Functions.WING_CHAPTERS);
  }

  // Exploration points

  async requestFindPoint(): Promise<ReplyOf<'connector.wingChapterHandler.onChapterFlushItem'> | null> {
    const reply = await gameApi.ask(GameRoute.connector_wingChapterHandler_onChapterFlushItem, {});
    if (!reply) return null;
    const { lastTime = 0, num = 0, reward } = reply;
    this.nodeLastTime = num >= sysData.sysWingLevel.LevelConfigRef.exploreNum ? 0 : lastTime;
    this.curFindPoint = num;
    void playerData.bag.resultData(reward);
    // A time that has passed already must not make the client ask without end.
    const next = Math.max(this.nodeLastTime, getSecond()) + MARGIN;
    runAt(num > 0 ? 0 : next, 'wing exploration', this.requestLastTime);
    return reply;
  }

  requestLastTime = (): void => {
    if (this.#isCurrent) void this.requestFindPoint();
  };

  needCheckLastTime(): boolean {
    return this.#isOpen;
  }

  /** Tells the player if not, unless `isTold` is false. */
  hasEnoughEventPoint(isTold = true): boolean {
    const isFree = this.curSceneConf?.type !== EXPLORATION;
    if (isFree || playerData.bag.getAmount(ItemWingChapterExplore) > 0) return true;
    if (isTold) viewManage.showTips(refusals[794]!);
    return false;
  }

  // Chapters

  async requestChapterList(): Promise<void> {
    if (!this.#isOpen) return;
    const reply = await gameApi.ask(GameRoute.connector_wingChapterHandler_onChapterList, {});
    if (!reply) return;
    this.chapterList = reply;
    this.tmFbEvent();
    this.#awaitReset();
  }

  async requestChapterDetail(): Promise<void> {
    const { curSceneConf } = this;
    if (!curSceneConf) return;
    const { id } = curSceneConf;
    const reply = await gameApi.ask(GameRoute.connector_wingChapterHandler_onChapterDetail, { id });
    if (!reply?.detail || this.curSceneConf !== curSceneConf) return;
    this.chapterDetail = reply.detail;
    // The list tells the same of the chapter; its red point follows at once.
    const { list = [] } = this.chapterList ?? {};
    const place = list.findIndex(entry => entry.id === id);
    if (place >= 0) list[place] = reply.detail;
    this.nodeInfoDic = new Map((reply.detail.nodes ?? []).map(node => [node.node ?? 0, node]));
  }

  getFbListChapter(chapterId: number): ChapterEntry | undefined {
    return this.chapterList?.list?.find(({ id }) => id === chapterId);
  }

  fbCanInto({ before }: WingLevelRow, entry: ChapterEntry | undefined): boolean {
    return !!entry && (!before || this.isPassed(before));
  }

  /** The player has been at the node of the chapter's great task. */
  isPassed(chapterId: number): boolean {
    const { sysWingLevel } = sysData;
    const row = sysWingLevel.getLevelConf(chapterId);
    const { passNode = [] } = this.getFbListChapter(chapterId) ?? {};
    return (
      !!row &&
      passNode.some(node =>
        sysWingLevel.getNodeInfoByMapAndNodeId(row.mapId, node)?.events.includes(row.winTask),
      )
    );
  }

  /** 0 while the player can still choose it, or has to be asked. */
  difficultyOf({ id = 0, passNode = [], timeEvent = [] }: ChapterEntry): number {
    const hasBegun = passNode.length + timeEvent.length > 0;
    return hasBegun ? (this.difficulties.get(id) ?? 0) : 0;
  }

  isPassedAllNormalFb(): boolean {
    const ordinary = sysData.sysWingLevel.chapters.filter(({ type }) => type !== EXPLORATION);
    return ordinary.every(({ id }) => this.isPassed(id));
  }

  setDiffculty(model: number): void {
    this._curFbDiffculty = model;
  }

  getDiffculty(): number {
    return this._curFbDiffculty;
  }

  openWingLevelScene(row: WingLevelRow): void {
    this.curSceneConf = row;
    this.mapResId = row.mapId;
    viewManage.open('view/wing_chapter/map_view');
  }

  /** For all nodes of the chapter. */
  async requestPassFbReward(id: number): Promise<void> {
    const reply = await gameApi.askOnce(GameRoute.connector_wingChapterHandler_onGetChapterReward, { id });
    if (!reply) return;
    void playerData.bag.resultData(reply.reward);
    for (const entry of [this.getFbListChapter(id), this.chapterDetail])
      if (entry?.id === id) entry.passReward = 1;
    showCommonReward(reply.reward ?? []);
  }

  // Nodes

  /** 1 for a node that has been passed, 2 for the place where the player begins, else 0. */
  getNodeState(nodeId: number, mapResId: number): number {
    if (this.chapterDetail?.passNode?.includes(nodeId)) return 1;
    return sysData.sysWingLevel.getNodeInfoByMapAndNodeId(mapResId, nodeId)?.type === CAMP ? 2 : 0;
  }

  getNodeInfo(nodeId: number, _mapResId: number): ChapterNode | undefined {
    return this.nodeInfoDic.get(nodeId);
  }

  /**
   * The last event of a node passes it. An earlier one can also be at other nodes: it is done here when it was done more
   * often than there are passed nodes with it.
   */
  isEventDone(nodeId: number, index: number): boolean {
    const { passEvent = {}, passNode = [] } = this.chapterDetail ?? {};
    if (passNode.includes(nodeId)) return true;
    const eventsOf = (node: number) => (this.nodeInfoDic.get(node)?.event ?? []).map(({ eId = 0 }) => eId);
    const events = eventsOf(nodeId);
    const eventId = events[index];
    if (eventId === undefined || index === events.length - 1) return false;
    return (passEvent[eventId] ?? 0) > passNode.filter(node => eventsOf(node).includes(eventId)).length;
  }

  // Events

  /** Nothing when the server has refused, or has not answered. */
  async requestChapterEvent(
    id: number,
    node: number,
    idx: number,
    eId: number,
    opt?: EventOption,
  ): Promise<EventReply | null> {
    this.bossEventRecord = null;
    const body = { id, node, idx, eId, ...(opt && { opt: JSON.stringify(opt) }) };
    const { code, data } = await gameApi.requestOnce(
      GameRoute.connector_wingChapterHandler_onChapterEvent,
      body,
    );
    if (code !== MsgCode.OK) {
      const refusal = refusals[data?.errorCode ?? 0];
      if (refusal) viewManage.showTips(refusal);
      return null;
    }
    this.#settle(data);
    return data;
  }

  /** The same with all that follows: the map is drawn anew from what the server now has. */
  async settleEvent(...event: Parameters<WingLevelData['requestChapterEvent']>): Promise<EventReply | null> {
    const reply = await this.requestChapterEvent(...event);
    await this.refreshNode(event[0], event[1]);
    return reply;
  }

  async refreshNode(mid: number, nid: number): Promise<void> {
    await this.requestChapterDetail();
    overallEventTarget.emit('WingLevelEventChange', { mid, nid });
  }

  #settle(reply: EventReply): void {
    const row = sysData.sysWingLevel.getEeventConf(reply.eId ?? 0);
    const outcome: Outcome = reply.resp ? JSON.parse(reply.resp) : {};
    // Amounts are those of this moment: stored after a fight, they would undo what came meanwhile.
    void playerData.bag.resultData([...(reply.cost ?? []), ...(outcome.reward ?? [])]);
    this.dealData = reply;
    this.dealOpt = outcome;
    const isFought = isFight(row) && this.selectMonsterItemId !== MONSTER_BANE;
    if (isFought) this.bossEventRecord = reply.record ?? null;
    if (!this.bossEventRecord) this.dealCostAndReward();
    if (row?.type === WingLevelEeventType.find) void this.requestChapterList();
    if (row?.type === WingLevelEeventType.answer) this.selectAnswerInd = 0;
    if (row?.type === WingLevelEeventType.buff && outcome.idx && this.selectBid)
      viewManage.showTips(textOf(this.selectBid));
  }

  /** Shows what the last event has cost and brought. */
  dealCostAndReward(): void {
    const { dealData, dealOpt } = this;
    this.dealData = null;
    this.dealOpt = null;
    if (dealData?.cost?.some(({ itemId }) => itemId === ItemWingChapterExplore))
      viewManage.showTips('探索点数 -1');
    showCommonReward(dealOpt?.reward ?? []);
  }

  async requestShopList(id: number, node: number, idx: number, eId: number): Promise<void> {
    const body = { id, node, idx, eId };
    const reply = await gameApi.ask(GameRoute.connector_wingChapterHandler_onGetShopList, body);
    if (reply) this.shopEventDic = reply.shopList ?? {};
  }

  async requestShopBuy(
    id: number,
    node: number,
    idx: number,
    eId: number,
    shopId: number,
    num: number,
  ): Promise<ReplyOf<'connector.wingChapterHandler.onBuyShop'> | null> {
    const body = { id, node, idx, eId, shopId, num };
    const reply = await gameApi.askOnce(GameRoute.connector_wingChapterHandler_onBuyShop, body);
    if (!reply) return null;
    this.shopEventDic = reply.shopList ?? {};
    void playerData.bag.resultData([...(reply.costList ?? []), ...(reply.reward ?? [])]);
    showCommonReward(reply.reward ?? []);
    return reply;
  }

  // Pets on their way

  /** Those at the node, and those anywhere else, also in other chapters. */
  getSelectsPets(nodeId: number): [here: number[], elsewhere: number[]] {
    const { chapterDetail } = this;
    const others = (this.chapterList?.list ?? []).filter(({ id }) => id !== chapterDetail?.id);
    const near = chapterDetail ? dispatchesOf(chapterDetail) : [];
    const far = others.flatMap(dispatchesOf);
    return [
      near.filter(({ node }) => node === nodeId).flatMap(({ pets }) => pets),
      [...near.filter(({ node }) => node !== nodeId), ...far].flatMap(({ pets }) => pets),
    ];
  }

  /** When they are back at the node, in server seconds; 0 when there are none. */
  getNodePetTime(nodeId: number): number {
    const others = (this.chapterList?.list ?? []).filter(({ id }) => id !== this.chapterDetail?.id);
    const chapters = this.chapterDetail ? [this.chapterDetail, ...others] : others;
    return chapters.flatMap(dispatchesOf).find(({ node }) => node === nodeId)?.end ?? 0;
  }

  /** The pets are back, and give what they have found. */
  async finishFind(id: number, node: number): Promise<boolean> {
    const reply = await gameApi.askOnce(GameRoute.connector_wingChapterHandler_onChapterFinishResearch, {
      id,
      node,
    });
    if (!reply) return false;
    void playerData.bag.resultData(reply.reward);
    showCommonReward(reply.reward ?? []);
    await this.requestChapterList();
    await this.refreshNode(id, node);
    return true;
  }

  /** Looks again when the first pets are back. */
  tmFbEvent(): void {
    const ends = (this.chapterList?.list ?? []).flatMap(dispatchesOf).map(({ end }) => end);
    const first = Math.min(...ends.filter(end => end > 0));
    runAt(
      Number.isFinite(first) && first > getSecond() ? first : 0,
      'wing pets',
      this.requestListByFinishFind,
    );
  }

  requestListByFinishFind = async (): Promise<void> => {
    if (this.#isCurrent) await this.reload();
  };

  #awaitReset(): void {
    const now = getSecond();
    const week = weekNumber(now);
    const hasBegun = this.#week > 0 && week > this.#week;
    this.#week = week;
    runAt(weekStart(week + 1) + MARGIN, 'wing week', this.requestResetFb);
    // A login in the first seconds of a week comes before the timer.
    if (hasBegun) void this.requestResetFb();
  }

  /** A new week: the exploration begins with the choice of its difficulty. */
  requestResetFb = async (): Promise<void> => {
    if (!this.#isCurrent) return;
    this.redResetFbNum = true;
    this.difficulties.clear();
    if (this.curSceneConf?.type === EXPLORATION) this.winglevelScene?.close();
    await this.reload();
  };

  /** Anything may have changed. */
  async reload(): Promise<void> {
    await this.requestChapterList();
    if (this.winglevelScene) await this.requestChapterDetail();
    overallEventTarget.emit('WingLevelEventChange');
    overallEventTarget.emit('WingLevelRedChange');
  }

  /** A timer of an earlier login has nothing to do any more. */
  get #isCurrent(): boolean {
    return playerData.wingLevelData === this;
  }

  // Red points

  hasRed(): boolean {
    const list = this.chapterList?.list;
    if (!this.#isOpen || !list) return false;
    return this.redResetFbNum || list.some(entry => this.isRed(entry));
  }

  /** Something waits in the chapter. */
  isRed(entry: ChapterEntry): boolean {
    const row = sysData.sysWingLevel.getLevelConf(entry.id ?? 0);
    if (!row) return false;
    const pending = dispatchesOf(entry);
    if (pending.some(({ end }) => end > 0 && end <= getSecond())) return true;
    if (!this.fbCanInto(row, entry)) return false;
    const nodes = sysData.sysWingLevel.mapHasNodeNum.get(entry.mapId ?? 0) ?? 0;
    const passed = entry.passNode?.length ?? 0;
    if (passed >= nodes) return !entry.passReward;
    const canAfford = row.type !== EXPLORATION || playerData.bag.getAmount(ItemWingChapterExplore) > 0;
    return canAfford && nodes > passed + pending.length;
  }

  /** Something in the chapter shop costs nothing. */
  redShop(): boolean {
    const { shop } = playerData;
    return sysData.sysShop
      .findByTypeShopRef(CHAPTER_SHOP)
      .some(({ amount, id, quotaNumber = 0 }) => amount === 0 && shop.getBuyLimit(id) < quotaNumber);
  }
}
