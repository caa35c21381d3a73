// A field whose crops others steal, and houses that grow. On the screen: 庄园; in messages: homeManor.

import { addToSysHome } from '#features/home-park/sys-home';
import type { ItemChange } from '#messages/records/item-change';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { BuildingTimers } from './buildings/building-timers';
import { HomeManorApi } from './home-manor-api';
import { ManorData } from './manor-data';
import { ManorDots } from './manor-dots';
import { SysManor } from './sys-manor';
import { openManor } from './visits/open-manor';

// Must run while the module loads: the dots and the park entry below call checkManorCondition on
// sysData.sysHome, and that method is lent to it from ManorDots here.
addToSysHome(SysManor, ManorDots);

const isOpen = () => sysData.sysFuncOpen.IsOpenFunction(Functions.MANOR);

/**
 * Joins the changes for a tip, so 2 of A and 1 of B read as "Ax2、Bx1". A change without an item id
 * is looked up as item 0.
 */
const namesOf = (changes: readonly ItemChange[]): string =>
  changes.map(({ itemId = 0, amount }) => `${sysData.sysItem.getItemCfg(itemId)?.name}x${amount}`).join('、');

declare module '#state/event-payloads' {
  interface EventPayloads {
    /** The player has stolen this. */
    ManorPlunderSuccess: [rewards: readonly ItemChange[]];
    ManorPlunderFail: [];
  }
}

/** Whoever shows the manor hears of the news once they are known whole. */
async function renew(event: 'ManorReapNotify' | 'ManorPlunderFail'): Promise<void> {
  // Awaited first, so that listeners who redraw on the event read the new record. The result is
  // not looked at: after a failed fetch the event still goes out and they draw the record already
  // held.
  await playerData.manorData.fetch();
  overallEventTarget.emit(event);
}

export default feature({
  player: { manorData: ManorData },
  requests: { homeManorApi: HomeManorApi },
  pushes: {
    onManorReapNotify({ rewards = [] }) {
      // The bag takes the rewards without being waited for, and an empty list does not touch it.
      if (rewards.length > 0) void playerData.bag.resultData(rewards);
      void renew('ManorReapNotify');
    },
    async onManorPlunderSuccess({ rewards = [] }) {
      void playerData.bag.resultData(rewards);
      // The rewards go out with the event only after the fetch, because ManorView redraws the
      // field before it shows them.
      await playerData.manorData.fetch();
      overallEventTarget.emit('ManorPlunderSuccess', rewards);
      // An open ManorView shows the rewards itself when it hears the event, so the tip is for a
      // player who is elsewhere.
      if (!viewManage.getViewByName('ManorView')) viewManage.showTips(`偷菜成功，获得${namesOf(rewards)}`);
    },
    onManorPlunderFail({ name = '', cost = [] }) {
      if (cost.length > 0) void playerData.bag.resultData(cost);
      // Not awaited, so the tip below appears at once while the record is still being fetched.
      void renew('ManorPlunderFail');
      viewManage.showTips(`你被${name}赶走了`);
    },
  },
  dots: { [Functions.MANOR]: () => sysData.sysHome.checkManorCondition().red },
  inPark: {
    [Functions.MANOR]: {
      prefab: 'view/home/park/manor/park_entry',
      at: [-215, 60],
      isRobbed: () => sysData.sysHome.checkManorCondition().isSteal,
    },
  },
  opens: { [Functions.MANOR]: openManor },
  onHome: [BuildingTimers],
  atHome: { [Functions.MANOR]: () => playerData.manorData.begin() },
  // With the function closed nothing is requested. Otherwise the manor data notes the day of this
  // login and fetches anew.
  returned: () => (isOpen() ? playerData.manorData.returned() : undefined),
});
