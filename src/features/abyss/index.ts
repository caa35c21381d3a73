import { triesText } from '#features/copies/hub/tries-text';
import { plainText } from '#state/chat-cards';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { fetchInfo, isAbyssRed, triesLeft } from './abyss-info';

async function whoLeads(): Promise<string | undefined> {
  const { firstInfo } = (await fetchInfo()) ?? {};
  return firstInfo && `今日第一：${plainText(firstInfo.name ?? '')}`;
}

/** A new day has begun, or answers were lost. An open screen asks for itself. */
function refresh(): void {
  if (playerData.copyData.copyAbyssData) void fetchInfo();
  overallEventTarget.emit('AbyssCopyEndFight');
}

export default feature({
  dots: { [Functions.ABYSS]: isAbyssRed },
  hubModes: {
    [FbId.worldBoss]: {
      progress: () => triesText(triesLeft()),
      news: whoLeads,
      rewards: () => sysData.sysCopy.copyParamRef.FirstChallenge,
    },
  },
  returned: refresh,
  pushes: { onDailyClear: refresh },
});
