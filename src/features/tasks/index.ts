import { feature } from '#state/feature';
import { SysCodex } from './sys-codex';
import { TaskApi } from './task-api';

export default feature({
  tables: { sysCodex: SysCodex },
  requests: { taskApi: TaskApi },
});
