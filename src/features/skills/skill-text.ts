import { sysData } from '#state/sys-data';
import { WHOLE } from '#state/utils';

/** What a skill that grows by its level does there. */
export function skillTextAt(skillId: number, level: number): string {
  const { txt = '', effect = [], lvEffect = 0 } = sysData.sysSkill.findById(skillId) ?? {};
  const value = ((effect[1] ?? 0) * (1 + (lvEffect * level) / WHOLE)) / WHOLE;
  // Binary fractions make 224.99999999999997 of 2.25 × 100.
  return txt.replace('#{1}', `${Math.floor(Number((value * 100).toPrecision(15)))}%`);
}
