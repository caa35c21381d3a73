import { IconType, NumType } from '../../effects/tip-kinds';
import { Buff } from '../buff';

/** Takes the first good thing from its bearer that can be taken. */
export class Buff200 extends Buff {
  override exBuff(): void {
    const gift = this.B.getAllBuffCanRemove().find(buff => buff !== this && !buff.isDebuff());
    if (gift) {
      this.B.floatWord(IconType.qs, NumType.none, 0);
      gift.remove();
    }
    super.exBuff();
  }
}
