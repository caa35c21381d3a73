import { CMap } from '#battle/field/c-map';
import type { FF } from '#battle/field/ff';
import { resources } from '#engine/bundles';
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { instanceOf } from '#state/prefab-manage';

/** Puts the field before another backdrop, named as tables name it. False when there is no such map. */
export async function loadMap(ff: FF, name: string): Promise<boolean> {
  const path = DRD.map.path + name;
  if (ff.map?.valid && ff.map.mapPath === path) return true;
  const prefab = await resources.load('prefab', path);
  if (prefab instanceof Error) {
    CCError(prefab.message);
    return false;
  }
  const node = instanceOf(prefab);
  const map = node.getComponent(CMap);
  if (!map || !ff.valid) {
    node.destroy();
    return false;
  }
  map.mapPath = path;
  ff.setMap(map);
  return true;
}
