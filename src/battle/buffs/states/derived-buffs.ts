import { tablesOf } from '../../neighbours';
import type { CObject } from '../../units/c-object';
import type { AttrChange, Buff } from '../buff';
import { BuffType } from '../buff-type';
import { ShieldBuff } from '../shield-buff';
import { childKey, createBuffRef } from '../skill-buff-row';

/** What buffs lay on units in their turn: with the picture, the time and the caster of the first buff. */

/** Changes an attribute of the bearer; the n-th such change of a buff, if it has several. */
export function layAttr(buff: Buff, ids: readonly number[], value: number, n?: number): Buff | null {
  const row = createBuffRef(buff.__skillBuff, BuffType.attr, ids);
  if (n !== undefined) row.key = childKey(buff.__skillBuff, n);
  return buff.B.addBuff(buff.A, row, [value]);
}

/** Shields the caster by a share of its greatest health. A time of 0 leaves that of the row. */
export function shieldCaster(buff: Buff, share: number, seconds: number): ShieldBuff | null {
  const row = { ...createBuffRef(buff.__skillBuff, BuffType.shield), shieldType: 1 };
  const shield = buff.A?.addBuff(buff.A, row, [share, 0, seconds]);
  return shield instanceof ShieldBuff ? shield : null;
}

/** The rows whose pictures controls show, whatever brings them about. */
const pictures = {
  [BuffType.xy]: 15_002,
  [BuffType.ice]: 10_005,
  [BuffType.cm_debuff]: 30_045,
  [BuffType.noweapon]: 10_063,
} as const;

export type Control = keyof typeof pictures;

export function layControl(buff: Buff, target: CObject, type: Control, seconds: number): void {
  const specialEffects = tablesOf().sysSkill?.findBuffById(pictures[type])?.specialEffects ?? '';
  const control = target.addBuff(buff.A, { ...createBuffRef(buff.__skillBuff, type), specialEffects });
  if (control) control.time = seconds;
}

/** For values that a buff works out itself. The row may name more attributes than there are values. */
export const changeOf = (buff: Buff, values: readonly number[]): AttrChange => ({
  ids: buff.__skillBuff.attr.slice(0, values.length),
  values,
});
