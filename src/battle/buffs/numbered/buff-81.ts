import { Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';
import type { BuffType } from '../buff-type';

/** Skills may be cast twice. Values: chance, damage of the second cast, how often. */
export class Buff81 extends Buff implements HooksOf<typeof BuffType.cxsf> {
  /** Repeats left. */
  buffCount = 0;

  override exBuff(): void {
    this.buffCount = this.value(2);
    super.exBuff();
  }

  checkBuff81(): boolean {
    return this.buffCount > 0;
  }

  delBuff81(): void {
    this.buffCount = Math.max(0, this.buffCount - 1);
  }
}
