import { CCError } from '#startup/cc-log';
import { sysData } from '#state/sys-data';
import type { CObject } from '../../units/c-object';
import { WHOLE } from '../../units/damage/fight-attr';
import type { HooksOf } from '../buff-hooks';
import { RestingBuff } from './resting-buff';

/** Hits may lay other buffs on their victim. Values: the keys of those, chance, rest. */
export class Buff225 extends RestingBuff implements HooksOf<225> {
  trigger(target: CObject): void {
    if (this.buffCD > 0) return;
    if (this.values.length < 3) {
      CCError('Buff225:配置错误');
      return;
    }
    // Unlike with other chances, a draw that equals the chance fails.
    const random = this.A?.ff?.random;
    if (!random || random.seedRandom(0, WHOLE) >= this.value(1)) return;
    this.buffCD = this.value(2);
    for (const key of this.ids(0)) target.addBuff(this.A, sysData.sysSkill?.findBuffById(key));
  }
}
