import { WHOLE } from '../../units/damage/fight-attr';
import { rowValue } from '../skill-buff-row';
import { CasterTickingBuff } from '../states/ticking-buff';

/** In fights against bosses its caster wins back a share of the health it lacks. The row holds the period and the share. */
export class Buff49 extends CasterTickingBuff {
  override exBuff(): void {}

  protected override get period(): number {
    return rowValue(this.__skillBuff, 0);
  }

  override updateBuff(seconds: number): void {
    if (this.ff?.fType === 1) super.updateBuff(seconds);
  }

  protected override tick(): void {
    const caster = this.A!;
    const lacking = caster.attr.fin_hp - caster.hp;
    caster.addHp(Math.floor((lacking * rowValue(this.__skillBuff, 1)) / WHOLE));
  }
}
