import { scheduler } from '#engine/scheduler';
import { CCError } from '#startup/cc-log';
import { DRD } from '../drd';
import { overallEventTarget } from '../overall-event-target';
import { playerData } from '../player-data';
import { type OpenedView, ports } from '../ports';
import { CycleOperType } from '../public-def/counters';
import { type FunctionOpenId, Functions } from '../public-def/functions';
import { TaskConditionType } from '../public-def/tasks';
import { entranceOf } from '../slots/entrances';
import { sysData } from '../sys-data';
import { getSecond } from '../utils/server-time';
import type { Configuration } from './configuration';
import { functionToPrefab, hasScreen, lead, openerOf, openView, viewOf } from './function-screens';
import { isReached } from './open-conditions';
import { type Condition, checkMutilTask } from './task-conditions';

export interface FunctionOpenRow {
  refId: FunctionOpenId;
  name: string;
  /** All must hold. */
  open?: Condition[];
  /** One must hold, unless the first is empty. */
  otherOpen?: Condition[];
  /** 1 when the closed function says why it is closed. */
  show?: number;
  openTips: string;
  /** View key or path of its screen. */
  prefab?: string;
  /** Above 0 in the list of further functions. */
  more?: number;
  /** Activity model that the function belongs to. */
  activityType?: number;
}

/** A button of the home screen, or a group of them. */
export interface EntranceRow {
  id: number;
  name: string;
  icon: string;
  function?: FunctionOpenId;
  /** Shown while one of these runs. */
  activity?: number[];
  /** Gone once all of these are finished. */
  close?: Condition[];
  /** 0 for a group. */
  type?: number;
  /** Id of the entrance it lies under. */
  main?: number;
  /** Order, by the day of the server. */
  weight: [day: number, weight: number][];
}

declare module './configuration' {
  interface Configuration {
    FunctionOpenRef: FunctionOpenRow[];
    mainOpen1Ref: EntranceRow[];
    mainOpen2Ref: EntranceRow[];
    mainOpen3Ref: EntranceRow[];
  }
}

declare module '../sys-data' {
  interface SysData {
    sysFuncOpen: SysFuncOpen;
  }
}

/** Hidden from a host that reviews the game. */
const closeIdInReview: ReadonlySet<number> = new Set([
  Functions.FIRST_CHARGE,
  Functions.GROWTH_PATH,
  Functions.GROWTH_GIFTS,
  Functions.RANK_SPRINT,
  Functions.PRIVILEGE_CARDS,
  Functions.WAR_ORDER,
  Functions.IDLE_REWARDS,
  Functions.SHOP,
  Functions.DAILY_DEAL,
  Functions.SECOND_DAILY_DEAL,
  Functions.LIMITED_OFFERS,
]);

const isNotEmpty = (condition: Condition) => condition.length > 0;

interface Level3View extends OpenedView {
  init(rows: EntranceRow[], selected: EntranceRow): void;
}

/** Which functions are open to the player, why others are not yet, and the screens they lead to. */
export class SysFuncOpen {
  readonly functionToPrefab = functionToPrefab;
  readonly homeViewOtherNodeList: readonly FunctionOpenRow[];
  readonly mainOpen1Ref: readonly EntranceRow[];
  readonly mainOpen2Ref: readonly EntranceRow[];
  readonly mainOpen3Ref: readonly EntranceRow[];
  readonly #rows: ReadonlyMap<number, FunctionOpenRow>;
  /** What the condition that failed last has to say. */
  #pendingTip = '';

  constructor({ FunctionOpenRef, mainOpen1Ref, mainOpen2Ref, mainOpen3Ref }: Configuration) {
    this.#rows = new Map(FunctionOpenRef.map(row => [row.refId, row]));
    this.homeViewOtherNodeList = FunctionOpenRef.filter(({ more = 0 }) => more > 0);
    this.mainOpen1Ref = mainOpen1Ref;
    this.mainOpen2Ref = mainOpen2Ref;
    this.mainOpen3Ref = mainOpen3Ref;
  }

  getFuncOpenCfg(id: number): FunctionOpenRow | undefined {
    return this.#rows.get(id);
  }

  getPrefabName(id: number): string {
    return this.#rows.get(id)?.prefab ?? '';
  }

  // Conditions

  handleOpenType(condition: Condition, kind: number): boolean {
    if (kind === TaskConditionType.value_mainlineTask) return this.#isPastTask(condition[1] ?? 0);
    return isReached(condition, kind);
  }

  IsOpenFunction(id: number, showTip = false): boolean {
    this.#pendingTip = '';
    if (playerData.isReview && closeIdInReview.has(id)) return false;
    const row = this.#rows.get(id);
    if (!row) return false;
    const holds = (condition: Condition) => this.handleOpenType(condition, condition[0]!);
    // All are asked, so that each has its say.
    const all = (row.open ?? []).filter(isNotEmpty).map(holds);
    const others = row.otherOpen?.[0]?.length ? row.otherOpen.filter(isNotEmpty) : [];
    const isOpen = all.every(Boolean) && (others.length === 0 || others.some(holds));
    if (!isOpen && row.show && showTip) this.#tellWhyClosed(row);
    return isOpen;
  }

  #isPastTask(taskId: number): boolean {
    const { role } = playerData;
    const current = role?.getMainTask()?.taskid;
    if (!role || current === undefined) return false;
    if (current > taskId) return true;
    role.needFinishNum = 1;
    const left = role.needFinishNumTask(current, taskId);
    this.#pendingTip = left ? `再完成${left}个任务解锁` : '';
    return false;
  }

  #tellWhyClosed({ openTips }: FunctionOpenRow): void {
    const tip = this.#pendingTip || openTips;
    if (tip) ports.viewManage.showTips(tip);
    this.#pendingTip = '';
  }

  // Entrances of the home screen

  isFuncOpenHomeEnter(id: number): boolean {
    return this.IsOpenFunction(id) && (entranceOf(id).isShown?.(this.#isOver(id)) ?? true);
  }

  /** The time of its button at the first level has come. */
  #isOver(id: number): boolean {
    const end = entranceOf(id).endsAt?.() ?? -1;
    return end >= 0 && end <= getSecond() && this.mainOpen1Ref.some(row => row.function === id);
  }

  /** Whether one of the entrances has something to lead to. */
  checkHomeEnterChildFunctionOpen(rows: readonly EntranceRow[]): boolean {
    const running = playerData.activityData?.activityMap;
    return rows.some(({ function: functionId, activity = [], close = [] }) => {
      if (functionId && !this.isFuncOpenHomeEnter(functionId)) return false;
      // What runs as an activity brings its own screen.
      const isThere =
        activity.length > 0
          ? activity.some(id => running?.has(id))
          : !functionId || this.hasScreen(functionId);
      return isThere && (close.length === 0 || !checkMutilTask(close));
    });
  }

  getHomeEnterLevel2ByType(main: number): EntranceRow[] {
    return this.mainOpen2Ref.filter(row => row.main === main);
  }

  getHomeEnterLevel3ByType(main: number): EntranceRow[] {
    return this.mainOpen3Ref.filter(row => row.main === main);
  }

  // Screens

  /** Path of the view that the function leads to; empty when it takes more than one view. */
  getViewPath(id: number): string {
    return viewOf(id, this.getPrefabName(id));
  }

  /** False if its feature has been taken out, and for functions that only switch something on: nothing may lead there. */
  hasScreen(id: number): boolean {
    return hasScreen(id, this.getPrefabName(id));
  }

  intoFb(id: number): void {
    if (this.isOpenElseTell(id) && modes.has(id)) this.#enter(id);
  }

  /** Opens the screen of a function, or tells why it is closed. Some screens take an argument. */
  goHome(id: number, argument?: unknown): void {
    if (this.isOpenElseTell(id)) this.#enter(id, argument);
  }

  #enter(id: number, argument?: unknown): void {
    const open = openerOf(id);
    if (open) lead(() => open(argument));
    else if (!this.hasScreen(id)) ports.viewManage.showTips('敬请期待');
    else if (this.mainOpen3Ref.some(row => row.function === id)) this.goHomeEnter3View(id);
    else openView(this.getViewPath(id));
  }

  /** Closed functions tell why, also those that show no entrance before. */
  isOpenElseTell(id: number): boolean {
    const row = this.#rows.get(id);
    if (!row) CCError('配置错误', id);
    else if (this.IsOpenFunction(id)) return true;
    else this.#tellWhyClosed(row);
    return false;
  }

  /** False when there is nothing to show. */
  goHomeEnter3View(id: number): boolean {
    const selected = this.mainOpen3Ref.find(row => row.function === id);
    if (playerData.isReview || !selected) return false;
    const rows = this.getHomeEnterLevel3ByType(selected.main ?? 0);
    if (!this.checkHomeEnterChildFunctionOpen(rows)) return false;
    this.openLevel3View(rows, selected);
    return true;
  }

  /** Shows entrances of the third level as pages, one of them in front. */
  openLevel3View(rows: EntranceRow[], selected: EntranceRow): void {
    openView<Level3View>(DRD.viewObject.homeEnterLevel3View, view => view.init(rows, selected));
  }

  /** False when the view is open already. */
  openGuildView(): Promise<boolean> {
    return new Promise(done => {
      if (ports.viewManage.getViewByName('GuildView')) {
        done(false);
        return;
      }
      ports.viewManage.shortLoad(DRD.viewObject.guild_view, view => {
        view.show();
        done(true);
      });
    });
  }

  async openGuildDonateView(): Promise<void> {
    const isNew = await this.openGuildView();
    const donations = playerData.cycle.getCysNum(CycleOperType.Day0_guild_donate);
    const allowed = sysData.sysGuild?.guildParameter.DonationConsumption.length ?? 0;
    if (donations >= allowed) {
      ports.viewManage.showTips('本日捐赠次数已满');
      return;
    }
    const open = () =>
      openView<OpenedView & { init(): void }>(DRD.viewObject.guild_hall_donate, view => view.init());
    // The guild view slides in first.
    if (isNew) scheduler.add(this, open, 0.3);
    else open();
  }

  closeHomeTopView(): void {
    ports.viewManage.closeAllView();
    overallEventTarget.emit('GuideForTittle');
  }

  openSummonUpgradeView(first: unknown, second: unknown): void {
    openView<OpenedView & { initData(first: unknown, second: unknown): void }>(
      DRD.viewObject.SummonUpgradeView,
      view => view.initData(first, second),
    );
  }

  openGameNoticeView(): void {
    ports.viewManage.shortLoad(DRD.viewObject.systemNoticeView, view => {
      view.show();
      view.initView();
    });
  }

  openActivitySailView(): void {
    openView(DRD.viewObject.activitySailView);
  }

  openAttrCompareView(): void {
    openView(DRD.viewObject.attrCompareView);
  }
}

/** All that the list of copies leads to. */
const modes: ReadonlySet<number> = new Set([
  Functions.ARENA,
  Functions.CROSS_ARENA,
  Functions.TOURNAMENT,
  Functions.CROSS_TOURNAMENT,
  Functions.WILD_BOSSES,
  Functions.WING_CHAPTERS,
  Functions.BOX_COPY,
  Functions.DIAMOND_COPY,
  Functions.TEAM_COPY,
  Functions.HALO_COPY,
  Functions.ABYSS,
  Functions.TOWER_DEFENCE,
  Functions.TACTICAL_FAIRIES,
  Functions.ROTATE_TOWER,
  Functions.NIGHT_COPY,
  Functions.TOWER,
]);
