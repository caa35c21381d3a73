import { WHOLE } from '../../units/damage/fight-attr';
import type { HooksOf } from '../buff-hooks';
import { BuffType } from '../buff-type';
import { layChild } from '../derived-buffs';
import { QuietBuff } from './quiet-buff';

/** The first control that comes makes its caster immune. Value: the second is for how long. */
export class Buff76 extends QuietBuff implements HooksOf<76> {
  /** Uses left. */
  buffCount = 1;

  exMkFsBuff(): void {
    if (this.buffCount <= 0) return;
    this.buffCount--;
    const immunity = layChild(this, this.A, BuffType.mk, [WHOLE]);
    if (immunity) immunity.time = this.value(1);
  }
}
