import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { StageApi } from './main-line/stage-api';
import { SysLevel } from './main-line/sys-level';

export default feature({
  tables: { sysLevel: SysLevel },
  requests: { stageApi: StageApi },
  // The role holds the stage; the fight asks for the rest.
  returned: () => overallEventTarget.emit('flushStageId'),
});
