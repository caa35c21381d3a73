import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { FbId } from '#state/public-def/copies';
import { FunctionOpenId } from '#state/public-def/functions';
import { isAbyssRed, triesLeft } from './abyss-info';

export default feature({
  dots: { [FunctionOpenId.openid_300006]: isAbyssRed },
  hubModes: { [FbId.worldBoss]: { progress: () => `挑战次数：${triesLeft()}` } },
  // An open screen asks for what it has missed.
  returned: () => overallEventTarget.emit('AbyssCopyEndFight'),
});
