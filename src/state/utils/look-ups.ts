import { playerData } from '../player-data';
import { sysData } from '../sys-data';
import { getActivityOpenDay } from './server-time';

/** Day of a running activity, 1 for its first; 0 for an activity that is not in the list. */
export function getActivityOpenDay1(activityId: number): number {
  const opened = playerData.activityData?.activityOpenTimeMap.get(activityId);
  return opened === undefined ? 0 : getActivityOpenDay(opened);
}

export function isSameServer(serverId: number): boolean {
  return playerData.role?._roleData.serverId === serverId;
}

/** For qualities that the equipment tables do not know: the colour of ordinary text on panels. */
const PLAIN = '5b3a20';

/** Six hexadecimal digits. */
export function getQualityColorHex(quality: number): string {
  return (sysData.sysEquip?.fingColorId(quality)?.colour ?? PLAIN).replace('#', '');
}
