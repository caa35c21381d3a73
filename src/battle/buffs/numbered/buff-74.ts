import { WHOLE } from '../../units/damage/fight-attr';
import { Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';
import type { BuffType } from '../buff-type';

/** Takes one lethal blow and heals. Value: the share that heals. */
export class Buff74 extends Buff implements HooksOf<typeof BuffType.myzm> {
  exMyzmBuff(damage: number): number {
    const { B: bearer } = this;
    if (damage < bearer.hp) return damage;
    bearer.addHp((bearer.attr.fin_hp * this.value(0)) / WHOLE);
    this.node.destroy();
    return 0;
  }
}
