// Three friends on a pier, who wait for a bite. On the screen: 钓鱼; at the server its teams are CrossFishPlay.

import { hostEvents } from '#features/activities/system-events';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { SystemActiveType } from '#state/public-def/activities';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { beginFishing, fetchFishing } from './fetch-fishing';
import { FishingApi } from './fishing-api';
import { FishingData } from './fishing-data';
import { FishingSubscribeCom } from './fishing-subscribe-com';
import { FishingPreviewCom } from './preview/fishing-preview-com';
import { previewEnd } from './preview/times';
import { SysFishing } from './sys-fishing';

hostEvents(SystemActiveType.fish, {
  // An item that is not in the fish table counts as not owned, and so does a fish whose type has
  // no collection entry or a collectStatus of 0.
  isOwned(itemId) {
    const fish = sysData.sysFishing.fish.get(itemId);
    return !!fish && (playerData.fishingData.getFishCollection(fish.type)?.collectStatus ?? 0) > 0;
  },
  keeps(rewards) {
    // Away means that automatic fishing is on while the pond view is not open.
    const isAway = playerData.fishingData.isAutoFishing && !viewManage.getViewByName('FishingMainView');
    // The rewards are parked here until FishingMainView starts, which shows them together and
    // clears the store.
    if (isAway) playerData.fishingData.pushAutoCollectActivityReward(rewards);
    return isAway;
  },
});

export default feature({
  player: { fishingData: FishingData },
  tables: { sysFishing: SysFishing },
  requests: { fishingApi: FishingApi },
  pushes: {
    // A push without a process is handled as an empty one.
    onFishingTeamPlayerFishing: ({ process = {} }) =>
      playerData.fishingData.onFishingTeamPlayerFishing(process),
    onFishingTeamPlayerPullFishing({ process = {}, fishInfo }) {
      // The data changes before the event goes out, so listeners already read the new state.
      // FishingSubscribeCom then drops the bite it kept for this player and sets the earliest time
      // of the next cast.
      playerData.fishingData.onFishingTeamPlayerPullFishing(process, fishInfo);
      overallEventTarget.emit('FishingTeamPlayerPullFishing', process, fishInfo);
    },
    onFishingTeamEventTrigger(event) {
      // The event goes into the log straight from the push, while the list of events is requested
      // anew.
      playerData.fishingData.addLog({ event });
      void playerData.fishingData.reqFishingEvent();
    },
  },
  dots: { [Functions.FISHING]: () => playerData.fishingData.redPoint.rpAll },
  inPark: { [Functions.FISHING]: { prefab: 'view/fishing/park_entry', at: [150, -390] } },
  entrances: {
    [Functions.FISHING_PREVIEW]: { isShown: () => getSecond() < previewEnd(), endsAt: previewEnd },
  },
  onHome: [FishingSubscribeCom, FishingPreviewCom],
  atHome: { [Functions.FISHING]: beginFishing },
  returned: fetchFishing,
});
