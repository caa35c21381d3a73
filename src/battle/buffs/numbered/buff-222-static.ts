import { WHOLE } from '../../units/damage/fight-attr';
import { isSuccess } from '../../units/damage/rolls';
import type { RowTriggers } from '../buff-hooks';
import { BuffType } from '../buff-type';
import { createBuffRef, rowValue } from '../skill-buff-row';

/** Any other kind stuns. */
const kinds: Record<number, number> = { 2: BuffType.ice, 3: BuffType.noweapon, 4: BuffType.cm_debuff };

/** May put the struck unit under a control. The row holds the chance, the kind and the time in units of 100,000. */
export const Buff222_static: RowTriggers[typeof BuffType.glfjkz] = {
  trigger(caster, target, row) {
    if (!isSuccess(caster.ff?.random, rowValue(row, 0))) return;
    const control = createBuffRef(row, kinds[rowValue(row, 1)] ?? BuffType.xy);
    const added = target.addBuff(caster, { ...control, specialEffects: '' });
    if (added) added.time = rowValue(row, 2) / WHOLE;
  },
};
