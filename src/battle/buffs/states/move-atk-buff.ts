import { Buff } from '../buff';
import { BuffType } from '../buff-type';
import { createBuffRef } from '../skill-buff-row';

/** Changes the attributes of its row and, by the first of their values, the speed of walking. */
export class MoveAtkBuff extends Buff {
  buff1: Buff | null = null;
  buff2: Buff | null = null;

  override exBuff(): void {
    const { __skillBuff: row, A: caster, B: bearer } = this;
    this.buff1 = bearer.addBuff(caster, createBuffRef(row, BuffType.attr, row.attr));
    this.buff2 = bearer.addBuff(caster, createBuffRef(row, BuffType.move, row.attr.slice(0, 1)));
    super.exBuff();
  }

  /** The attributes stay changed for their own time, also when this buff is taken away before. */
  override exitBuff(): void {
    this.buff1?.exitBuff();
    this.buff2?.exitBuff();
    super.exitBuff();
  }
}
