import { Buff } from './buff';

/** Does nothing but last: the code that acts on it looks it up by its kind. */
export class StateBuff extends Buff {
  override exBuff(): void {}
  override exitBuff(): void {}
}
