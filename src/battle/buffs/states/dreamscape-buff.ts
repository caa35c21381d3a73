import { AttrNames } from '#state/public-def/attributes';
import { Buff } from '../buff';
import { layAttr } from '../derived-buffs';

/**
 * Slows attacks. Of its values the second is by how much, which units also take off the speed of their clips; the
 * third lessens what heals the bearer.
 */
export class DreamscapeBuff extends Buff {
  buff1: Buff | null = null;

  override exBuff(): void {
    this.buff1 = layAttr(this, [AttrNames.spd_bonus], -this.value(1), 1);
    super.exBuff();
  }

  override exitBuff(): void {
    this.buff1?.remove();
    super.exitBuff();
  }
}
