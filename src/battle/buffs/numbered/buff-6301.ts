import { Buff } from '../buff';
import { BuffType } from '../buff-type';
import { layChild } from '../derived-buffs';

/** One of the stacks that a `Buff63` gives. Its row holds the attributes and their changes. */
export class Buff6301 extends Buff {
  buff1: Buff | null = null;

  override exBuff(): void {
    this.buff1 = layChild(this, this.A, BuffType.attr, undefined, { attr: this.__skillBuff.attr });
    // On top of the one that every buff shows.
    this.addBuffEffect();
    super.exBuff();
  }

  override exitBuff(): void {
    this.buff1?.remove();
    super.exitBuff();
  }
}
