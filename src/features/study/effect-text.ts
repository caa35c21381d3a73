import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import type { TalentLevelRow } from './rows';

const NEXT = '(下级+#{2})';
/** Of 100,000, in the effects that are shares. */
const PERCENT = 1000;
const shares = new Set([1, 3, 4, 5, 6, 7, 9, 10]);

function shownValue({ attr, effectType }: TalentLevelRow): string {
  if (attr) return revealNum(...attr);
  if (!effectType) return '';
  const [kind, value] = effectType;
  return shares.has(kind) ? `${Number((value / PERCENT).toFixed(2))}%` : String(value);
}

/** What a talent gives at a level, and what the next one makes of it. */
export function effectText(id: number, level: number): string {
  const { text = '' } = sysData.sysHome.getTalentCfg(id) ?? {};
  const row = sysData.sysHome.getTalentLvCfg(id, level);
  if (!row || !text.includes('#{1}')) return text;
  const next = sysData.sysHome.getTalentLvCfg(id, level + 1);
  const whole = next ? text.replace('#{2}', () => shownValue(next)) : text.replace(NEXT, '');
  return whole.replace('#{1}', () => shownValue(row));
}
