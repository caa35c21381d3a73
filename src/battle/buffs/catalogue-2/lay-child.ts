import type { CObject } from '../../units/c-object';
import type { Buff } from '../buff';
import { type BuffValues, childKey, createBuffRef, type SkillBuffRow } from '../skill-buff-row';

/** Lays on a unit what one buff makes of itself, in the name of its caster. Without values those of the row count. */
export function layChild(
  buff: Buff,
  target: CObject | null,
  type: number,
  values?: BuffValues,
  fields?: Partial<SkillBuffRow>,
): Buff | null {
  return target?.addBuff(buff.A, { ...createBuffRef(buff.__skillBuff, type), ...fields }, values) ?? null;
}

/** For children that units count by themselves. */
export const ownKey = (buff: Buff): { key: number } => ({ key: childKey(buff.__skillBuff, 1) });
