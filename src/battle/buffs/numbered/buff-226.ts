import { reached } from '../../effects/reached';
import { Buff } from '../buff';

/** Cleanses its caster again and again. Values: seconds before it begins, seconds between, how many buffs it looks at. */
export class Buff226 extends Buff {
  /** Fight seconds since it came, and since the last time. */
  xtime = 0;
  xtime2 = 0;

  override updateBuff(seconds: number): void {
    this.xtime += seconds;
    if (!reached(this.xtime, this.value(0))) return;
    this.xtime2 += seconds;
    if (!reached(this.xtime2, this.value(1))) return;
    this.xtime2 = 0;
    for (const buff of this.A?.getAllBuffCanRemove().slice(0, this.value(2)) ?? []) {
      if (buff.isDebuff()) buff.remove();
    }
  }
}
