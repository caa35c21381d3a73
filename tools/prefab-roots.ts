import type { NodeData, PrefabData } from '#engine/prefab-data';

/** By the paths of their prefabs, which end with the names of both. */
export type PrefabRoots = Record<string, Omit<NodeData, 'name'>>;

export function prefabsOf(roots: PrefabRoots): Record<string, PrefabData> {
  const prefabs = Object.entries(roots).map(([path, root]) => {
    const name = path.split('/').at(-1)!;
    return [path, { name, root: { name, ...root } }];
  });
  return Object.fromEntries(prefabs);
}
