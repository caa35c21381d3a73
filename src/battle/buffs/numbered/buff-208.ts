import type { AttrChange } from '../buff';
import { changeOf } from '../derived-buffs';
import { TickingBuff } from '../states/ticking-buff';

/** Changes an attribute less and less. Values: at first, seconds of a step, step, at least. */
export class Buff208 extends TickingBuff {
  attrValues = 0;

  override exBuff(): void {
    this.attrValues = this.value(0);
    super.exBuff();
  }

  protected override get period(): number {
    return this.value(1);
  }

  /** The bearer takes the new value when anything else changes its attributes. */
  protected override tick(): void {
    this.attrValues = Math.max(this.attrValues - this.value(2), this.value(3));
  }

  override getAttr(): AttrChange {
    return changeOf(this, [this.attrValues]);
  }
}
