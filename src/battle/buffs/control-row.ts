import { sysData } from '#state/sys-data';
import { BuffType } from './buff-type';
import { createBuffRef, type SkillBuffRow } from './skill-buff-row';

/** Keys of the rows whose pictures controls show, whatever brings them about. */
const pictures = {
  [BuffType.xy]: 15_002,
  [BuffType.ice]: 10_005,
  [BuffType.cm_debuff]: 30_045,
  [BuffType.noweapon]: 10_063,
} as const;

export type Control = keyof typeof pictures;

/** A control that another row brings about. */
export function controlRow(source: SkillBuffRow, type: Control): SkillBuffRow {
  const specialEffects = sysData.sysSkill?.findBuffById(pictures[type])?.specialEffects ?? '';
  return { ...createBuffRef(source, type), specialEffects };
}
