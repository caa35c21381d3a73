import { type AttrChange, Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';
import { changeOf } from '../derived-buffs';

/** Changes an attribute less with each blow that the bearer takes. Values: at first, step, at least. */
export class Buff305 extends Buff implements HooksOf<305> {
  /** Steps that are left, down to the least. */
  buffCount = 0;

  override exBuff(): void {
    this.buffCount = this.value(0) / this.value(1);
    super.exBuff();
  }

  delBuffCount(): void {
    const least = this.value(2) / this.value(1);
    if (this.buffCount <= least) return;
    this.buffCount = Math.max(this.buffCount - 1, least);
    this.B.calBuffsAttr();
  }

  override getAttr(): AttrChange {
    return changeOf(this, [this.value(1) * this.buffCount]);
  }
}
