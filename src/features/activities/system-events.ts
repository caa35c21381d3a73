import type { ItemChange } from '#messages/records/item-change';
import { type Activity, groupOf } from '#state/activities';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE, type SystemActiveType } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';

/** The event that pays for the use of a system; of several the last one. */
export function eventOf(system: SystemActiveType): Activity | undefined {
  const running = [...playerData.activityData.activityMap.values()];
  return running.findLast(
    ({ actId, actType }) =>
      actType === ACTIVITY_MODE_TYPE.SYSTEM_ACTIVE &&
      sysData.sysActivity.activeActivityMap.get(groupOf(actId))?.activityType === system,
  );
}

export interface EventRewards {
  rewards: readonly ItemChange[];
  /** Of the event; 0 if it is over. */
  ActId: number;
  evType: number;
}

/** What a system knows of itself for the event that pays for its use. */
export interface EventHost {
  /** The window of the day marks these items. */
  isOwned?(itemId: number): boolean;
  /** Rewards that come while the player is elsewhere: true if the system shows them later. */
  keeps?(rewards: EventRewards): boolean;
}

const hosts = new Map<SystemActiveType, EventHost>();

/** For the `index.ts` of the system. */
export function hostEvents(system: SystemActiveType, host: EventHost): void {
  hosts.set(system, host);
}

export const hostOf = (system: number): EventHost => hosts.get(system as SystemActiveType) ?? {};
