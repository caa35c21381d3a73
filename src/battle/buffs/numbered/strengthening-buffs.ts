import type { HooksOf } from '../buff-hooks';
import { RestingBuff } from './resting-buff';

/** Has its bearer strengthened in need, by a `Buff20601` with the same values; the last of them is its rest. */
export class Buff206 extends RestingBuff implements HooksOf<206> {
  isOk(): boolean {
    return this.buffCD === 0;
  }

  reset(): void {
    this.buffCD = this.value(7);
  }
}

/** Has its bearer strengthened by critical hits, by a `Buff21601` with the same values; rests at first. */
export class Buff216 extends Buff206 implements HooksOf<216> {
  override exBuff(): void {
    super.exBuff();
    this.reset();
  }

  override reset(): void {
    this.buffCD = this.value(2);
  }
}
