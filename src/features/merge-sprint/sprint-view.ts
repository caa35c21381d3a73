/*
 * Draws the sprint page: a strip of days, a tab each for tasks and gifts, and a track of
 * milestones. The chosen day and tab are the page's own state; progress and what has been taken
 * are read anew from the player's data at each draw. The first refresh that finds a record picks
 * the starting day and tab, and later ones keep them. Taps on rewards go to the server as numbered
 * options, while gifts with a price go through the payment manager.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import { winByOption } from '#features/activities/records';
import { showPrice } from '#features/shop/goods/price-tag';
import { showWay } from '#features/tasks/show-way';
import { CCError } from '#startup/cc-log';
import { MsgCode } from '#startup/game-api';
import { payMgr } from '#startup/payment/pay-mgr';
import { watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { rechargeType } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { TaskState } from '#state/task-progress';
import { showRedPoint } from '#state/utils';
import { ActivityEveryDaySVItem1, inOrder } from '#ui/activities/every-day-item';
import { TimedPage } from '#ui/activities/timed-page';
import { RowList } from '#ui/kit/row-list';
import { Track } from '#ui/kit/track';
import { viewManage } from '#ui/views/view-manage';
import type { SprintGift, SprintTask } from './rows';
import { getServerMergeDay } from './sprint-data';

/**
 * The values match the text that a tab passes to onclickTab, which turns it into a number: "1"
 * opens the gifts.
 */
export const MSSprintViewType = { TASK: 0, GIFT: 1 } as const;
export type MSSprintViewType = (typeof MSSprintViewType)[keyof typeof MSSprintViewType];
const { TASK, GIFT } = MSSprintViewType;

/** The strip of days moves only once there is something to leave behind. */
const START = 0.2;

/** One of the days. */
export class MergeSprintDay extends Component {
  text = ref(Label);
  yes = ref(Node);
  no = ref(Node);
  complete = ref(Node);
  /**
   * Does nothing until #initDayBtn gives the button its day.
   */
  choose: () => void = () => {};

  onclickDayBtn(): void {
    this.choose();
  }
}

/** Tasks and gifts for each day since the servers were merged, and rewards for all tasks together. */
export class ActivityMergeServersSprintView extends TimedPage {
  taskSV = ref(RowList);
  giftSV = ref(RowList);
  dayBtnSV = ref(RowList);
  dayScroll = ref(ScrollView);
  totalTaskReward = ref(Track);
  /** Below the title. */
  motto = ref(Label);
  taskToggle = ref(Toggle);
  giftToggle = ref(Toggle);
  _viewType: MSSprintViewType = TASK;
  /**
   * 0 until the first draw with a record. refresh and updateRedPoint use this to tell whether the
   * page has begun.
   */
  _currDay = 0;

  override init(parentActId: number, actId: number): void {
    super.init(parentActId, actId);
    // The activity must have a configuration, since its name is read without a check.
    const { name, titles = [] } = sysData.sysActivity.activityConfigs.get(actId)!;
    this.title.text = name;
    // The second title stands alone and those after it are joined without a gap, then two spaces
    // part the halves. Empty halves drop out, so no stray spaces remain.
    this.motto.text = [titles[1], titles.slice(2).join('')].filter(Boolean).join('  ');
  }

  override onLoad(): void {
    super.onLoad();
    // Progress can change while the page is open. refresh is a plain method, so it is registered
    // together with the page as its context.
    overallEventTarget.on('TaskUpdate', this.refresh, this);
    watchDots(this, this.updateRedPoint);
  }

  get actId(): number {
    return this._actId;
  }

  get #data() {
    return playerData.actMSSprintData;
  }

  override refresh(): void {
    // The record may not be there yet; without it neither a day nor a tab is chosen.
    if (!this.#data.getSprintData(this._actId)) return;
    if (this._currDay === 0) this.#begin();
    this.refreshMSSprintView();
  }

  /** With the day and the tab where something waits. */
  #begin(): void {
    this._currDay = this.getDeultDay();
    // Tasks go first: the page opens on the gifts if a free one waits and no task can be claimed.
    const hasGiftsOnly =
      this.#data.checkMSSprintGiftRed(this._actId) && !this.#data.checkMSSprintTaskRed(this._actId);
    if (hasGiftsOnly) this._viewType = GIFT;
    // Scheduled and not called at once, because refresh draws the day buttons after #begin has
    // returned.
    this.scheduleOnce(() => this.scrollToCurrDay());
  }

  /**
   * The order matters at the end: updateRedPoint looks up the buttons that #initDayBtn has just
   * laid out.
   */
  refreshMSSprintView(): void {
    (this._viewType === TASK ? this.taskToggle : this.giftToggle).checked = true;
    if (this._viewType === TASK) this.#showTasks();
    else this.#showGifts();
    this.refreshTotalTaskInfo();
    this.#initDayBtn();
    this.updateRedPoint();
  }

  onclickTab(_event: unknown, type: string): void {
    this._viewType = Number(type) as MSSprintViewType;
    this.refreshMSSprintView();
  }

  /**
   * An arrow field, so that it keeps its page when watchDots is handed the bare function.
   */
  updateRedPoint = (): void => {
    // Before the first draw the strip has no buttons on which a point could be put.
    if (this._currDay === 0) return;
    showRedPoint(this.taskToggle.node, this.#data.checkMSSprintTaskRed(this._actId));
    showRedPoint(this.giftToggle.node, this.#data.checkMSSprintGiftRed(this._actId));
    // Buttons are found by position, so the strip must hold one child per day in the order of
    // #days.
    for (const [i, day] of this.#days.entries())
      showRedPoint(this.dayBtnSV.content.children[i]!, this.#isDayRed(day));
  };

  // Days

  get #days(): number[] {
    // Both ends are included: 1 and 5 give five days. A day in between without rows still gets a
    // button.
    const { minDay, maxDay } = sysData.sysActGeneric.getMSSprintCurrGroupDayRange(this.group);
    return Array.from({ length: maxDay - minDay + 1 }, (_, i) => minDay + i);
  }

  /**
   * Follows the open tab, so a point on a day speaks of its tasks or of its gifts, not of both.
   */
  #isDayRed(day: number): boolean {
    if (day > getServerMergeDay(this._actId)) return false;
    return this._viewType === TASK
      ? this.#data.checkMSSprintTaskRed(this._actId, day)
      : this.#data.checkMSSprintGiftRed(this._actId, day);
  }

  /** The first on which something waits or, for tasks, is left to be done. */
  getDeultDay(): number {
    // Tried in turn: a day with a red point, a begun day whose tasks are not all claimed, the
    // first day, and 1 if the group has no days. If day 1 is claimed and day 2 is begun but
    // unfinished, day 2 is chosen.
    const days = this.#days;
    const begun = days.filter(day => day <= getServerMergeDay(this._actId));
    const toDo = begun.find(day => !this.#data.checkTodayNothingCanDo(this._actId, day));
    return days.find(day => this.#isDayRed(day)) ?? toDo ?? days[0] ?? 1;
  }

  /**
   * The mark for a completed day belongs to the task tab and gives way on the chosen day, which
   * shows its own mark instead.
   */
  #initDayBtn(): void {
    this.dayBtnSV.showRows(this.#days, MergeSprintDay, (button, day) => {
      const isChosen = day === this._currDay;
      const isLocked = day > getServerMergeDay(this._actId);
      button.text.text = `第${day}天`;
      button.yes.active = isChosen;
      button.no.active = isLocked;
      button.complete.active =
        this._viewType === TASK &&
        !isChosen &&
        !isLocked &&
        this.#data.checkTodayNothingCanDo(this._actId, day);
      // Set at each draw, so that a tap picks the day which the button shows now.
      button.choose = () => this.onclickDayBtn(day);
    });
  }

  onclickDayBtn(day: number): void {
    if (day === this._currDay) return;
    // On merge day 1 a tap on day 2 shows the hint and leaves the chosen day as it was.
    if (day > getServerMergeDay(this._actId)) {
      viewManage.showTips(`合服天数达到${day}天解锁`);
      return;
    }
    this._currDay = day;
    this.refreshMSSprintView();
    // Another day means other rows, so both lists start from the top. A redraw after a claim does
    // not pass here and leaves the position alone.
    for (const list of [this.taskSV, this.giftSV]) list.scrollToTop();
  }

  scrollToCurrDay(): void {
    // Day 3 of 5 gives a share of 0.6 and so 0.6 of the greatest offset; the last day gives all of
    // it.
    const share = this._currDay / this.#days.length;
    const x = share < START ? 0 : share * this.dayScroll.maxOffset.x;
    this.dayScroll.scrollToOffset({ x, y: 0 });
  }

  // Tasks

  #showTasks(): void {
    const progressOf = (task: SprintTask) => this.#data.getMSSprintTaskProcess(this._actId, task);
    // A task without a row in the table of all tasks has no name or rewards to show and is left
    // out.
    const tasks = this.#data.tasksOf(this._actId, this._currDay).flatMap(task => {
      const row = sysData.sysCodex.findById(task.taskId);
      return row ? { task, row } : [];
    });
    const sorted = inOrder(tasks, ({ task }) => progressOf(task).state);
    this.taskSV.showRows(sorted, ActivityEveryDaySVItem1, (item, { task, row }) => {
      const { state, done, target } = progressOf(task);
      item.setData({
        title: row.name,
        rewards: row.rewards,
        state,
        tips: `${done}/${target}`,
        way: row.gobuttonListid || row.guide ? '前往' : '',
        // A claimable task is claimed; in the other states the tap goes to showWay.
        tapped: () =>
          state === TaskState.claimable
            ? this.taskGetReward(task)
            : showWay(row, () => viewManage.closeAllView()),
      });
    });
  }

  /** The new record draws the page anew. */
  taskGetReward({ taskId }: SprintTask): Promise<unknown> {
    // The option tells the server what the id means: 1 a task, 2 a milestone, 3 a free gift. The
    // field is called taskId for all three.
    return winByOption(this._actId, { opt: 1, taskId });
  }

  /**
   * Counts the tasks of all days begun, so choosing another day does not move the track. Each step
   * shows the first of its rewards.
   */
  refreshTotalTaskInfo(): void {
    const { finish } = this.#data.getAllTaskFinshStatus(this._actId);
    const steps = sysData.sysActGeneric
      .getMSSprintRangeTaskInfo(this.group)
      .map(({ id, condit, rewards }) => ({
        id,
        at: condit,
        reward: rewards[0]!,
        isClaimed: this.#data.getMSSprintTaskAllRewardIsGet(id, this._actId),
      }));
    this.totalTaskReward.show(finish, steps, ({ id }) => this.onclickTotalTaskReward(id));
  }

  onclickTotalTaskReward(milestone: number): Promise<unknown> {
    return winByOption(this._actId, { opt: 2, taskId: milestone });
  }

  // Gifts

  #showGifts(): void {
    // There is no state for gifts of later days, as onclickDayBtn does not open those days.
    const stateOf = ({ id }: SprintGift) =>
      this.#data.isGiftTaken(id, this._actId) ? TaskState.claimed : TaskState.claimable;
    const gifts = inOrder(this.#data.giftsOf(this._actId, this._currDay), stateOf);
    this.giftSV.showRows(gifts, ActivityEveryDaySVItem1, (item, gift) => {
      item.setData({
        title: gift.name,
        rewards: gift.rewards,
        state: stateOf(gift),
        gone: gift.cost > 0 ? '已售罄' : '已领取',
        tapped: () => this.buyGift(gift),
      });
      item.red.active = gift.cost === 0;
      if (gift.cost > 0)
        showPrice({ canMoney: 1, amount: gift.cost, itemId: 0 }, item.priceTxt, item.itemSprites);
    });
  }

  /** What is paid for comes by itself, and counts at the server. */
  buyGift({ id, cost, name }: SprintGift): unknown {
    // A free gift is fetched like a reward. One with a price becomes an order that carries the
    // gift's id and the activity's, with the cost as the price row.
    if (cost === 0) return winByOption(this._actId, { opt: 3, taskId: id });
    const order = { type: rechargeType.task7Gift, typeId: id, typeIdEx: this._actId };
    return payMgr.pay({ ...order, rechargeId: cost, productName: name }, ({ code, msg }) => {
      // A failed payment is logged; on success nothing is left to do here.
      if (code !== MsgCode.OK) CCError('buyGift:', msg);
    });
  }
}
