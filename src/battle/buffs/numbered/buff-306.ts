import { countDown } from '../../effects/reached';
import { Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';

/** Strengthens a weapon attack from time to time. Values: by how much; the third is its rest. */
export class Buff306 extends Buff implements HooksOf<306> {
  /** Real seconds until it is ready: neither pause nor speed of the fight change them. */
  buffCD = 0;

  override update(dt: number): void {
    super.update(dt);
    this.buffCD = countDown(this.buffCD, dt);
  }

  checkBuff306(): boolean {
    if (this.buffCD > 0) return false;
    this.buffCD = this.value(2);
    return true;
  }
}
