import { DeviceSetting } from '#state/device-setting';
import { PlayDataKey } from '#state/drd';
import { playerData } from '#state/player-data';
import { getServerOpenDay } from '#state/utils';

/** Until the day of the server changes. */
interface Silenced {
  day: number;
  refIds: number[];
}

const setting = () => new DeviceSetting<Silenced>(PlayDataKey.WindowsTipsData, playerData.getPlayerId());

function silenced(): number[] {
  const kept = setting().load();
  return kept?.day === getServerOpenDay() ? kept.refIds : [];
}

/** Whether the player asked not to be reminded again today of a row of the window-tips table. */
export function getTipsDataById(refId: number): boolean {
  return silenced().includes(refId);
}

export function setTipsDataById(refId: number, isSilenced: boolean): void {
  const others = silenced().filter(id => id !== refId);
  const refIds = isSilenced ? [...others, refId] : others;
  setting().save({ day: getServerOpenDay(), refIds });
}
