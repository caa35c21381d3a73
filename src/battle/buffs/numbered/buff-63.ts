import { CCDebug } from '#startup/cc-log';
import { AttrNames } from '#state/public-def/attributes';
import { Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';
import { BuffType } from '../buff-type';
import { layChild, ownKey } from '../derived-buffs';

/** Each skill gives its user more attack and critical hits. Values: for how long, of each how much, how often at a time. */
export class Buff63 extends Buff implements HooksOf<typeof BuffType.jx> {
  exJxBuff(): void {
    const caster = this.A;
    const held = caster?.getAllBuffByType(BuffType.jx_buff).length ?? 0;
    CCDebug('添加剑心buff', held, this.value(3));
    if (held >= this.value(3)) return;
    const gain = {
      ...ownKey(this, held),
      attr: [AttrNames.atk_bonus, AttrNames.cri],
      addAttr: [this.value(1), this.value(2)],
    };
    const added = layChild(this, caster, BuffType.jx_buff, undefined, gain);
    if (added) added.time = this.value(0);
  }
}
