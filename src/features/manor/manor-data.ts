import type { ItemChange } from '#messages/records/item-change';
import type { ManorCell, ManorInfo } from '#messages/records/manor';
import { ErrorCodes } from '#startup/error-utils';
import { gameApi, replyOf } from '#startup/game-api';
import { dayNumber } from '#startup/game-calendar';
import { tellRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { ports } from '#state/ports';
import type { CycleOperType } from '#state/public-def/counters';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { cellOf, getBuildData } from './manor';
import { buildTimers } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    manorData: ManorData;
  }
}

declare module '#features/home-park/sys-home' {
  interface HomeReadPointData {
    /** The player's own. */
    manor?: ManorInfo | undefined;
  }
}

/** The player's own manor as the server told it last. Whatever a reply brings is stored here at once; views show it. */
export class ManorData {
  /** Of the last login. */
  #day = dayNumber(getSecond());

  constructor() {
    sysData.sysHome.homeReadPointData.manor = undefined;
  }

  get record(): ManorInfo | undefined {
    return sysData.sysHome.homeReadPointData.manor;
  }

  async fetch(showLoading = false): Promise<boolean> {
    const reply = replyOf(await gameApi.homeManorApi.onManorInfo(undefined, showLoading));
    if (!reply) return false;
    this.finishBuildings();
    sysData.sysHome.homeReadPointData.manor = reply;
    tellRed(RedPointType.home);
    // Each morning the greenhouse has grown seeds, which come with the next login.
    if (this.#day !== dayNumber(getSecond())) gameApi.catchUp();
    return true;
  }

  /** As soon as there is a manor. No answer brings the first seeds: they come with a login, too. */
  async begin(): Promise<void> {
    if (!(await this.fetch())) return;
    const { lv = 1, exp = 0, cell = [] } = this.record ?? {};
    const isNew = lv === 1 && exp === 0 && cell.every(({ type }) => !type);
    if (isNew && !sysData.sysHome.checkBagSeedCount()) gameApi.catchUp();
  }

  /** After a login. */
  returned(): Promise<boolean> {
    this.#day = dayNumber(getSecond());
    return this.fetch();
  }

  #store(...changes: (readonly ItemChange[] | undefined)[]): void {
    const all = changes.flatMap(list => list ?? []);
    if (all.length > 0) void playerData.bag.resultData(all);
    tellRed(RedPointType.home);
  }

  /** As the server sends it. */
  #updateManorCell({ id, type, num, newOut, time }: ManorCell): void {
    const { record } = this;
    if (!record) return;
    const cells = record.cell?.filter(each => each.id !== id) ?? [];
    record.cell = [...cells, { id, type, num, newOut, time }].sort((a, b) => a.id! - b.id!);
  }

  #raise({ lv, exp }: { lv?: number; exp?: number }): void {
    Object.assign(this.record ?? {}, lv !== undefined && { lv }, exp !== undefined && { exp });
  }

  // The field

  async seed(plot: number, seed: number): Promise<boolean> {
    const reply = replyOf(await gameApi.homeManorApi.onSeed({ id: plot, sid: seed }));
    if (!reply) return false;
    this.#updateManorCell(reply);
    this.#store(reply.costList);
    return true;
  }

  /** The plots that have been sown; nothing when that failed. */
  async seedAll(seed: number): Promise<number[] | undefined> {
    const result = await gameApi.homeManorApi.onQuickSeed(seed);
    const reply = replyOf(result);
    if (!reply) {
      tellShortage(result, '背包种子不足');
      return undefined;
    }
    for (const cell of reply.info ?? []) this.#updateManorCell(cell);
    this.#store(reply.costList);
    return idsOf(reply.info);
  }

  async reap(plot: number): Promise<readonly ItemChange[] | undefined> {
    const reply = replyOf(await gameApi.homeManorApi.onReap(plot));
    if (!reply) return undefined;
    this.#updateManorCell({ id: plot, type: 0 });
    this.#raise(reply);
    this.#store(reply.reward);
    return reply.reward ?? [];
  }

  async reapAll(): Promise<number[] | undefined> {
    const reply = replyOf(await gameApi.homeManorApi.onQuickReap());
    if (!reply) return undefined;
    for (const id of reply.idList ?? []) this.#updateManorCell({ id, type: 0 });
    this.#raise(reply);
    this.#store(reply.reward);
    return reply.idList ?? [];
  }

  async manure(plot: number, item: number, num: number): Promise<boolean> {
    const reply = replyOf(await gameApi.homeManorApi.onExpedite({ id: plot, mid: item, num }));
    if (!reply) return false;
    this.#store(reply.costList);
    if (reply.time === undefined) await this.fetch();
    else this.#updateManorCellTime(plot, reply.time);
    return true;
  }

  async manureAll(item: number): Promise<number[] | undefined> {
    const result = await gameApi.homeManorApi.onQuickExpedite(item);
    const reply = replyOf(result);
    if (!reply) {
      tellShortage(result, '背包肥料不足');
      return undefined;
    }
    for (const { id = 0, time } of reply.info ?? []) this.#updateManorCellTime(id, time);
    this.#store(reply.costList);
    return idsOf(reply.info);
  }

  #updateManorCellTime(plot: number, time = 0): void {
    Object.assign(cellOf(this.record, plot) ?? {}, { time });
  }

  /** False when it has not ripened yet, as far as anybody knows. */
  async takeFreeManure(): Promise<boolean> {
    const reply = replyOf(await gameApi.homeManorApi.onAddManure());
    if (!reply) return false;
    if (this.record) this.record.flushtime = reply.flushTime ?? 0;
    this.#store(reply.reward);
    return true;
  }

  // Buildings and others

  async upgrade(building: number): Promise<boolean> {
    const reply = replyOf(await gameApi.homeManorApi.onBuildUpgrade(building));
    if (!reply) return false;
    this.#store(reply.costList);
    if (reply.build) Object.assign(getBuildData(this.record, building) ?? {}, reply.build);
    else await this.fetch();
    playerData.cycle.updateData(buildTimers[building - 1]!, getBuildData(this.record, building)?.time ?? 0);
    return true;
  }

  /** Work that is over has raised its house, in a visited manor too; the player's own houses make him stronger. */
  finishBuildings(manor = this.record): void {
    const finished = manor?.builds?.filter(({ time = 0 }) => time > 0 && time <= getSecond()) ?? [];
    for (const build of finished) Object.assign(build, { lv: (build.lv ?? 1) + 1, time: 0 });
    if (finished.length > 0 && manor === this.record) playerData.attr.addOrreduce(0);
  }

  /** Videos, items and the guild shorten the work on a house. */
  followTimer(timer: number): void {
    const build = getBuildData(this.record, buildTimers.indexOf(timer as CycleOperType) + 1);
    const end = playerData.cycle.getCysNum(timer);
    if (build?.time && end > 0) build.time = end;
  }

  /** After a video. */
  async takeGift(of: 'onAdManor' | 'onAdSeedReward'): Promise<readonly ItemChange[] | undefined> {
    const reply = replyOf(await gameApi.homeManorApi[of]());
    if (reply) this.#store(reply.reward);
    return reply?.reward;
  }

  /** Whether the player steals somewhere, also after a lost answer. */
  get isStealing(): boolean {
    return (this.record?.endtime ?? 0) > getSecond();
  }

  async steal(owner: number, plot: number): Promise<boolean> {
    const reply = replyOf(await gameApi.homeManorApi.onPlunderResource({ uid: owner, id: plot }));
    if (reply?.endtime) Object.assign(this.record ?? {}, reply);
    else await this.fetch();
    return this.isStealing;
  }

  /** The fight, and what was won back or earned by it. */
  async chase(thief: number, owner: number) {
    const reply = replyOf(await gameApi.homeManorApi.onSeizeBack({ taruid: thief, uid: owner }));
    if (reply) this.#store(reply.award);
    return reply;
  }
}

const tellShortage = ({ data }: { data?: { errorCode?: number } }, text: string): void => {
  if (data?.errorCode === ErrorCodes.manor_item_not_enough) ports.viewManage.showTips(text);
};

const idsOf = (cells: readonly ManorCell[] = []): number[] => cells.map(({ id = 0 }) => id);
