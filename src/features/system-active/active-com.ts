/*
 * Announces running events through the greetings, one window at a time. checkAllActive queues the
 * first event that is due; once its window is loaded, #tell stores the time and checks again, so
 * the rest follow in the order of the list.
 */
import { playerData } from '#state/player-data';
import { SystemActiveType } from '#state/public-def/activities';
import {
  calculateExactDaysBetweenTimestamps,
  getLocalStorage,
  getNowHourMinutes,
  getSecond,
  setLocalStorage,
} from '#state/utils';
import { Greeting, greetings } from '#ui/home/greetings';
import { ActivityTips } from '#ui/home/slots';
import { viewManage } from '#ui/views/view-manage';

/** Each has a window of its own, and where the device keeps when it was shown last. */
const events = [
  { system: SystemActiveType.fish, view: 'view/activityActiveFishTipsView', shown: 'activeFish' },
  { system: SystemActiveType.strengthen, view: 'view/activityActiveEquipTipsView', shown: 'activeEquip' },
  { system: SystemActiveType.homeResBox, view: 'view/activityActiveMineTipsView', shown: 'activeMine' },
  { system: SystemActiveType.homeReap, view: 'view/activityActiveManorTipsView', shown: 'activeManor' },
] as const;

/** Fishing begins later in the day. */
const FISHING_FROM = 11;

/**
 * The stored time is in seconds, and 0 or nothing means never shown. Less than one day since then,
 * or fishing before 11, means not due.
 */
function isDue({ system, shown }: (typeof events)[number]): boolean {
  const last = Number(getLocalStorage(shown) || 0);
  if (last > 0 && calculateExactDaysBetweenTimestamps(last * 1000, getSecond() * 1000) < 1) return false;
  if (system === SystemActiveType.fish && getNowHourMinutes().hour < FISHING_FROM) return false;
  return playerData.activityActiveData.getActiveActivity(system) !== undefined;
}

/** Tells of the events that run, once a day each. */
export class ActivityActiveCom extends ActivityTips {
  checkAllActive(): void {
    const next = events.find(isDue);
    if (next) greetings.add(Greeting.event, () => this.#tell(next));
  }

  #tell({ system, view: path, shown }: (typeof events)[number]): void {
    // Asked for again, because the event may have ended while the greeting waited in the queue.
    const activity = playerData.activityActiveData.getActiveActivity(system);
    if (!activity) return;
    viewManage.shortLoad(path, view => {
      view.show();
      view.init(activity.actId);
      // Must be stored before the next check, or isDue would find this same event again and its
      // window would return without end.
      setLocalStorage(shown, String(getSecond()));
      this.checkAllActive();
    });
  }
}
