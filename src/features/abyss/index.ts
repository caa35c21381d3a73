// A boss that all players of a server hurt together. On the screen: 深渊魔兽; in messages: bossCopy.

import { triesText } from '#features/copies/hub/tries-text';
import { plainText } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { FbId } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { getWorldBossInfo, isAbyssRed, triesLeft } from './abyss-info';

async function whoLeads(): Promise<string | undefined> {
  const { firstInfo } = (await getWorldBossInfo()) ?? {};
  return firstInfo && `今日第一：${plainText(firstInfo.name ?? '')}`;
}

/** A new day has begun, or answers were lost. An open screen asks for itself. */
async function refresh(): Promise<void> {
  const coming = getWorldBossInfo();
  overallEventTarget.emit('AbyssCopyEndFight');
  await coming;
}

export default feature({
  dots: { [Functions.ABYSS]: isAbyssRed },
  opens: {
    [Functions.ABYSS]: () => viewManage.open(DRD.viewObject.copyAbyssView, view => view.init()),
  },
  hubModes: {
    [FbId.worldBoss]: {
      progress: () => triesText(triesLeft()),
      news: whoLeads,
      rewards: () => sysData.sysCopy.copyParamRef.FirstChallenge,
    },
  },
  atHome: { [Functions.ABYSS]: getWorldBossInfo },
  returned: refresh,
  pushes: { onDailyClear: refresh },
});
