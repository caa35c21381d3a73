import { Buff } from '../buff';
import { BuffType } from '../buff-type';
import { layChild } from '../derived-buffs';

/** In fights between players all enemies take more damage, by its value. */
export class Buff217 extends Buff {
  override exBuff(): void {
    const caster = this.A;
    if (caster?.ff?.fType !== 2) return;
    for (const enemy of [...caster.ff.getEnemy(caster)])
      layChild(this, enemy, BuffType.pvpcdjm_debuff, this.values);
  }

  override exitBuff(): void {}
}
