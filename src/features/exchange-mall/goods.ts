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
  getActivityGenericTreasureHuntRefByGroup: key =>
    rows.find(({ group, areaDay }) => JSON.stringify([group, areaDay]) === key),
});

export function goodsOf(actId: number, { areaDay }: MallRecord): readonly number[] {
  const [group = 0] = sysData.sysActivity.activityConfigs.get(actId)?.clientData ?? [];
  const key = JSON.stringify([group, areaDay]);
  return sysData.sysActGeneric.getActivityGenericTreasureHuntRefByGroup(key)?.gift ?? [];
}

/** The mall has something for nothing. */
export const hasFreeGoods = (actId: number, record: MallRecord): boolean =>
  hasFreeGift(goodsOf(actId, record), record.giftpack);
