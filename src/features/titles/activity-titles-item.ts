import { TaskItem } from '../tasks/task-item';

/** One of the tasks of a title. */
export class ActivityTitlesItem extends TaskItem {
  protected override readonly running = '进行中';
}
