import { resources } from '#engine/bundles';
import type { Clips } from '#engine/motion/clips';
import { ModelView } from '#engine/motion/model';
import { instantiate } from '#engine/prefab';
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import type { CObject } from '../c-object';
import { UnitKind } from '../unit-kinds';
import type { SkillRow } from './f-skill-data';

/** Where the careers keep clips that their models lack, below the folder of heroes. */
export const actionpaths: Readonly<Record<number, string>> = {
  [UnitKind.sword]: 'action/jian',
  [UnitKind.magic]: 'action/fashi',
  [UnitKind.gun]: 'action/qiang',
};

/**
 * Lends a skill's clips to a model: the one that the skill names, or all. Tells of each prefab whether it came, and says
 * no when there is none to wait for.
 */
export async function addSkillClips(
  unit: CObject,
  row: SkillRow,
  clips: Clips,
  onlyNamed: boolean,
  tell: (came: boolean) => void = () => {},
): Promise<void> {
  const names = row.action?.split('|').filter(Boolean) ?? [];
  if (names.length === 0) tell(false);
  for (const name of names) {
    const prefab = await resources.load('prefab', `${DRD.hero.path}${actionpaths[unit.otype]}/${name}`);
    if (prefab instanceof Error) {
      CCError(prefab.message);
      tell(false);
      continue;
    }
    if (unit.node.ending) {
      resources.release(prefab);
      return;
    }
    const lent = instantiate(prefab);
    const all = lent.getComponentInChildren(ModelView)?.clips.list ?? [];
    const chosen = onlyNamed ? all.filter(clip => clip.name.includes(row.skillAction)).slice(0, 1) : all;
    for (const clip of chosen) clips.add(clip.name, clip.data);
    lent.destroy();
    tell(true);
  }
}
