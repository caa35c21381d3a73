import { countDown } from '../../effects/reached';
import { Buff } from '../buff';

/** Has to rest after each use. */
export class RestingBuff extends Buff {
  /** Fight seconds until it is ready. */
  buffCD = 0;

  override updateBuff(seconds: number): void {
    this.buffCD = countDown(this.buffCD, seconds);
  }
}
