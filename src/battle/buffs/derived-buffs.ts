import type { CObject } from '../units/c-object';
import type { AttrChange, Buff } from './buff';
import { BuffType } from './buff-type';
import { type Control, controlRow } from './control-row';
import { ShieldBuff } from './shield-buff';
import { type BuffValues, childKey, createBuffRef, type SkillBuffRow } from './skill-buff-row';

/** What buffs lay on units in their turn: with the picture, the time and mostly the caster of the first buff. */

/** Without values those of the row count. */
export function layChild(
  buff: Buff,
  target: CObject | null,
  type: number,
  values?: BuffValues,
  fields?: Partial<SkillBuffRow>,
  caster = buff.A,
): Buff | null {
  return target?.addBuff(caster, { ...createBuffRef(buff.__skillBuff, type), ...fields }, values) ?? null;
}

/** For children that units count by themselves; the n-th one of a buff that has several. */
export const ownKey = (buff: Buff, n = 1): { key: number } => ({ key: childKey(buff.__skillBuff, n) });

/** Changes an attribute of the bearer; the n-th such change of a buff, if it has several. */
export function layAttr(
  buff: Buff,
  attr: readonly number[],
  value: number,
  n?: number,
  caster = buff.A,
): Buff | null {
  const fields = { attr, ...(n !== undefined && ownKey(buff, n)) };
  return layChild(buff, buff.B, BuffType.attr, [value], fields, caster);
}

/** Shields the caster by a share of its greatest health. A time of 0 leaves that of the row. */
export function shieldCaster(buff: Buff, share: number, seconds: number): ShieldBuff | null {
  const shield = layChild(buff, buff.A, BuffType.shield, [share, 0, seconds], { shieldType: 1 });
  return shield instanceof ShieldBuff ? shield : null;
}

export function layControl(buff: Buff, target: CObject, type: Control, seconds: number): void {
  const control = target.addBuff(buff.A, controlRow(buff.__skillBuff, type));
  if (control) control.time = seconds;
}

/** For values that a buff works out itself. The row may name more attributes than there are values. */
export const changeOf = (buff: Buff, values: readonly number[]): AttrChange => ({
  ids: buff.__skillBuff.attr.slice(0, values.length),
  values,
});
