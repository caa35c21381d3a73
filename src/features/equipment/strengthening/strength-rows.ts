import { sysData } from '#state/sys-data';
import type { AttrPair } from '../rows';
import type { BaseAttrItem } from '../stats/attr-items';

export interface StrengthRows {
  current: readonly AttrPair[];
  next: readonly AttrPair[];
}

/** What a part gives at a level and at the next one. At level 0 it shows what is still to come as nothing. */
export function strengthRows(level: number): StrengthRows {
  const attrOf = (lv: number) => sysData.sysEquip.getStrengthRefByLv(lv)?.attr ?? [];
  const own = attrOf(level);
  const current = own.length > 0 ? own : attrOf(1).map(([id]): AttrPair => [id, 0]);
  return { current, next: attrOf(level + 1) };
}

/** Lines without an attribute hide. What only the next level brings begins with nothing. */
export function showStrengthRows(lines: readonly BaseAttrItem[], { current, next }: StrengthRows): void {
  for (const [index, line] of lines.entries()) {
    const coming = next[index];
    const entry = current[index] ?? (coming && [coming[0], 0]);
    line.node.active = entry !== undefined;
    if (entry) line.updateUI(entry, coming);
  }
}
