// The main line, fought on the home screen. On the screen: 关卡; in messages: mainline, stage.

import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { Functions } from '#state/public-def/functions';
import { hasIdleReward } from './main-line/idle/speed-ups';
import { StageApi } from './main-line/stage-api';
import { SysLevel } from './main-line/sys-level';

declare module '#state/event-payloads' {
  interface EventPayloads {
    CloseBattleResult: [];
  }
}

export default feature({
  tables: { sysLevel: SysLevel },
  requests: { stageApi: StageApi },
  dots: { [Functions.IDLE_REWARDS]: hasIdleReward },
  // The role holds the stage; the fight asks for the rest.
  returned: () => overallEventTarget.emit('flushStageId'),
});
