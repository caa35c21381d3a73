import { WHOLE } from '../../units/damage/fight-attr';
import type { HooksOf } from '../buff-hooks';
import { BuffType } from '../buff-type';
import { layChild } from '../derived-buffs';
import { UNTIL_USED_UP } from '../shield-buff';
import { QuietBuff } from './quiet-buff';

/** Shields its caster in need. Values: health, share of the shield, seconds of the field's clock from one to the next. */
export class Buff401 extends QuietBuff implements HooksOf<401> {
  /** Second of the clock at which the last one came. */
  _lastBuffDt = 0;

  exBuff404(): void {
    const { A: caster, __skillBuff } = this;
    const now = this.ff?.getSecond() ?? 0;
    if (!caster || now - this._lastBuffDt < this.value(2)) return;
    if (caster.hp / caster.attr.fin_hp > this.value(0) / WHOLE) return;
    this._lastBuffDt = now;
    const { shieldType = 1 } = __skillBuff;
    layChild(this, caster, BuffType.shield, [this.value(1), shieldType, UNTIL_USED_UP], { shieldType });
  }
}
