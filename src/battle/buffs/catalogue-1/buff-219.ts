import { Buff } from '../buff';
import { BuffType } from '../buff-type';
import { createBuffRef } from '../skill-buff-row';
import { shieldCaster } from '../states/derived-buffs';

/** A shield, and a chance to resist controls. Values: share of health and time of the one, chance and time of the other. */
export class Buff219 extends Buff {
  override exBuff(): void {
    shieldCaster(this, this.value(0), this.value(1));
    const resists = this.A?.addBuff(this.A, createBuffRef(this.__skillBuff, BuffType.mk), [this.value(2)]);
    if (resists) resists.time = this.value(3);
  }

  override exitBuff(): void {}
}
