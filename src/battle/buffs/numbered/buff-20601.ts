import { Buff } from '../buff';
import { BuffType } from '../buff-type';
import { layAttr, layChild, ownKey } from '../derived-buffs';

/**
 * Changes two attributes and heals. Values from the second on: the two changes, their time, the share that heals each
 * second, its time. Whatever the bearer refuses ends the row. All of it counts as his own doing.
 */
export class Buff20601 extends Buff {
  attrBuff1: Buff | null = null;
  attrBuff2: Buff | null = null;

  override exBuff(): void {
    const { __skillBuff: row, B: bearer } = this;
    this.time = this.value(3);
    this.attrBuff1 = layAttr(this, row.attr.slice(0, 1), this.value(1), 1, bearer);
    if (!this.attrBuff1) return;
    this.attrBuff2 = layAttr(this, row.attr.slice(1, 2), this.value(2), 2, bearer);
    if (!this.attrBuff2) return;
    const heals = layChild(this, bearer, BuffType.add_hp, [this.value(4)], ownKey(this, 3), bearer);
    if (heals) heals.time = this.value(5);
  }

  /** The healing goes on for its own time. */
  override exitBuff(): void {
    super.exitBuff();
    this.attrBuff1?.remove();
    this.attrBuff2?.remove();
  }
}
