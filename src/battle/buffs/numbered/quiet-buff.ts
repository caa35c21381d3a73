import { Buff } from '../buff';

/** Changes attributes without a picture, whatever its row names. */
export class QuietBuff extends Buff {
  override addBuffEffect(): void {}
}
