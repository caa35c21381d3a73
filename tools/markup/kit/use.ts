/*
 * Stands for another prefab: `build` hands the path to `around.prefab` and returns its result
 * unchanged.
 */
import { element } from '../element';
import { needed, prefab } from '../kinds';

export const use = element({
  about:
    'Another prefab, as if its markup stood here; left out while there is none, if its path ends with `?`.',
  attributes: { prefab: needed(prefab) },
  build: ({ prefab }, _, around) => around.prefab(prefab),
});
