/*
 * Passes its own values on to a child buff on the bearer.
 */
import { Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';
import { BuffType } from '../buff-type';
import { layChild } from '../derived-buffs';

/** Attacking strengthens the weapon, by its value. */
export class Buff57 extends Buff implements HooksOf<57> {
  exPgzsBuff(): void {
    // While one is held, further calls neither stack nor renew it.
    if (this.B.getBuffByType(BuffType.pgzs_buff)) return;
    layChild(this, this.B, BuffType.pgzs_buff, this.values);
  }
}
