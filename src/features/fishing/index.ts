// Three friends on a pier, who wait for a bite. On the screen: 钓鱼; at the server its teams are CrossFishPlay.

import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { fetchFishing } from './fetch-fishing';
import { FishingApi } from './fishing-api';
import { FishingData } from './fishing-data';
import { FishingSubscribeCom } from './fishing-subscribe-com';
import { SysFishing } from './sys-fishing';

export default feature({
  player: { fishingData: FishingData },
  tables: { sysFishing: SysFishing },
  requests: { fishingApi: FishingApi },
  pushes: {
    onFishingTeamPlayerFishing({ process = {} }) {
      playerData.fishingData.setFishingProcess(process);
      overallEventTarget.emit('FishingTeamPlayerFishing', process);
    },
    onFishingTeamPlayerPullFishing({ process = {}, fishInfo }) {
      playerData.fishingData.onFishingTeamPlayerPullFishing(process, fishInfo);
      overallEventTarget.emit('FishingTeamPlayerPullFishing', process, fishInfo);
    },
    onFishingTeamEventTrigger(event) {
      playerData.fishingData.addLog({ event });
      void playerData.fishingData.reqFishingEvent();
      overallEventTarget.emit('FishingTeamEventTrigger', event);
    },
  },
  dots: { [Functions.FISHING]: () => playerData.fishingData.redPoint.rpAll },
  inPark: { [Functions.FISHING]: { prefab: 'view/fishing/park_entry', at: [150, -390] } },
  onHome: [FishingSubscribeCom],
  returned: fetchFishing,
});
