import { scheduler } from '#engine/scheduler';
import type { MineCell } from '#messages/connector/home-res-handler';
import type { ItemChange } from '#messages/records/item-change';
import type { ReplyOf } from '#messages/routes';
import { gameApi, replyOf } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { SubscribeType, subscribeRemindId } from '#state/public-def/subscriptions';
import { sysData } from '#state/sys-data';
import { getSecond, unionSameItem } from '#state/utils';
import { HammerId } from './items';
import { COLUMNS, indexAt, isTreasure, litCells, MineType, type Tool } from './rules';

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

/** The player's mine as the server told it last. Whatever a reply brings is stored here at once. */
export class HomeData {
  sMineData: MineRecord = {};

  constructor(record: MineRecord) {
    this.updateMineData(record);
  }

  updateMineData(record: MineRecord): void {
    this.sMineData = record;
    // Some may have been made while nobody looked.
    if (record.gaozi !== undefined) playerData.bag.setPopNum(HammerId, record.gaozi);
    this.toSubscribe();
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

  /** Cells that the player sees, and can reach. */
  get lit(): boolean[] {
    const top = (this.sMineData.infos ?? []).map(({ state }) => state === 1);
    return litCells(this.getMineCells(), top);
  }

  /** When the next pickaxe is made; 0 while there is no room for more. */
  get nextPickaxe(): number {
    const { time = 0, flushtime = 0 } = this.sMineData;
    return time > 0 ? time + flushtime : 0;
  }

  // Digging

  async dig(x: number, y: number): Promise<Dug | undefined> {
    const reply = replyOf(await gameApi.homeApi.requestClickMine(x, y));
    if (!reply) return undefined;
    const { type, reward = 0, count = 0, cost = [], depth, time, cell = [] } = reply;
    const index = indexAt(x, y);
    Object.assign(this.getMineCells()[index] ?? {}, { type, reward, count });
    this.#store(cost, depth);
    this.sMineData.time = time ?? 0;
    const opened = type === MineType.Mine_Hard_Cut ? [] : [index];
    return { rows: this.updateMineCells(cell), gains: gainsOf(cost), opened };
  }

  async use(tool: (typeof Tool)[keyof typeof Tool], x: number, y: number): Promise<Dug | undefined> {
    const reply = replyOf(await gameApi.homeApi.onUseToolDigMine(x, y, tool));
    if (!reply) return undefined;
    const { changeList = [], cost = [], reward = [], depth, newRow = [] } = reply;
    const opened = changeList.map(({ row = 1, col = 1 }) => indexAt(col, row));
    for (const index of opened) {
      const cell = this.getMineCells()[index];
      if (!cell) continue;
      Object.assign(cell, { reward: 0, count: 0, open: 1 });
      if (!isTreasure(cell.type)) cell.type = MineType.Mine_None;
    }
    this.#store([...cost, ...reward], depth);
    return { rows: this.updateMineCells(newRow), gains: gainsOf(reward), opened };
  }

  /** The card digs by itself until the pickaxes are used up. */
  async digAlone(): Promise<readonly ItemChange[] | undefined> {
    const reply = replyOf(await gameApi.homeApi.requestOnAuto(1));
    if (!reply) return undefined;
    const { cost = [], ...record } = reply;
    this.#store(cost, record.depth);
    this.updateMineData(record);
    return gainsOf(cost);
  }

  #store(changes: readonly ItemChange[], depth = this.getDepth()): void {
    this.sMineData.depth = depth;
    if (changes.length > 0) void playerData.bag.resultData(changes);
  }

  /** The grid moves down by the rows that have come. */
  updateMineCells(fresh: readonly MineCell[]): number {
    if (fresh.length === 0) return 0;
    const cells = this.getMineCells();
    const { lit } = this;
    const kept = cells
      .slice(fresh.length)
      .map((cell, i) => ({ ...cell, x: (i % COLUMNS) + 1, y: Math.floor(i / COLUMNS) + 1 }));
    const top = lit.slice(fresh.length, fresh.length + COLUMNS);
    this.sMineData.infos = top.map(isLit => ({ state: Number(isLit) }));
    this.sMineData.cell = [...kept, ...fresh];
    return fresh.length / COLUMNS;
  }

  // Pickaxes

  get isFull(): boolean {
    return this.gaoziMax > 0 && this.#ready >= this.gaoziMax;
  }

  /** With those that have been made since the server told. */
  get #ready(): number {
    const { time = 0, flushtime = 0 } = this.sMineData;
    const made = time > 0 && flushtime > 0 ? Math.max(0, Math.floor((getSecond() - time) / flushtime)) : 0;
    return playerData.bag.getAmount(HammerId) + made;
  }

  /** Reminds the player once his pickaxes are full again. */
  toSubscribe(): void {
    scheduler.cancel(this, this.#updateSubscribe);
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.MINE)) return;
    this.#updateSubscribe();
    const { time = 0, flushtime = 0 } = this.sMineData;
    const missing = this.gaoziMax - playerData.bag.getAmount(HammerId);
    const delay = time + missing * flushtime - getSecond();
    if (time > 0 && delay > 0) scheduler.add(this, this.#updateSubscribe, delay);
  }

  #updateSubscribe = (): void => {
    if (playerData.homeData && playerData.homeData !== this) return;
    const id = this.isFull ? subscribeRemindId.idMine : 0;
    overallEventTarget.emit('Subscribe', { type: SubscribeType.homeRes, id });
    tellRed(RedPointType.home);
  };
}

/** What was found, each item once. */
const gainsOf = (changes: readonly ItemChange[]): ItemChange[] =>
  unionSameItem(changes.filter(({ amount = 0 }) => amount > 0));
