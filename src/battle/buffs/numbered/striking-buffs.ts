import { IconType } from '../../effects/tip-kinds';
import type { CObject } from '../../units/c-object';
import { attackOf } from '../../units/damage/damage-formulas';
import { WHOLE } from '../../units/damage/fight-attr';
import { Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';
import { BuffType } from '../buff-type';
import { layChild, layControl } from '../derived-buffs';

/** Strikes once more from time to time, past all defence. */
abstract class StrikingBuff extends Buff {
  /** Second of the field's clock from which it may do so again. */
  _buffCd = 0;

  /** Answers whether it was ready. */
  protected strike(target: CObject, share: number, rest: number): boolean {
    const now = this.ff?.getSecond() ?? 0;
    if (now < this._buffCd) return false;
    this._buffCd = now + rest;
    target.dedHp((attackOf(this.B.attr) * share) / WHOLE, IconType.none, 0, this.B);
    return true;
  }
}

/** Freezes. Values: rest, time of the frost in units of 100,000, share of attack. */
export class Buff309 extends StrikingBuff implements HooksOf<309> {
  exBuff309(target: CObject): void {
    if (!this.strike(target, this.value(2), this.value(0)) || target.getBuffByType(BuffType.ice)) return;
    layControl(this, target, BuffType.ice, this.value(1) / WHOLE);
  }
}

/** Sends the victim to dreamland. Values: share of attack, three of the `DreamscapeBuff`, its time, rest. */
export class Buff310 extends StrikingBuff implements HooksOf<310> {
  exBuff310(target: CObject): void {
    if (!this.strike(target, this.value(0), this.value(5))) return;
    if (target.getBuffByType(BuffType.dreamscape_debuff)) return;
    const values = [this.value(1), this.value(2), this.value(3)];
    const dream = layChild(this, target, BuffType.dreamscape_debuff, values);
    if (dream) dream.time = this.value(4);
  }
}
