import { hasFreeGift } from '#features/activities/gifts';
import { playerData } from '#state/player-data';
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

export function mallOf(actId: number, { areaDay }: MallRecord): MallRow | undefined {
  const [group = 0] = sysData.sysActivity.activityConfigs.get(actId)?.clientData ?? [];
  return sysData.sysActGeneric.getActivityGenericTreasureHuntRefByGroup(JSON.stringify([group, areaDay]));
}

/** The research of machines has a mall, too, and a table of its own for it. */
export function goodsOf(actId: number, record: MallRecord): readonly number[] {
  const research = playerData.machineViktorData;
  if (research?.actId !== actId) return mallOf(actId, record)?.gift ?? [];
  return sysData.sysMachineViktor?.getShopIdByDay(research.group, record.areaDay) ?? [];
}

/** The mall has something for nothing. */
export const hasFreeGoods = (actId: number, record: MallRecord): boolean =>
  hasFreeGift(goodsOf(actId, record), record.giftpack);
