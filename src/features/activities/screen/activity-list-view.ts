import { resources } from '#engine/bundles';
import type { Component } from '#engine/component';
import { guarded } from '#engine/errors';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { type Activity, activityKind, renewActivity } from '#state/activities';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { ActivityViewObject } from '#ui/activities/activity-view-object';
import { SideList } from '#ui/home/side/entry-rail';
import { activityAround, isEmpty } from '../activity-list-data';
import { openOnce } from '../open-once';
import { ActivityEnterItem, openActivity } from './activity-enter-item';
import { openAlone } from './agg-activity-container-view';
import { activitySEnterModel, SecondEnterItem } from './second-enter-item';

/** Seconds from the news that an activity may have opened to the question. */
const REQUEST_DELAY = 3;

/** They change what the server keeps of the player in activities, and it doesn't tell. */
const changes = [
  'updateDayAlarmClock',
  'CareerChangeSuccessCallBack',
  'RechargeSuccess',
  'RechargeSuccessReissue',
  'UsingCouponSuccess',
] as const;

/** For those that come before all others. */
const FIRST = -1000;

/** It stays as long as any other of its sort is there. */
const LASTING_ENTRANCE = 1;

/** The fixed buttons and those of all activities that run, in the order that the tables give them. */
export class ActivityListView extends SideList {
  /** Six, and the button for the others. */
  override most = 7;
  override newsFirst = false;
  activityEnterItem = ref(Prefab);
  secondEnterItem = ref(Prefab);
  readonly #buttons = new Map<number, Component>();
  /** Open by their conditions though the server does not list them. */
  #askedFor: ReadonlySet<number> = new Set();
  #request: Promise<void> | null = null;
  /** The question comes in a moment: further news must not put it off. */
  #isAboutToAsk = false;
  /** Of this login, as is the home screen. */
  #data = playerData.activityData;

  override onLoad(): void {
    super.onLoad();
    for (const entry of this.entries) {
      const row = sysData.sysActivity.mainFunctionOpenMap.get(entry.name);
      if (row) entry.priority = row.height;
    }
    this.#data.activityListView = this;
    this.schedule(this.#lookAtClock, 1);
    const on = overallEventTarget.onFor(this);
    for (const event of ['DayAlarmClock', 'StagePass', 'LevelUp'] as const) on(event, this.checkActivityList);
    for (const event of changes) on(event, this.#renew);
    on('UpdateRedPoint', ({ type, actId = 0, red, redPoint }) => {
      const activity = type === RedPointType.activity && this.#data.activityMap.get(actId);
      if (activity) activity.redPoint = red || redPoint ? 1 : 0;
    });
  }

  override onDestroy(): void {
    this.#data.activityListView = null;
  }

  // The list

  /** Whoever asks while a request is under way waits for the same answer. */
  override requestActivityList(): Promise<void> {
    this.#request ??= this.#rebuild().finally(() => {
      this.#request = null;
    });
    return this.#request;
  }

  /** After a lost connection: all records are fetched anew. */
  async comeBack(): Promise<void> {
    await this.#request;
    this.#data.forget();
    if (this.valid) await this.requestActivityList();
  }

  requestActivityListDelay(): void {
    if (this.#isAboutToAsk) return;
    this.#isAboutToAsk = true;
    this.scheduleOnce(this.#ask, REQUEST_DELAY);
  }

  #ask = (): void => {
    this.#isAboutToAsk = false;
    void this.requestActivityList();
  };

  async #rebuild(): Promise<void> {
    if (playerData.isReview) return;
    const reply = await gameApi.ask(GameRoute.connector_gActivityHandler_onActivityList, {});
    if (!this.valid) return;
    if (!reply) {
      // What is there stays meanwhile.
      this.requestActivityListDelay();
      return;
    }
    const list = reply.list ?? [];
    const hasChanged = this.#data.checkActivityChange(list);
    const begun = hasChanged ? this.#data.replace(list) : [];
    this.#askedFor = new Set(openUnlisted());
    if (!hasChanged) return;
    for (const activity of begun)
      guarded('activity', () => activityKind(activity.actType)?.begin?.(activity));
    this.#showButtons();
    openOnce(begun, this.#buttons);
  }

  /** Something may have opened by what the player has done. */
  checkActivityList = (): void => {
    if (openUnlisted().some(id => !this.#askedFor.has(id))) this.requestActivityListDelay();
  };

  #renew = (): void => {
    // The midnight that brings news also ends some.
    for (const { actId, closeTime } of this.#data.activityMap.values())
      if (closeTime > getSecond()) renewActivity(actId);
  };

  #lookAtClock = (): void => {
    if (getSecond() < this.#data.nextChange) return;
    this.#data.endOld();
    this.#showButtons();
    this.requestActivityListDelay();
  };

  // Buttons

  #showButtons(): void {
    const running = [...this.#data.activityMap.values()].filter(hasButton);
    const groups = secondRows();
    const left = new Set([...running.map(({ actId }) => actId), ...groups.map(({ id }) => -id)]);
    for (const [id, button] of this.#buttons) {
      if (left.has(id)) continue;
      this.#buttons.delete(id);
      button.node.destroy();
    }
    for (const activity of running) {
      const { height } = sysData.sysActivity.activityConfigs.get(activity.actId)!;
      const comesFirst = activityKind(activity.actType)?.button?.comesFirst?.(activity);
      const rank = height + (comesFirst ? FIRST : 0);
      this.#button(activity.actId, this.activityEnterItem, ActivityEnterItem, rank).init(activity);
    }
    for (const row of groups)
      this.#button(-row.id, this.secondEnterItem, SecondEnterItem, row.height).init(row);
    tellRed(RedPointType.shop, RedPointType.activity);
    overallEventTarget.emit('HomeEnterUpdate');
  }

  /** The button that is there, or a new one. */
  #button<Item extends Component>(id: number, prefab: Prefab, type: new () => Item, rank: number): Item {
    const known = this.#buttons.get(id);
    if (known instanceof type) return known;
    const node = instantiate(prefab);
    node.name = `activity_list_${id}`;
    this.addEntry(node, rank);
    const item = node.getComponent(type)!;
    this.#buttons.set(id, item);
    return item;
  }

  override closeActivity(activityId: number): void {
    this.#buttons.get(activityId)?.node.destroy();
    this.#buttons.delete(activityId);
  }

  /** Goes to an activity that may be gathered by another one. */
  gotoPage(activityId: number): Promise<void> {
    const around = activityAround(activityId);
    return around ? this.gotoActivity(around, activityId) : this.gotoActivity(activityId);
  }

  /** Shows an activity wherever it has its place, and in a view of several the one that is asked for. */
  async gotoActivity(activityId: number, subActivityId?: number): Promise<void> {
    const { sysFuncOpen } = sysData;
    const activity = this.#data.activityMap.get(activityId);
    if (!activity) return;
    const entrance = sysFuncOpen.mainOpen3Ref.find(({ activity }) => activity?.includes(activityId));
    const { view: own, page } = activityKind(activity.actType) ?? {};
    if (entrance) {
      sysFuncOpen.openLevel3View(sysFuncOpen.getHomeEnterLevel3ByType(entrance.main ?? 0), entrance);
    } else if (own) {
      const view = await openActivity(activityId, this.#buttons.get(activityId));
      if (subActivityId && view instanceof ActivityViewObject) view.changeToSubActivity(subActivityId);
    } else if (page) openAlone(activityId);
  }
}

/** Of activities that have a screen here and that the player may open now. */
function openUnlisted(): number[] {
  const { sysActivity } = sysData;
  return [...sysActivity.activityConfigs.values()]
    .filter(({ id, modelId }) => activityKind(modelId) && !playerData.activityData.activityMap.has(id))
    .filter(({ id }) => sysActivity.checkActivityCondition(id) && sysActivity.checkActivityOpenStatus(id))
    .map(({ id }) => id);
}

/** Others show in a view that gathers them. */
function hasButton(activity: Activity): boolean {
  const { actId, actType } = activity;
  const isGathered =
    activityAround(actId) !== undefined ||
    [...sysData.sysActivity.activitySEnterConfigs.values()].some(({ activities }) =>
      activities.includes(actId),
    );
  const { view, button } = activityKind(actType) ?? {};
  return !!view && !button?.isFixed && !isGathered && !isEmpty(activity);
}

/** Buttons that stand for several activities, as far as their views are there. */
function secondRows() {
  const rows = [...sysData.sysActivity.activitySEnterConfigs.values()].filter(({ id }) =>
    resources.has('prefab', activitySEnterModel[id]?.view ?? ''),
  );
  const isRunning = (id: number) => playerData.activityData.activityMap.has(id);
  const shown = rows.filter(({ activities }) => activities.some(isRunning));
  return shown.length > 0 ? rows.filter(row => row.id === LASTING_ENTRANCE || shown.includes(row)) : [];
}
