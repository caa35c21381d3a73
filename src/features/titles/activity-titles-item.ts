import { setNodeGray } from '#state/utils';
import type { TaskRow } from '../tasks/sys-codex';
import { TaskItem } from '../tasks/task-item';

/** One of the tasks of a title. */
export class ActivityTitlesItem extends TaskItem {
  protected override readonly running = '进行中';

  override setData(task: TaskRow, tapped: () => unknown): void {
    super.setData(task, tapped);
    // The button also tells the state of tasks that lead nowhere; then it is grey.
    this.ingNode.active = !this.getNode.active;
    setNodeGray(this.ingNode, this.maskNode.active || !task.gobuttonListid);
  }
}
