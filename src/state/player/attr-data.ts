import { scheduler } from '#engine/scheduler';
import { GameRoute } from '#messages/game-route';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '../overall-event-target';
import { playerData } from '../player-data';
import { ports, type RaisedAttr } from '../ports';
import type { StatsEntry } from '../utils/attr-record';
import { changeNumToK } from '../utils/number-texts';
import type { DecodedParts } from './login-order';

declare module '../player-data' {
  interface PlayerData {
    attr: AllAttrData;
  }
}

type AttrMap = Record<string, number>;
type Totals = DecodedParts['attr'];

/** Upgrades that follow each other faster than this ask the server once. Seconds. */
const REFRESH_DELAY = 0.2;

/** The player's total attributes and fight score. The server computes both. */
export class AllAttrData {
  fightScore: number;
  /** The same totals, to which features add what an upgrade gives until the server tells the next ones. */
  otherstats: StatsEntry[] = [];
  #attr: AttrMap = {};
  #showsRaised = false;
  #upgrades = 0;
  #countedUpgrades = 0;

  constructor({ attr, fightScore }: Totals) {
    this.attr = attr;
    this.fightScore = fightScore;
  }

  /** As the server last told them. */
  get attr(): AttrMap {
    return this.#attr;
  }

  set attr(attr: AttrMap) {
    this.#attr = attr;
    this.otherstats = this.getTotals();
  }

  /** False from an upgrade until the server has told what it gives. */
  get isCurrent(): boolean {
    return this.#countedUpgrades === this.#upgrades;
  }

  getTotals(): StatsEntry[] {
    return Object.entries(this.attr).map(([id, num]) => ({ id: Number(id), num }));
  }

  async getAttrAndCp(): Promise<Totals | undefined> {
    const result = await gameApi.request(GameRoute.connector_roleHandler_getTotalAttr, {});
    if (result.code !== MsgCode.OK) {
      CCError('刷新属性失败:', result);
      return undefined;
    }
    const { attr = {}, fightScore = 0, foreverAttr = '' } = result.data;
    return { attr, fightScore, foreverAttr };
  }

  getStatsData(id: number): number {
    return this.otherstats.find(entry => entry.id === id)?.num ?? 0;
  }

  getStatsList(): StatsEntry[] {
    return this.otherstats;
  }

  getFightScore(): number {
    return this.fightScore;
  }

  setStats(id: number, amount: number): void {
    const entry = this.otherstats.find(entry => entry.id === id);
    if (entry) entry.num += amount;
    else this.otherstats.push({ id, num: amount });
  }

  setStatsList(list: readonly StatsEntry[]): void {
    for (const { id, num } of list) this.setStats(id, num);
    overallEventTarget.emit('AttrChange');
  }

  /** After an upgrade: asks for the new totals soon. The change is only checked for sense. */
  addOrreduce(change: number, showAttr = true): void {
    this.#showsRaised = showAttr;
    if (this.fightScore && this.fightScore + change < 0) {
      CCError('参数错误addOrreduce', change);
      return;
    }
    this.#upgrades++;
    scheduler.add(this, this.#refresh, REFRESH_DELAY);
  }

  async finalyAddOrreduce(): Promise<void> {
    const upgrades = this.#upgrades;
    const totals = await this.getAttrAndCp();
    // A restart may have come meanwhile.
    if (!totals || playerData.attr !== this) return;
    this.#countedUpgrades = upgrades;
    this.takeTotals(totals);
  }

  /** And tells the player what has changed. */
  takeTotals(totals: Totals): void {
    const raised = this.#showsRaised ? this.compareAttr(this.attr, totals.attr) : [];
    this.attr = totals.attr;
    overallEventTarget.emit('AttrChange');
    const before = this.fightScore;
    this.fightScore = totals.fightScore;
    playerData.foreverAttr = totals.foreverAttr;
    this.showAddOrredeEffect(totals.fightScore - before, before, totals.fightScore, raised);
  }

  showAddOrredeEffect(change: number, before: number, now: number, raised: RaisedAttr[]): void {
    if (Math.abs(change) >= 1) {
      const text = (change > 0 ? '+' : '') + changeNumToK(change, 2);
      ports.viewManage.showTips1(before, now, text, change >= 0, raised);
    }
    this.fightScore = now;
    overallEventTarget.emit('AttrChange');
    overallEventTarget.emit('CpChange', now);
  }

  /** Those that the old map holds and that have risen. */
  compareAttr(before: AttrMap, now: AttrMap): RaisedAttr[] {
    return Object.keys(before)
      .map(id => ({ attrId: Number(id), newVal: now[id] ?? 0, oldVal: before[id] ?? 0 }))
      .filter(({ newVal, oldVal }) => newVal > oldVal);
  }

  #refresh = (): void => {
    void this.finalyAddOrreduce();
  };
}
