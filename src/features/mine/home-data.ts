import type { MineCell } from '#messages/connector/home-res-handler';
import type { ItemChange } from '#messages/records/item-change';
import type { ReplyOf } from '#messages/routes';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode, type Result, replyOf } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { runAt } from '#state/global-timer-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { SubscribeType, subscribeRemindId } from '#state/public-def/subscriptions';
import { sysData } from '#state/sys-data';
import { decoded, getSecond, unionSameItem } from '#state/utils';
import { HammerId } from './items';
import { requestMineData } from './mine-state';
import {
  COLUMNS,
  indexAt,
  isTreasure,
  lightFromAbove,
  litCells,
  MineType,
  type Tool,
  ToolType,
} from './rules';

type MineRecord = ReplyOf<'connector.homeResHandler.onResInfo'>;

declare module '#state/player-data' {
  interface PlayerData {
    /** There once the server has told of the mine. */
    homeData?: HomeData;
  }
}

/** What a blow has done, for who shows it. */
export interface Dug {
  /** Rows that have gone at the upper end. */
  rows: number;
  gains: readonly ItemChange[];
  /** Cells that have been opened, by the grid before. */
  opened: readonly number[];
}

/** The mode of reminders while the player is in the mine: he gets none. */
export const IN_MINE = 1;

const hasCard = (): boolean => playerData.activityRechargeData.hasCard(PRIVILEGE_CARD_ID.RES_CARD);

/** The player's mine as the server told it last. Whatever a reply brings is stored here at once. */
export class HomeData {
  sMineData: MineRecord = {};
  /** By cell: the player sees it, and can reach it. The server only keeps this for the next time. */
  lit: readonly boolean[] = [];

  /** With which the player digs. */
  toolType: ToolType = ToolType.hammer;

  #hadCard = false;

  constructor(record: MineRecord, mode = 0) {
    this.updateMineData(record);
    this.toSubscribe(mode);
  }

  updateMineData(record: MineRecord): void {
    const { time: before = 0, flushtime = 0 } = this.sMineData;
    this.sMineData = record;
    this.#hadCard = hasCard();
    // The time has moved on by an interval for each pickaxe made since, and stands still once there is no room.
    const intervals = record.time ? Math.floor((record.time - before) / flushtime) : this.gaoziMax;
    if (before > 0) this.#addPickaxes(intervals);
    this.#findLight(record);
    this.makePickaxes();
  }

  /** It has been bought, or has run out, since the server was asked. */
  get isCardNew(): boolean {
    return this.gaoziMax > 0 && this.#hadCard !== hasCard();
  }

  get gaoziMax(): number {
    return this.sMineData.gaoziMax ?? 0;
  }

  getMineCells(): readonly MineCell[] {
    return this.sMineData.cell ?? [];
  }

  getDepth(): number {
    return this.sMineData.depth ?? 0;
  }

  setDepth(depth: number): void {
    this.sMineData.depth = depth;
  }

  getToolType(): ToolType {
    return this.toolType;
  }

  setToolType(tool: ToolType): void {
    this.toolType = tool;
  }

  // Light

  #findLight({ infos = [], allstate }: Pick<MineRecord, 'infos' | 'allstate'>): void {
    const cells = this.getMineCells();
    const all = decoded<number[]>(allstate, []);
    const kept = all.length > 0 ? all.map(Boolean) : infos.map(({ state }) => state === 1);
    const isKnown = kept.includes(true) && !playerData.isNeedResetState;
    this.lit = isKnown ? litCells(cells, kept) : lightFromAbove(cells, this.getDepth());
    if (playerData.isNeedResetState) void this.onCellRecord();
  }

  async onCellRecord(): Promise<void> {
    const states = this.lit.map(Number);
    const infos = states.slice(0, COLUMNS).map(state => ({ state }));
    const result = await gameApi.homeApi.onCellRecord(infos, JSON.stringify(states));
    if (result.code === MsgCode.OK) playerData.isNeedResetState = false;
    else CCError('保存数据失败:', result);
  }

  /** After a blow without an answer nobody knows whether the light that is kept still fits the cells. */
  #answerIn<Reply>(result: Result<Reply>): Reply | undefined {
    const reply = replyOf(result);
    if (reply) playerData.isNeedResetState = false;
    else if (result.code !== MsgCode.ERROR) playerData.isNeedResetState = true;
    return reply;
  }

  // Digging

  async dig(x: number, y: number): Promise<Dug | undefined> {
    const reply = this.#answerIn(await gameApi.homeApi.requestClickMine(x, y));
    if (!reply) return undefined;
    const { type, reward = 0, count = 0, cost = [], depth, time, cell = [] } = reply;
    const index = indexAt(x, y);
    Object.assign(this.getMineCells()[index] ?? {}, { type, reward, count });
    this.#store(cost, depth, time ?? getSecond());
    const opened = type === MineType.Mine_Hard_Cut ? [] : [index];
    return { rows: this.#open(opened, cell), gains: gainsOf(cost), opened };
  }

  async use(tool: (typeof Tool)[keyof typeof Tool], x: number, y: number): Promise<Dug | undefined> {
    const reply = this.#answerIn(await gameApi.homeApi.onUseToolDigMine(x, y, tool));
    if (!reply) return undefined;
    const { changeList = [], cost = [], reward = [], depth, newRow = [] } = reply;
    const opened = changeList.map(({ row = 1, col = 1 }) => indexAt(col, row));
    for (const index of opened) {
      const cell = this.getMineCells()[index];
      if (!cell) continue;
      Object.assign(cell, { reward: 0, count: 0 });
      if (!isTreasure(cell.type)) cell.type = MineType.Mine_None;
    }
    this.#store([...cost, ...reward], depth);
    return { rows: this.#open(opened, newRow), gains: gainsOf(reward), opened };
  }

  /** The card digs by itself until the pickaxes are used up. */
  async digAlone(): Promise<readonly ItemChange[] | undefined> {
    const reply = this.#answerIn(await gameApi.homeApi.requestOnAuto(1));
    if (!reply) return undefined;
    const { cost = [], cell, time = getSecond(), depth, infos } = reply;
    this.#store(cost, depth, time);
    if (cell) this.sMineData.cell = cell;
    this.#findLight({ infos });
    void this.onCellRecord();
    return gainsOf(cost);
  }

  #store(changes: readonly ItemChange[], depth = this.getDepth(), time = this.getCdTime()): void {
    this.setDepth(depth);
    this.setTime(time);
    if (changes.length > 0) void playerData.bag.resultData(changes);
    this.makePickaxes();
  }

  /** Light falls into what has been opened, wherever it lies. Answers how many rows have come. */
  #open(opened: readonly number[], fresh: readonly MineCell[]): number {
    if (opened.length === 0) return 0;
    this.lit = this.lit.map((isLit, index) => isLit || opened.includes(index));
    this.updateMineCells(fresh);
    this.lit = litCells(this.getMineCells(), this.lit);
    void this.onCellRecord();
    return fresh.length / COLUMNS;
  }

  /** The grid moves down by the cells that have come. */
  updateMineCells(fresh: readonly MineCell[]): void {
    const kept = this.getMineCells()
      .slice(fresh.length)
      .map((cell, i) => ({ ...cell, x: (i % COLUMNS) + 1, y: Math.floor(i / COLUMNS) + 1 }));
    this.sMineData.cell = [...kept, ...fresh];
    this.lit = this.lit.slice(fresh.length);
  }

  // Pickaxes

  get isFull(): boolean {
    return playerData.bag.getAmount(HammerId) >= this.gaoziMax;
  }

  /** Since when the next one is made; 0 while there is no room for more. */
  getCdTime(): number {
    return this.sMineData.time ?? 0;
  }

  setTime(time: number): void {
    this.sMineData.time = time;
  }

  /** When the next pickaxe is made; 0 while there is no room for more. */
  get nextPickaxe(): number {
    const { time = 0, flushtime = 0 } = this.sMineData;
    return time > 0 && flushtime > 0 && !this.isFull ? time + flushtime : 0;
  }

  #addPickaxes(made: number): void {
    const count = Math.min(made, this.gaoziMax - playerData.bag.getAmount(HammerId));
    if (count > 0) playerData.bag.addPopNum(HammerId, count);
  }

  /** One at the end of each interval, as the server does it, until there is no room for more. */
  makePickaxes = (): void => {
    // After a restart another one does it.
    if (playerData.homeData && playerData.homeData !== this) return;
    const { time = 0, flushtime = 0 } = this.sMineData;
    const made = this.nextPickaxe > 0 ? Math.max(0, Math.floor((getSecond() - time) / flushtime)) : 0;
    this.#addPickaxes(made);
    this.setTime(this.isFull ? 0 : time + made * flushtime);
    this.updateSubscribe();
    runAt(this.nextPickaxe, 'pickaxe', this.makePickaxes);
  };

  // Reminder

  /** Once the pickaxes are full again the server is asked, and the player hears of it. */
  toSubscribe(mode = 0): void {
    const isWanted = mode !== IN_MINE && sysData.sysFuncOpen.IsOpenFunction(Functions.MINE);
    if (isWanted) this.updateSubscribe();
    const time = this.getCdTime();
    const missing = this.gaoziMax - playerData.bag.getAmount(HammerId);
    const end = time + missing * (this.sMineData.flushtime ?? 0);
    runAt(isWanted && time > 0 ? end : 0, 'all pickaxes', this.timeSubscribe);
  }

  timeSubscribe = (): void => {
    // After a restart another one does it.
    if (playerData.homeData === this) void this.getMineInfo();
  };

  async getMineInfo(): Promise<void> {
    if (await requestMineData()) this.updateSubscribe();
  }

  /** Tells the reminder whether the pickaxes are full. */
  updateSubscribe(): void {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.MINE)) return;
    const isDone = playerData.bag.getAmount(HammerId) > 0 && this.getCdTime() === 0;
    const id = isDone ? subscribeRemindId.idMine : 0;
    overallEventTarget.emit('Subscribe', { type: SubscribeType.homeRes, id });
    tellRed(RedPointType.home);
  }
}

/** What was found, each item once. */
const gainsOf = (changes: readonly ItemChange[]): ItemChange[] =>
  unionSameItem(changes.filter(({ amount = 0 }) => amount > 0));
