/*
 * Shows the growth path one week at a time: seven day buttons, a list of tasks or gifts for the
 * chosen day, and a track of rewards for finished tasks. The view creates nothing itself but hands
 * over to the page, which reads from it where to start. The page keeps the week, the chosen button
 * and the kind of list, and draws anew when events tell of changed progress, gifts, dots or a new
 * day. The week is fixed at opening, even if the next one begins meanwhile.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { ScrollView } from '#engine/ui/scroll-view';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { cvSdk } from '#startup/platform/cv-sdk';
import { tellRed, watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { TaskState } from '#state/task-progress';
import {
  getNextSomeDay,
  getSecond,
  getServerOpenDay,
  putLast,
  showCommonReward,
  showRedPoint,
} from '#state/utils';
import { countDown } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { Track } from '#ui/kit/track';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { ActivityGrowthPathSVItem } from './growth-item';
import { fetchGrowth, isSoldOut, stateOf } from './progress';
import type { GrowthStageRow } from './rows';
import { finishedGrowthTasks, hasGrowthGift, hasGrowthTask, mondayOf } from './week';

/**
 * None is only the state before the first switch. The tabs send 1 and 2 as text.
 */
export const PageType = { None: 0, Task: 1, Gift: 2 } as const;
export type PageType = (typeof PageType)[keyof typeof PageType];

const WEEK = 7;
const STAGES = 5;
/** From this day of a week on, today's button would be out of sight. */
const FIRST_HIDDEN = 5;
/** How far the line under the buttons goes, by the day of the week. */
const dayProgress = [0, 0.15, 0.35, 0.5, 0.65, 0.8, 1];
/** Of the first week, and of what follows. */
const FUNDS = [20_001, 20_002] as const;

/**
 * What can be claimed comes first, what is done with comes last.
 */
const order: readonly number[] = [TaskState.claimable, TaskState.running, TaskState.claimed];

/** The button of a day. */
export class GrowthPathDay extends Component {
  default = ref(Node);
  yes = ref(Node);
  no = ref(Node);
  complete = ref(Node);
  texts = refs(Label);

  set look(look: 'default' | 'yes' | 'no' | 'complete') {
    // Exactly one of the four nodes is active after this, so the looks never overlap.
    for (const name of ['default', 'yes', 'no', 'complete'] as const) this[name].active = name === look;
  }
}

/** The first weeks of a new server: tasks and gifts of each day, and rewards for many finished tasks. */
export class GrowthPathPage extends Component {
  dayScroll = ref(ScrollView);
  days = refs(GrowthPathDay);
  dayBar = ref(ProgressBar);
  track = ref(Track);
  taskList = ref(RowList);
  giftList = ref(RowList);
  timeTxt = ref(Label);
  fundBtn = ref(Node);
  /** The view around it. */
  view!: ActivityGrowthPathView;
  /** The first day of the week that is shown; it stays while the view is open. */
  #monday = 1;
  /** The chosen button, from 0. */
  #selected = 0;
  /**
   * None differs from every real page, so the first switch in init is carried out in full.
   */
  #page: PageType = PageType.None;
  /**
   * The day each list was last filled for. 0 is no day, so the first request always fills it.
   */
  #taskDay = 0;
  #giftDay = 0;

  init(view: ActivityGrowthPathView): void {
    this.view = view;
    const today = getServerOpenDay();
    this.#monday = mondayOf(today);
    // The index runs from 0 on the first day of the week to 6 on the last.
    this.dayBar.progress = dayProgress[today - this.#monday]!;
    this.#selected = view.firstDay - this.#monday;
    // From the fifth button on the row is scrolled to its end, not at once but by the scheduler.
    if (this.#selected + 1 >= FIRST_HIDDEN) this.scheduleOnce(() => this.dayScroll.scrollToRight());
    for (const [i, { texts }] of this.days.entries())
      for (const label of texts) label.text = `第${this.#monday + i}天`;
    this.#switchPage(view.firstPage, view.firstDay);
    this.#showDays();
    this.#refreshRedPoints();
    this.#refreshRewards();
    this.#showFund();
    // The listeners are set before fetchGrowth is called, so that no refresh that follows from it
    // is missed.
    const on = overallEventTarget.onFor(this);
    on('ActivityGrowthRefreshTasks', this.#refreshTasksScrollView);
    on('ActivityGrowthRefreshGifts', this.#refreshGiftScrollView);
    on('ActivityGrowthRefreshReddot', this.#refreshRedPoints);
    watchDots(this, () => this.#showFund());
    on('ActivityGrowthClosed', () => this.view.close());
    on('DayAlarmClock', this.#dayChanged);
    void fetchGrowth();
    // Never 0 while the path goes on: after the first week the view stays open.
    const left = () => {
      // The remainder is the number of days left in the current week: on day 3 of 14, 11 % 7 = 4,
      // and on day 7 it is 0. One more leads to the start of the day after the week.
      const daysLeft = (sysData.sysOpenActivity.totalDayNum - getServerOpenDay()) % WEEK;
      return getNextSomeDay(daysLeft + 1) - getSecond();
    };
    countDown(this.timeTxt, left, '', () => this.view.close());
  }

  // What the player chooses

  onSwtichDays(_event: unknown, button: string): void {
    const index = Number(button) - 1;
    if (index === this.#selected) return;
    const day = this.#monday + index;
    const ahead = day - getServerOpenDay();
    // Days to come cannot be chosen; the tip says how many days are missing, and the selection
    // stays as it was.
    if (ahead > 0) {
      cvSdk.showTips(`${ahead}天后开启`);
      return;
    }
    this.#selected = index;
    const isTasks = this.#page === PageType.Task;
    // Only the visible list is filled. The hidden one still holds its old day and catches up when
    // the page is switched.
    if (isTasks) this.#showTasksOf(day);
    else this.#showGiftsOf(day);
    (isTasks ? this.taskList : this.giftList).scrollToTop();
    // Needed for gifts, whose list does not draw the day buttons again as the task list does.
    this.#showDays();
  }

  showPage(page: PageType): void {
    // Passes the chosen day along, since the other list may have been filled for an earlier one.
    this.#switchPage(page, this.#monday + this.#selected);
    this.#showDays();
  }

  onClickFundCB(): void {
    sysData.sysFuncOpen.goHome(Functions.GROWTH_FUND, this.#fund);
  }

  #switchPage(page: PageType, day: number): void {
    if (page === this.#page) return;
    const isTasks = page === PageType.Task;
    this.taskList.node.active = isTasks;
    this.giftList.node.active = !isTasks;
    // Must be set before the list is filled: the task list also redraws the day buttons, which
    // look at the page to decide whether a day is complete.
    this.#page = page;
    if (isTasks) this.#showTasksOf(day);
    else this.#showGiftsOf(day);
    // The dots of the days stand for tasks on one page and for gifts on the other.
    this.#refreshDayRedPoints();
  }

  // Lists

  #showTasksOf(day: number): void {
    // Saves filling the list again for the same day. Changes in progress come by event, which
    // calls the refresh directly and so passes by this check.
    if (day === this.#taskDay) return;
    this.#taskDay = day;
    this.#refreshTasksScrollView();
  }

  /**
   * An arrow function in a field, so that it keeps its object when it is handed over as a
   * listener.
   */
  #refreshTasksScrollView = (): void => {
    const rows = sysData.sysOpenActivity.dayToActivityTask.get(this.#taskDay) ?? [];
    // Goes through the rows once for each state, which keeps the table's order within a state. A
    // task in none of the three states would not be shown.
    const sorted = order.flatMap(state => rows.filter(({ taskId }) => stateOf(taskId) === state));
    this.taskList.showRows(sorted, ActivityGrowthPathSVItem, (item, row) => item.refreshTask(row));
    // A changed task may also move the track and complete a day, so both are drawn again.
    this.#refreshRewards();
    this.#showDays();
  };

  #showGiftsOf(day: number): void {
    if (day === this.#giftDay) return;
    this.#giftDay = day;
    this.#refreshGiftScrollView();
  }

  #refreshGiftScrollView = (): void => {
    const rows = sysData.sysOpenActivity.getActivityGiftListByDay(this.#giftDay);
    // Sold-out gifts go to the end, and the others stay in front.
    const sorted = putLast(rows, isSoldOut);
    this.giftList.showRows(sorted, ActivityGrowthPathSVItem, (item, row) => item.refreshGift(row));
  };

  // Days

  #showDays(): void {
    // As an index like those of the buttons. If the next week has begun with the view open, it is
    // 7 or more, and all buttons count as reached.
    const today = getServerOpenDay() - this.#monday;
    for (const [i, day] of this.days.entries()) {
      // The order matters: a day to come is locked even if it is the selected one, and the
      // selected one never looks complete.
      if (i > today) day.look = 'no';
      else if (i === this.#selected) day.look = 'yes';
      else {
        const isDone = this.#page === PageType.Task && this.checkTodayTaskNothingCanDo(i + 1);
        day.look = isDone ? 'complete' : 'default';
      }
    }
  }

  /** All rewards of the day behind a button, from 1, are taken. */
  checkTodayTaskNothingCanDo(button: number): boolean {
    // Button 1 is the first day of the shown week. A day without tasks counts as done, because
    // every is true for an empty list.
    const rows = sysData.sysOpenActivity.dayToActivityTask.get(this.#monday + button - 1) ?? [];
    return rows.every(({ taskId }) => stateOf(taskId) === TaskState.claimed);
  }

  #refreshRedPoints = (): void => {
    // Days to come are left out, so that a tab does not show a dot for something that cannot be
    // opened yet.
    const reached = this.days.map((_, i) => this.#monday + i).filter(day => day <= getServerOpenDay());
    showRedPoint(this.view.taskTab, reached.some(hasGrowthTask));
    showRedPoint(this.view.giftTab, reached.some(hasGrowthGift));
    this.#refreshDayRedPoints();
  };

  #refreshDayRedPoints(): void {
    const waits = this.#page === PageType.Task ? hasGrowthTask : hasGrowthGift;
    for (const [i, { node }] of this.days.entries()) {
      const day = this.#monday + i;
      showRedPoint(node, day <= getServerOpenDay() && waits(day));
    }
  }

  #dayChanged = (): void => {
    const today = getServerOpenDay();
    // After the last day of the path there is nothing more to show.
    if (today > sysData.sysOpenActivity.totalDayNum) {
      this.view.close();
      return;
    }
    // Reckoned from the week of today, not from the shown one: on day 8, with the first week still
    // open, the shown one would give index 7, past the end of dayProgress.
    this.dayBar.progress = dayProgress[today - mondayOf(today)]!;
    this.#showDays();
    this.#refreshRedPoints();
  };

  // Rewards for many tasks

  #refreshRewards(): void {
    // Five rows belong to each week: the first week starts at row 0, the second, whose first day
    // is 8, at 5 * 7 / 7 = 5. This relies on the table being in order of its ids.
    const first = (STAGES * (this.#monday - 1)) / WEEK;
    const stages = sysData.sysOpenActivity.openActivityRewardRef.slice(first, first + STAGES);
    // Stops at the last day of the shown week. On day 9, with the first week still open, tasks
    // count up to day 7 only.
    const finished = finishedGrowthTasks(Math.min(getServerOpenDay(), this.#monday + WEEK - 1));
    const steps = stages.map(row => ({
      row,
      at: row.condit,
      reward: row.rewards[0]!,
      isClaimed: playerData.chongchiRewards.includes(row.id),
    }));
    this.track.show(finished, steps, ({ row }) => this.#claimStage(row));
  }

  async #claimStage({ id }: GrowthStageRow): Promise<void> {
    const reply = await gameApi.askOnce(GameRoute.connector_giftPackHandler_getMaxReward, { uid: id });
    if (!reply) return;
    void playerData.bag.resultData(reply.rewards);
    // Noted before the track is drawn again, which looks here for what is claimed.
    playerData.chongchiRewards.push(id);
    showCommonReward(reply.rewards ?? []);
    // The view may have closed while the answer was on its way. The goods and the dot are seen to
    // in any case, the track only if the page still exists.
    if (this.valid) this.#refreshRewards();
    tellRed(RedPointType.kaifu);
  }

  // The fund

  get #fund(): number {
    // Worked out at each use, so the button leads to the second fund from day 8 on, even in a view
    // opened before.
    return FUNDS[getServerOpenDay() <= WEEK ? 0 : 1];
  }

  #showFund(): void {
    const { sysFuncOpen } = sysData;
    // The fund must be open for the player and also have a screen to go to.
    const isThere =
      sysFuncOpen.IsOpenFunction(Functions.GROWTH_FUND) && sysFuncOpen.hasScreen(Functions.GROWTH_FUND);
    const isRed = playerData.activityRechargeData.checkFundRed(this.#fund);
    this.fundBtn.active = isThere;
    showRedPoint(this.fundBtn, isRed, 1.25, { x: 47, y: 47 });
    const { fundTab } = this.view;
    // The tab is optional, so a layout without one has just the button on the page.
    if (!fundTab) return;
    fundTab.active = isThere;
    showRedPoint(fundTab, isRed);
  }
}

/** From the button of the home screen, with tabs for all that belongs to the path. */
export class ActivityGrowthPathView extends HalfFullScreenView {
  page = ref(GrowthPathPage);
  taskTab = optional(Node);
  giftTab = optional(Node);
  fundTab = optional(Node);

  /**
   * Read by the page's init together with firstDay. Subclasses change where the view starts by
   * overriding these two.
   */
  get firstPage(): PageType {
    return PageType.Task;
  }
  get firstDay(): number {
    return getServerOpenDay();
  }

  override getViewName(): string {
    return 'ActivityGrowthPathView';
  }

  override onLoad(): void {
    // The page needs the view for its starting point, its tabs and for closing, so it gets the
    // whole view.
    this.page.init(this);
  }

  onSwtichPages(_event: unknown, page: string): void {
    this.page.showPage(Number(page) as PageType);
  }

  onClickFundCB(): void {
    this.page.onClickFundCB();
  }
}

/** The same from the entrance of the tasks. */
export class ActivityGrowthPathKaiFuView extends ActivityGrowthPathView {
  override getViewName(): string {
    return 'ActivityGrowthPathKaiFuView';
  }
}

/** The same from the entrance of the gifts. */
export class ActivityGrowthPathGiftView extends ActivityGrowthPathView {
  override get firstPage(): PageType {
    return PageType.Gift;
  }
  /** A mini-game advertises the gifts of the third day. */
  override get firstDay(): number {
    const fromMiniGame = this.viewManage?.getViewByName('TFInfoMainView');
    // In the second week the third day is 8 + 2 = 10. Without the mini-game the view starts with
    // today.
    return fromMiniGame ? mondayOf(getServerOpenDay()) + 2 : getServerOpenDay();
  }
  override getViewName(): string {
    return 'ActivityGrowthPathGiftView';
  }
}
