/*
 * Lists the online tasks, shows today's time online on a clock face and counts down to the end of
 * the day. init draws all of it from the player's data, and the events, refresh and a successful
 * claim all lead back to it. A row keeps its task and view, and passes a click on to getReward
 * there.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { finishTask } from '#features/tasks/finish-task';
import type { TaskRow } from '#features/tasks/sys-codex';
import { dayNumber, dayStart } from '#startup/game-calendar';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { RedPointType } from '#state/public-def/red-points';
import { getSecond, showCommonReward } from '#state/utils';
import { askToClose } from '#ui/activities/activity-page';
import { RewardLeaf } from '#ui/activities/reward-leaf';
import { countDown } from '#ui/kit/count-down';
import { showRows } from '#ui/kit/row-list';
import { HomeEnterViewObject } from '#ui/views/home-enter-view-object';
import { onlineTasks, stateOf } from './online-tasks';

/** So many minutes online, and what they bring. */
export class OnlineRewardItem extends RewardLeaf {
  #task!: TaskRow;
  #view!: OnlineRewardView;

  init(task: TaskRow, view: OnlineRewardView): void {
    this.#task = task;
    this.#view = view;
    this.draw(task.name, task.rewards, stateOf(task));
  }

  onclickGetReward(): Promise<void> {
    return this.#view.getReward(this.#task);
  }
}

/** Rewards for the time spent in the game today. */
export class OnlineRewardView extends HomeEnterViewObject {
  timeTxt = ref(Label);
  tasks = ref(Node);
  item = ref(Prefab);
  /** They show how long the player has been here today. */
  hourHand = ref(Node);
  minuteHand = ref(Node);

  override start(): void {
    for (const event of ['OnlineTimeUpdate', 'updateDayAlarmClock'] as const)
      overallEventTarget.on(event, this.init, this);
  }

  override init(): void {
    showRows(this.tasks, this.item, onlineTasks(), OnlineRewardItem, (row, task) => row.init(task, this));
    this.#turnHands();
    this.countDownOnlineRewardTimer();
  }

  #turnHands(): void {
    // Counted in seconds. 5400 of them are 1.5 hours: the hour hand turns by -45 degrees, and the
    // minute hand, which takes only the part after the full hour, by -180.
    const hours = playerData.cycle.getCysNum(CycleOperType.Day0_onlineSec) / 3600;
    this.hourHand.angle = -30 * hours;
    this.minuteHand.angle = -360 * (hours % 1);
  }

  override refresh(): void {
    this.init();
  }

  countDownOnlineRewardTimer(): void {
    // Fixed when the countdown starts, while the time left is asked anew; init has to run again
    // for the next day's end.
    const midnight = dayStart(dayNumber(getSecond()) + 1);
    countDown(
      this.timeTxt,
      () => midnight - getSecond(),
      '活动倒计时:',
      () => askToClose(this._homeEnterView ?? this),
    );
  }

  async getReward({ taskid }: TaskRow): Promise<void> {
    const reply = await finishTask(taskid);
    if (!reply) return;
    showCommonReward(reply.rewards ?? []);
    tellRed(RedPointType.onlineReward);
    // The reward is shown even if the view was closed during the request, but its rows can be
    // drawn again only while it exists.
    if (this.valid) this.init();
  }
}
