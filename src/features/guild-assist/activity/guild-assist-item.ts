/*
 * Fills one row of the task list and handles its two buttons. setData keeps the task and the view
 * for the later clicks and derives every visible part from progress, target and isClaimed.
 * Claiming finishes the task, marks it as claimed and emits an event on which the list is drawn
 * again; going to the task closes the view.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { finishTask } from '#features/tasks/finish-task';
import { showWay } from '#features/tasks/show-way';
import type { TaskRow } from '#features/tasks/sys-codex';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { GuildAssistState } from '#state/public-def/guild';
import { changeNumToK, dropItems, showRedPoint } from '#state/utils';
import type { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import { CLAIMED } from '../guild-assist-data';

/** States of a task, as their nodes stand in the row. */
const State = { running: 0, claimable: 1, claimed: 2 } as const;

/** A task that makes the guild active. */
export class GuildAssistItem extends Component {
  label_score = ref(Label);
  label_tit = ref(Label);
  label_bar = ref(Label);
  bar = ref(ProgressBar);
  items = refs(PropItem);
  node_state = refs(Node);
  /** Around a reward that waits. */
  ske = ref(Node);
  /**
   * Set by setData, which has to run before either button is pressed.
   */
  _vo!: TaskRow;
  _view!: ViewObject;

  setData(row: TaskRow, progress: number, target: number, isClaimed: boolean, view: ViewObject): void {
    this._vo = row;
    this._view = view;
    const isDone = progress >= target;
    // Progress comes first: a task short of its target shows as running even if isClaimed is true.
    const state = !isDone ? State.running : isClaimed ? State.claimed : State.claimable;
    this.label_score.text = `活跃积分：${changeNumToK(row.activeCoin ?? 0, 0)}`;
    // Capped at the target, so 12 of 10 reads 10/10.
    this.label_bar.text = `${Math.min(progress, target)}/${target}`;
    // A finished task doesn't divide, so a target of 0 gives a full bar and not NaN.
    this.bar.progress = isDone ? 1 : progress / target;
    this.label_tit.text = row.name;
    for (const [i, node] of this.node_state.entries()) node.active = i === state;
    this.ske.active = state === State.claimable;
    showRedPoint(this.node_state[State.claimable]!, state === State.claimable);
    // Cells beyond the rewards of the task are hidden, and rewards beyond the last cell don't
    // show.
    for (const [i, cell] of this.items.entries()) {
      const reward = row.rewards[i];
      cell.node.active = !!reward;
      if (reward) cell.setData(reward);
    }
  }

  async onClickGift(): Promise<void> {
    const reply = await finishTask(this._vo.taskid);
    if (!reply) return;
    // The status has to stand before the event goes out, so that listeners find the task already
    // claimed.
    playerData.role.setTaskStatus({ [this._vo.taskid]: CLAIMED });
    dropItems(reply.rewards ?? [], this.node, true);
    overallEventTarget.emit('GuildAssistStateChange', { state: GuildAssistState.activity });
  }

  onClickGoto(): void {
    // Held in a constant, so the callback keeps to this view even if setData gives the row another
    // one.
    const view = this._view;
    showWay(this._vo, () => view.viewManage.closeAllView());
    view.close();
  }
}
