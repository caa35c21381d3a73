import { WHOLE } from '../../units/damage/fight-attr';
import { Buff } from '../buff';
import { BuffType } from '../buff-type';
import { layChild } from '../derived-buffs';

/** Its caster is immune to controls for the time of the row, also when this buff is taken away before. */
export class Buff9601 extends Buff {
  buff2: Buff | null = null;

  override exBuff(): void {
    this.buff2 = layChild(this, this.A, BuffType.mk, [WHOLE]);
    super.exBuff();
  }

  override exitBuff(): void {
    this.buff2?.exitBuff();
    super.exitBuff();
  }
}
