import { WHOLE } from '../../units/damage/fight-attr';
import { TickingBuff } from '../states/ticking-buff';

const OF_LOST_HEALTH = 2;

/** Heals each fight second. Values: 2 for a share of the lost health, else of the greatest; the share. */
export class Buff727 extends TickingBuff {
  override exBuff(): void {}
  override exitBuff(): void {}

  protected override tick(): void {
    const { attr, hp } = this.B;
    const whole = this.value(0) === OF_LOST_HEALTH ? attr.fin_hp - hp : attr.fin_hp;
    this.B.addHp((whole * this.value(1)) / WHOLE, 0);
  }
}
