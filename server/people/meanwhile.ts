import { DAY } from '#startup/game-calendar';
import type { World } from '../feature';
import { luckOf, type Random } from '../random';

/** Something that others change between two requests that look at it. */
interface Visited {
  /** By what they do there, when a request looked last. */
  looks?: Record<string, number>;
}

/** For what happens as it would have at its time, though the request comes only now. */
export const worldAt = (world: World, now: number): World => Object.create(world, { now: { value: now } });

/** After a long absence only the last ones happen. */
const MOST = 100;

/**
 * Does what others have done to a kept record since the last look, `perDay` times a day:
 *
 *     meanwhile(context, player.manor, `thief ${player.id}`, 6, (at, luck) => steal(player, luck.pick(thieves), at));
 *
 * Each act has its moment and its luck, which hang on the name, however often it is called. Nothing has happened before
 * the first look, unless `looks` of a new record says since when it could.
 */
export function meanwhile(
  { now }: Pick<World, 'now'>,
  record: Visited,
  name: string,
  perDay: number,
  act: (at: number, luck: Random) => void,
): void {
  const since = record.looks?.[name] ?? now;
  record.looks = { ...record.looks, [name]: now };
  // There is one act in each stretch of so many seconds.
  const every = DAY / perDay;
  const last = Math.floor(now / every);
  const due: [at: number, luck: Random][] = [];
  for (let stretch = Math.max(Math.floor(since / every), last - MOST); stretch <= last; stretch++) {
    const luck = luckOf(name, stretch);
    const at = Math.floor((stretch + luck.next()) * every);
    if (at > since && at <= now) due.push([at, luck]);
  }
  for (const [at, luck] of due.slice(-MOST)) act(at, luck);
}
