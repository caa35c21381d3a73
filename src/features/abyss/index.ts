import { triesText } from '#features/copies/hub/tries-text';
import { plainText } from '#state/chat-cards';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { FbId } from '#state/public-def/copies';
import { FunctionOpenId } from '#state/public-def/functions';
import { fetchInfo, isAbyssRed, triesLeft } from './abyss-info';

async function whoLeads(): Promise<string | undefined> {
  const { firstInfo } = (await fetchInfo()) ?? {};
  return firstInfo && `今日第一：${plainText(firstInfo.name ?? '')}`;
}

export default feature({
  dots: { [FunctionOpenId.openid_300006]: isAbyssRed },
  hubModes: { [FbId.worldBoss]: { progress: () => triesText(triesLeft()), news: whoLeads } },
  // An open screen asks for what it has missed.
  returned: () => overallEventTarget.emit('AbyssCopyEndFight'),
});
