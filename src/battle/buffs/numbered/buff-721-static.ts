import type { RowTriggers } from '../buff-hooks';
import { BuffType } from '../buff-type';
import { BuffTarget, childKey, createBuffRef, rowValue } from '../skill-buff-row';

/**
 * Turns what the caster has given himself into harm for the struck. The row holds how often, the change of its
 * attribute and the time.
 */
export const Buff721_static: RowTriggers[typeof BuffType.buff721] = {
  trigger(caster, target, row) {
    const harm = { ...createBuffRef(row, BuffType.attr, row.attr), key: childKey(row, 1) };
    let left = rowValue(row, 0);
    for (const buff of caster.getAllBuff()) {
      if (left <= 0) break;
      if (buff.__skillBuff.target !== BuffTarget.self) continue;
      // Given up, not ended: what it would do at its end does not happen.
      buff.node.destroy();
      const added = target.addBuff(caster, harm, [rowValue(row, 1)]);
      if (!added) continue;
      added.time = rowValue(row, 2);
      left--;
    }
    caster.calBuffsAttr();
  },
};
