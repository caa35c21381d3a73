import { Buff } from '../buff';
import { BuffType } from '../buff-type';
import { createBuffRef } from '../skill-buff-row';

/** In fights between players all enemies take more damage, by its value. */
export class Buff217 extends Buff {
  override exBuff(): void {
    const caster = this.A;
    if (caster?.ff?.fType !== 2) return;
    const row = createBuffRef(this.__skillBuff, BuffType.pvpcdjm_debuff);
    for (const enemy of [...caster.ff.getEnemy(caster)]) enemy.addBuff(caster, row, this.values);
  }

  override exitBuff(): void {}
}
