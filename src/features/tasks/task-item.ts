/*
 * Draws one task from its table row and the status kept in playerData. setData works out state and
 * progress, fills the labels, the bar and the reward, and shows at most one of the nodes for
 * running, claimable and claimed. A tap calls the function handed over with the same data, so the
 * caller decides what it does. Nothing here follows later changes of the status: setData has to
 * run again.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { playerData } from '#state/player-data';
import { TaskConditionType } from '#state/public-def/tasks';
import { TaskState, taskProgress } from '#state/task-progress';
import { changeNumToK } from '#state/utils';
import { PropItem } from '#ui/widgets/prop-item';
import type { TaskRow } from './sys-codex';

/**
 * Running has no entry: its caption comes from the `running` field, which a subclass can override.
 */
const captions = {
  [TaskState.claimable]: '可领取',
  [TaskState.claimed]: '已领取',
};

/** A task with its progress. A tap takes its reward or leads to where it is done. */
export class TaskItem extends Component {
  titLb = ref(Label);
  bar = ref(ProgressBar);
  barTxt = ref(Label);
  item = ref(PropItem);
  /** Their captions are the same; one of them shows. */
  ingNode = ref(Node);
  getNode = ref(Node);
  stateLb = ref(Label);
  getLb = ref(Label);
  maskNode = ref(Node);
  /** Points that it brings. */
  points = optional(Label);
  /** On its button as long as there is something left to do. */
  protected readonly running: string = '前往';
  #tapped: () => unknown = () => {};

  setData(task: TaskRow, tapped: () => unknown): void {
    this.#tapped = tapped;
    const { taskid, name, eventConfig, rewards, activeCoin = 0, gobuttonListid, guide } = task;
    const { state, done, target } = taskProgress(task, playerData.role.getTaskStatus(taskid));
    const isScore = eventConfig[0] === TaskConditionType.value_fightScore;
    const text = (value: number) => (isScore ? changeNumToK(value, 1) : `${value}`);
    this.titLb.text = name;
    this.barTxt.text = `${text(done)}/${text(target)}`;
    // A target of 0 shows a full bar instead of dividing by zero.
    this.bar.progress = target > 0 ? done / target : 1;
    // The first reward alone is shown; a task without any gives item 0 and amount 0.
    const [itemId = 0, amount = 0] = rewards[0] ?? [];
    this.item.setData({ itemId, amount });
    if (this.points) this.points.text = activeCoin > 0 ? `活跃度+${activeCoin}` : '';
    const caption = state === TaskState.running ? this.running : captions[state];
    this.stateLb.text = caption;
    this.getLb.text = caption;
    // A running task with neither a function nor a guide to lead to shows no button.
    this.ingNode.active = state === TaskState.running && !!(gobuttonListid || guide);
    this.getNode.active = state === TaskState.claimable;
    this.maskNode.active = state === TaskState.claimed;
  }

  onClickBtn(): unknown {
    return this.#tapped();
  }
}
