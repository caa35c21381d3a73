import { WHOLE } from '../../units/damage/fight-attr';
import { TickingBuff } from './ticking-buff';

/** Heals a share of the greatest health each fight second; at once, if its row has no time. Values: share, time. */
export class AddHpBuff extends TickingBuff {
  override exBuff(): void {
    if (this.value(1) !== 0) this.time = this.value(1);
    if (this.__skillBuff.sustainTime === 0) this.#heal(1);
  }

  override exitBuff(): void {}

  protected override tick(): void {
    this.#heal(0);
  }

  #heal(effect: number): void {
    this.B.addHp(Math.floor((this.B.attr.fin_hp * this.value(0)) / WHOLE), effect);
  }
}
