import type { World } from './feature';
import { forGood } from './journal';

interface Area {
  serverId: number;
}

/** Stands for the area where all areas share something. */
export const everywhere: Area = { serverId: 0 };

const names = new Set<string>();

/**
 * What the players of an area have together, kept like they are:
 *
 *     const chat = shared('chat', () => ({ said: [] as ChatRecord[] }));
 *     chat(context, player).said.push(record);
 *
 * `first` runs once for each area. Rounds that go on by themselves can set their first timer there.
 */
export function shared<T extends object>(name: string, first: (world: World, area: Area) => T) {
  if (names.has(name)) throw new Error(`two features share something named ${name}`);
  names.add(name);
  return (world: World, { serverId }: Area): T => {
    const key = `${name} ${serverId}`;
    if (!world.shared[key]) {
      forGood(() => {
        world.shared[key] = first(world, { serverId });
      });
    }
    return world.shared[key] as T;
  };
}
