import { Buff } from '../buff';
import { layAttr } from '../derived-buffs';

/** Changes two attributes, each by a buff of its own: the bearer may refuse one of them. */
export class Buff21001 extends Buff {
  buff1: Buff | null = null;
  buff2: Buff | null = null;

  override exBuff(): void {
    const { attr } = this.__skillBuff;
    this.buff1 = layAttr(this, attr.slice(0, 1), this.value(0), 1);
    this.buff2 = layAttr(this, attr.slice(1, 2), this.value(1), 2);
  }

  override exitBuff(): void {
    this.buff1?.remove();
    this.buff2?.remove();
  }
}
