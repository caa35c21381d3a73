import { WHOLE } from '../../units/damage/fight-attr';
import { isSuccess } from '../../units/damage/rolls';
import { Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';
import type { BuffType } from '../buff-type';

/** Of creatures: their blows may be stronger. Values: chance, by how much. Answers the whole damage. */
export class Buff8301 extends Buff implements HooksOf<typeof BuffType.zh_shjs_buff> {
  exZhshjsBuff(damage: number): number {
    return isSuccess(this.A?.ff?.random, this.value(0)) ? damage + (damage * this.value(1)) / WHOLE : damage;
  }
}
