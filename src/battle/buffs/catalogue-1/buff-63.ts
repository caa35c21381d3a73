import { CCDebug } from '#startup/cc-log';
import { AttrNames } from '#state/public-def/attributes';
import { Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';
import { BuffType } from '../buff-type';
import { childKey, createBuffRef } from '../skill-buff-row';

/** Each skill gives its user more attack and critical hits. Values: for how long, of each how much, how often at a time. */
export class Buff63 extends Buff implements HooksOf<typeof BuffType.jx> {
  exJxBuff(): void {
    const { A: caster, __skillBuff } = this;
    const held = caster?.getAllBuffByType(BuffType.jx_buff).length ?? 0;
    CCDebug('添加剑心buff', held, this.value(3));
    if (held >= this.value(3)) return;
    const row = createBuffRef(__skillBuff, BuffType.jx_buff, [AttrNames.atk_bonus, AttrNames.cri]);
    row.key = childKey(__skillBuff, held);
    row.addAttr = [this.value(1), this.value(2)];
    const added = caster?.addBuff(caster, row);
    if (added) added.time = this.value(0);
  }
}
