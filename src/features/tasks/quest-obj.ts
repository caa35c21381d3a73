import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import type { EventPayloads } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { TaskState } from '#state/task-progress';
import { showCommonReward } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { Track, type TrackStep } from '#ui/kit/track';
import { finishTask } from './finish-task';
import type { QuestView } from './quest-view';
import { currentAchievements, inOrder, type Round, rounds, rowsOf, stateOf } from './quests';
import { showWay } from './show-way';
import type { TaskRow } from './sys-codex';
import { TaskItem } from './task-item';

/** Points of a day that fill its bar. */
const ALL_POINTS = 100;

export class QuestViewItem extends TaskItem {}

/** A list of tasks, which knows the view that it lies in. */
abstract class QuestList extends Component {
  content = ref(RowList);
  questView: QuestView | null = null;
  #shown: readonly TaskRow[] = [];

  protected abstract tasks(): readonly TaskRow[];

  override onLoad(): void {
    overallEventTarget.on('updateDayAlarmClock', this.init, this);
    overallEventTarget.on('TaskUpdate', this.onTaskUpdate, this);
  }

  override onEnable(): void {
    this.init();
  }

  init(): void {
    this.#shown = inOrder(this.tasks());
    this.#showRows();
  }

  #showRows(): void {
    this.content.showRows(this.#shown, QuestViewItem, (row, task) =>
      row.setData(task, () => this.#tapped(task)),
    );
    this.questView?.isBtnRed();
  }

  /** Rows keep their places, so that none slips from under the player's finger. */
  protected onTaskUpdate(_update?: EventPayloads['TaskUpdate'][0]): void {
    this.#showRows();
  }

  async #tapped(task: TaskRow): Promise<void> {
    const state = stateOf(task);
    if (state === TaskState.claimable) await this.claim(task.taskid);
    if (state === TaskState.running) showWay(task, () => this.questView?.close());
  }

  protected async claim(taskId: number): Promise<void> {
    const reply = await finishTask(taskId);
    if (!reply) return;
    showCommonReward(reply.rewards ?? []);
    if (this.valid) this.init();
  }
}

/** Tasks of a day, with chests for the points that they bring. */
export class QuestObj extends QuestList {
  track = ref(Track);
  protected readonly round: Round = rounds.day;

  protected override tasks(): readonly TaskRow[] {
    return rowsOf(this.round.tasks);
  }

  override init(): void {
    super.init();
    this.initTopNode();
  }

  initTopNode(): void {
    const { points: counted, chests } = this.round;
    const points = playerData.role.getTaskConditions(counted);
    const steps = rowsOf(chests).map(stepOf);
    this.track.show(points, steps, ({ taskId }) => this.claim(taskId));
    this.track.bar.progress = Math.min(1, this.share(points, steps));
  }

  /** How much of the bar is full; it ends at 1. */
  protected share(points: number, _steps: readonly TrackStep[]): number {
    return points / ALL_POINTS;
  }

  protected override onTaskUpdate(update?: EventPayloads['TaskUpdate'][0]): void {
    super.onTaskUpdate(update);
    if (update?.conditionRecord) this.initTopNode();
  }
}

function stepOf(chest: TaskRow): TrackStep & { taskId: number } {
  const { taskid, eventConfig, rewards } = chest;
  const isClaimed = stateOf(chest) === TaskState.claimed;
  return { taskId: taskid, at: eventConfig.at(-1) ?? 0, reward: rewards[0] ?? [0, 0], isClaimed };
}

export class QuestObjWeek extends QuestObj {
  protected override readonly round = rounds.week;

  /** Each chest stands at the end of an equal part of the bar. */
  protected override share(points: number, steps: readonly TrackStep[]): number {
    const last = Math.max(
      0,
      steps.findLastIndex(({ at }) => at <= points),
    );
    const { at = 0 } = steps[last] ?? {};
    return at > 0 ? ((last + 1) / steps.length) * (points / at) : 0;
  }
}

/** What the player has achieved in the whole game, one of each kind at a time. */
export class QuestObjAchievement extends QuestList {
  protected override tasks(): TaskRow[] {
    return currentAchievements();
  }
}
