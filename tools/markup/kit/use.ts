import { element } from '../element';
import { needed, prefab } from '../kinds';

export const use = element({
  about: 'Another prefab, as if its markup stood here.',
  attributes: { prefab: needed(prefab) },
  build: ({ prefab }, _, around) => around.prefab(prefab),
});
