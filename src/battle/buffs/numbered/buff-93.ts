import { CCError } from '#startup/cc-log';
import { reached } from '../../effects/reached';
import { isSuccess } from '../../units/damage/rolls';
import { Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';
import type { BuffType } from '../buff-type';

/** Its bearer may cast a skill beside his own. Values: chance, the skills, rest, how often. */
export class Buff93 extends Buff implements HooksOf<typeof BuffType.buff99> {
  /** Casts so far. */
  count = 0;
  /** Fight seconds since the last one; it comes well rested. */
  cd_time = 100;

  override updateBuff(seconds: number): void {
    this.cd_time += seconds;
  }

  isOk(): boolean {
    if (this.values.length < 4) {
      CCError('buff配置错误:', this.values);
      return false;
    }
    if (this.count >= this.value(3) || !reached(this.cd_time, this.value(2))) return false;
    if (!isSuccess(this.ff?.random, this.value(0))) return false;
    this.cd_time = 0;
    this.count++;
    return true;
  }
}
