import { converMapToAttr } from '#battle/units/damage/fight-attr';
import { AttrNames } from '#state/public-def/attributes';
import { type AttrRecord, calAttr, getInitAttr } from '#state/utils';

/** Values by attribute id, as the server has them. */
export type AttrMap = Readonly<Record<number, number>>;

export function recordOf(attrs: AttrMap): AttrRecord {
  const record = getInitAttr();
  converMapToAttr(record, attrs);
  return record;
}

/** Servers may leave out the four values that follow from the others. Of nobody's values nothing follows. */
export function withFinalValues(attrs: AttrMap): AttrMap {
  const { fin_hp, fin_atk, fin_def, fin_spd } = AttrNames;
  if (attrs[fin_hp] || Object.keys(attrs).length === 0) return attrs;
  const record = recordOf(attrs);
  calAttr(record);
  return {
    ...attrs,
    [fin_hp]: record.fin_hp,
    [fin_atk]: record.fin_atk,
    [fin_def]: record.fin_def,
    [fin_spd]: record.fin_spd,
  };
}
