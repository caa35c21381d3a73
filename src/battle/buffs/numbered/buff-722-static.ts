import { sysData } from '#state/sys-data';
import { isSuccess } from '../../units/damage/rolls';
import type { RowTriggers } from '../buff-hooks';
import type { BuffType } from '../buff-type';
import { rowValue } from '../skill-buff-row';

/** May lay other buffs on the struck, picked by chance. The row holds the chance, how many, and the keys. */
export const Buff722_static: RowTriggers[typeof BuffType.buff722] = {
  trigger(caster, target, row) {
    const random = caster.ff?.random;
    const keys = row.addAttr[2];
    if (!random || typeof keys !== 'object' || !isSuccess(random, rowValue(row, 0))) return;
    for (let i = 0; i < rowValue(row, 1); i++) {
      const key = keys[random.seedRandom(0, keys.length - 1)];
      target.addBuff(caster, sysData.sysSkill?.findBuffById(key ?? 0));
    }
  },
};
