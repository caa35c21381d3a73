import { Buff } from '../buff';
import { layAttr } from '../derived-buffs';

/** Changes an attribute that its values name: id, by how much; the fifth is its time. It is the bearer's own doing. */
export class Buff21601 extends Buff {
  attrBuff1: Buff | null = null;

  override exBuff(): void {
    this.time = this.value(4);
    this.attrBuff1 = layAttr(this, [this.value(0)], this.value(1), 1, this.B);
  }

  override exitBuff(): void {
    super.exitBuff();
    this.attrBuff1?.remove();
  }
}
