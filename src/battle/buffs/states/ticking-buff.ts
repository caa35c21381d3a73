import { reached } from '../../effects/reached';
import { Buff } from '../buff';

/** Acts once in a while; without a period of its own, each fight second. */
export abstract class TickingBuff extends Buff {
  /** Fight seconds since it last acted. */
  doTime = 0;

  protected get period(): number {
    return 1;
  }

  protected abstract tick(): void;

  override updateBuff(seconds: number): void {
    this.doTime += seconds;
    if (!reached(this.doTime, this.period)) return;
    this.doTime = 0;
    this.tick();
  }
}

/** Stands still while its caster is dead. */
export abstract class CasterTickingBuff extends TickingBuff {
  override updateBuff(seconds: number): void {
    if (this.A?.isAlive) super.updateBuff(seconds);
  }
}
