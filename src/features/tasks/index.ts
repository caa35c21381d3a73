// Tasks of the day, the week and the main line. On the screen: 任务.

import { feature } from '#state/feature';
import { Functions } from '#state/public-def/functions';
import { questReds } from './quests';
import { SysCodex } from './sys-codex';
import { TaskApi } from './task-api';

export default feature({
  tables: { sysCodex: SysCodex },
  requests: { taskApi: TaskApi },
  dots: { [Functions.TASKS]: () => Object.values(questReds()).includes(true) },
});
