import { activityTables } from '#state/activities';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import type { Configuration } from '#state/tables/configuration';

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
    const rows = (configuration.ActivityCommon ?? []).toSorted((a, b) => a.height - b.height);
    const groups = rows.map(({ id, modelId, clientData: [group = 0] }) => ({
      isDaily: modelId === ACTIVITY_MODE_TYPE.ALCHEMICAL_RALLY,
      group,
      members: rows.filter(({ within }) => within === id).map(row => row.id),
    }));
    const filled = groups.filter(({ members }) => members.length > 0);
    this.activityGenericPanelRefMap = new Map(
      filled
        .filter(({ isDaily }) => !isDaily)
        .map(({ group, members }) => [group, members.map(activity => ({ activity }))]),
    );
    this.activityGenericRef = Object.fromEntries(
      filled
        .filter(({ isDaily }) => isDaily)
        .map(({ group, members }) => [group, { activityGroup: members }]),
    );
    Object.assign(this, activityTables(configuration));
  }
}
