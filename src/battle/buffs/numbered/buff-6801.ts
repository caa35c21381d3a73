import { Buff } from '../buff';

/** Silence: no skills but the weapon. Value: its time, if the caster gives one. */
export class Buff6801 extends Buff {
  override init(...args: Parameters<Buff['init']>): void {
    super.init(...args);
    const [, , , , values, timeFactor = 1] = args;
    if (values) this.time = this.value(0) * timeFactor;
  }
}
