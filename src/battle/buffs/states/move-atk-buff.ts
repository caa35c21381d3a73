import { Buff } from '../buff';
import { BuffType } from '../buff-type';
import { layChild } from '../derived-buffs';

/** Changes the attributes of its row and, by the first of their values, the speed of walking. */
export class MoveAtkBuff extends Buff {
  buff1: Buff | null = null;
  buff2: Buff | null = null;

  override exBuff(): void {
    const { attr } = this.__skillBuff;
    this.buff1 = layChild(this, this.B, BuffType.attr, undefined, { attr });
    this.buff2 = layChild(this, this.B, BuffType.move, undefined, { attr: attr.slice(0, 1) });
    super.exBuff();
  }

  /** The attributes stay changed for their own time, also when this buff is taken away before. */
  override exitBuff(): void {
    this.buff1?.exitBuff();
    this.buff2?.exitBuff();
    super.exitBuff();
  }
}
