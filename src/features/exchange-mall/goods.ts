/*
 * Finds which goods an activity's mall offers on the day held in its record. The group comes from
 * the activity's client data; together with areaDay it picks a row of the shared table, unless the
 * kind of activity has registered a lookup of its own in ownMalls. The page and the check for free
 * goods both go through goodsOf, so they agree on the list.
 */
import { hasFreeGift } from '#features/activities/gifts';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import type { MallRecord, MallRow } from './rows';

interface MallTables {
  /** The key is the JSON text of [group, areaDay]. */
  getActivityGenericTreasureHuntRefByGroup(key: string): MallRow | undefined;
}

declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric extends MallTables {}
}

export const readMallTables = ({ activityGenericTreasureHuntRef: rows = [] }: Configuration): MallTables => ({
  // Compared as text, so order and spacing count: group 7 on day 1 is "[7,1]". The first match
  // wins.
  getActivityGenericTreasureHuntRefByGroup: key =>
    rows.find(({ group, areaDay }) => JSON.stringify([group, areaDay]) === key),
});

export function mallOf(actId: number, { areaDay }: MallRecord): MallRow | undefined {
  // An activity without configuration or client data falls back to group 0.
  const [group = 0] = sysData.sysActivity.activityConfigs.get(actId)?.clientData ?? [];
  return sysData.sysActGeneric.getActivityGenericTreasureHuntRefByGroup(JSON.stringify([group, areaDay]));
}

/** Kinds of activities that have a table of their own for their mall. */
export const ownMalls = new Map<number, (group: number, areaDay: number) => readonly number[]>();

export function goodsOf(actId: number, record: MallRecord): readonly number[] {
  const { modelId = 0, clientData: [group = 0] = [] } = sysData.sysActivity.activityConfigs.get(actId) ?? {};
  const own = ownMalls.get(modelId);
  // A registered lookup replaces the shared table altogether. If that table has no matching row,
  // the mall is empty.
  return own ? own(group, record.areaDay) : (mallOf(actId, record)?.gift ?? []);
}

/** The mall has something for nothing. */
export const hasFreeGoods = (actId: number, record: MallRecord): boolean =>
  hasFreeGift(goodsOf(actId, record), record.giftpack);
