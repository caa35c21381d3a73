import { Buff } from '../buff';
import { BuffType } from '../buff-type';
import { layChild, shieldCaster } from '../derived-buffs';

/** A shield, and a chance to resist controls. Values: share of health and time of the one, chance and time of the other. */
export class Buff219 extends Buff {
  override exBuff(): void {
    shieldCaster(this, this.value(0), this.value(1));
    const resists = layChild(this, this.A, BuffType.mk, [this.value(2)]);
    if (resists) resists.time = this.value(3);
  }

  override exitBuff(): void {}
}
