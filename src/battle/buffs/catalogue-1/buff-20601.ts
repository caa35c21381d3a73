import { Buff } from '../buff';
import { BuffType } from '../buff-type';
import { childKey, createBuffRef } from '../skill-buff-row';
import { layAttr } from '../states/derived-buffs';

/**
 * Changes two attributes and heals. Values from the second on: the two changes, their time, the share that heals each
 * second, its time. Whatever the bearer refuses ends the row.
 */
export class Buff20601 extends Buff {
  attrBuff1: Buff | null = null;
  attrBuff2: Buff | null = null;

  override exBuff(): void {
    const row = this.__skillBuff;
    this.time = this.value(3);
    this.attrBuff1 = layAttr(this, row.attr.slice(0, 1), this.value(1), 1);
    if (!this.attrBuff1) return;
    this.attrBuff2 = layAttr(this, row.attr.slice(1, 2), this.value(2), 2);
    if (!this.attrBuff2) return;
    const healing = { ...createBuffRef(row, BuffType.add_hp), key: childKey(row, 3) };
    const heals = this.B.addBuff(this.A, healing, [this.value(4)]);
    if (heals) heals.time = this.value(5);
  }

  /** The healing goes on for its own time. */
  override exitBuff(): void {
    super.exitBuff();
    this.attrBuff1?.remove();
    this.attrBuff2?.remove();
  }
}
