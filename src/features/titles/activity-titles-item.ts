import { TaskItem } from '../tasks/task-item';

/** One of the tasks of a title. */
export class ActivityTitlesItem extends TaskItem {}
