import { activityTables } from '#state/activities';
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';

declare module '#state/sys-data' {
  interface SysData {
    sysActGeneric: SysActivityGeneric;
  }
}

/**
 * The tables of single kinds, by the group that stands first in the activity's `clientData`. Each kind adds its own by
 * `tables`, and their types here:
 *
 *     declare module '#features/activities/sys-activity-generic' {
 *       interface SysActivityGeneric { getMoneyByGroup(group: number): number[] }
 *     }
 */
export class SysActivityGeneric {
  /** The members of an activity that gathers others, in their order, by the first of its `clientData`. */
  readonly activityGenericPanelRefMap: ReadonlyMap<number, readonly { activity: number }[]>;
  /** The same for panels of the day. */
  readonly activityGenericRef: Readonly<Record<number, { activityGroup: readonly number[] }>>;

  constructor(configuration: Configuration) {
    const { activityGenericPanelRef = [], activityGenericRef = [] } = configuration;
    this.activityGenericPanelRefMap = groupBy(activityGenericPanelRef, ({ group }) => group);
    this.activityGenericRef = Object.fromEntries(activityGenericRef.map(row => [row.group, row]));
    Object.assign(this, activityTables(configuration));
  }
}
