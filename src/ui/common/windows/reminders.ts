import { storage } from '#engine/storage';
import { PlayDataKey } from '#state/drd';
import { playerData } from '#state/player-data';
import { getServerOpenDay } from '#state/utils';

/** Until the day of the server changes. */
interface Silenced {
  day: number;
  refIds: number[];
}

const keyOf = () => `${PlayDataKey.WindowsTipsData}+${playerData.getPlayerId()}`;

function silenced(): number[] {
  try {
    const { day, refIds }: Partial<Silenced> = JSON.parse(storage.get(keyOf()) ?? '{}');
    return day === getServerOpenDay() && Array.isArray(refIds) ? refIds : [];
  } catch {
    return [];
  }
}

/** Whether the player asked not to be reminded again today of a row of the window-tips table. */
export function getTipsDataById(refId: number): boolean {
  return silenced().includes(refId);
}

export function setTipsDataById(refId: number, isSilenced: boolean): void {
  const others = silenced().filter(id => id !== refId);
  const refIds = isSilenced ? [...others, refId] : others;
  storage.set(keyOf(), JSON.stringify({ day: getServerOpenDay(), refIds } satisfies Silenced));
}
