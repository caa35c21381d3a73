import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { playerData } from '#state/player-data';
import { TaskConditionType } from '#state/public-def/tasks';
import { TaskState, taskProgress } from '#state/task-progress';
import { changeNumToK } from '#state/utils';
import { PropItem } from '#ui/widgets/prop-item';
import type { TaskRow } from '../tasks/sys-codex';

const captions = {
  [TaskState.running]: '前往',
  [TaskState.claimable]: '可领取',
  [TaskState.claimed]: '已领取',
};

/** One of the tasks of a title. A tap takes its reward or leads to where it is done. */
export class ActivityTitlesItem extends Component {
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
  #tapped: () => void = () => {};

  setData(task: TaskRow, tapped: () => void): void {
    this.#tapped = tapped;
    const { taskid, name, eventConfig, rewards } = task;
    const { state, done, target } = taskProgress(task, playerData.role.getTaskStatus(taskid));
    const isScore = eventConfig[0] === TaskConditionType.value_fightScore;
    const text = (value: number) => (isScore ? changeNumToK(value, 1) : `${value}`);
    this.titLb.text = name;
    this.barTxt.text = `${text(done)}/${text(target)}`;
    this.bar.progress = target > 0 ? done / target : 1;
    const [itemId = 0, amount = 0] = rewards[0] ?? [];
    this.item.setData({ itemId, amount });
    this.stateLb.text = captions[state];
    this.getLb.text = captions[state];
    this.ingNode.active = state === TaskState.running;
    this.getNode.active = state === TaskState.claimable;
    this.maskNode.active = state === TaskState.claimed;
  }

  onClickBtn(): void {
    this.#tapped();
  }
}
