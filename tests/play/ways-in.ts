import { vi } from 'vitest';
import { openActivity } from '#features/activities/screen/activity-enter-item';
import { useHandler } from '#features/bag/item-use';
import { giveAll } from '#server/items';
import { tables } from '#server/tables';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { greetings } from '#ui/home/greetings';
import { type Play, startPlay } from './bench';
import type { Way } from './explorer';
import { unlockAll } from './unlock';

/** Somebody who has come far and owns some of everything. Nothing opens by itself, as it would lie over what he taps. */
export async function startRich(): Promise<Play> {
  vi.spyOn(greetings, 'add').mockReturnValue();
  const play = await startPlay({ errors: /./ });
  const { player } = play;
  unlockAll(player);
  player.info.level = 60;
  for (const { id } of tables.itemRef) {
    const isUnique = giveAll(player, [[id, 2]]).some(({ primaryKey }) => primaryKey);
    if (!isUnique) giveAll(player, [[id, 5000]]);
  }
  // Titles for 5000 weeks end later than a message can tell.
  player.info.skinTime = {};
  await play.reload();
  return play;
}

/** The home screen, and all that functions, running activities and items open, by their names. */
export function waysIn(): Record<string, Way> {
  const ways: Record<string, Way> = { home: { open: () => null, taps: [] } };
  for (const { refId, name } of tables.FunctionOpenRef)
    ways[`${refId} ${name}`] = { open: () => sysData.sysFuncOpen.goHome(refId), taps: [] };
  for (const actId of playerData.activityData.activityMap.keys())
    ways[`activity ${actId}`] = { open: () => openActivity(actId), taps: [] };
  // One item of each type that is used in a window.
  const types = new Map(tables.itemRef.map(({ id, type }) => [type, id]));
  for (const [type, itemId] of types) {
    const use = useHandler({ itemId, amount: 1 });
    if (use) ways[`item of type ${type}`] = { open: use, taps: [] };
  }
  return ways;
}
