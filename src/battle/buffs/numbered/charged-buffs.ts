import type { HooksOf } from '../buff-hooks';
import { RestingBuff } from './resting-buff';

/** Weakens blows. Values: by how much; from the third on its rest after each, and how many. */
export class Buff30 extends RestingBuff implements HooksOf<30> {
  /** Uses left. */
  buffCount = 0;

  protected get charges(): number {
    return this.value(3);
  }

  protected get rest(): number {
    return this.value(2);
  }

  override exBuff(): void {
    this.buffCount = this.charges;
    super.exBuff();
  }

  isOk(): boolean {
    return this.buffCD === 0 && this.buffCount !== 0;
  }

  delBuffCount(): void {
    this.buffCD = this.rest;
    if (--this.buffCount === 0) this.node.destroy();
  }
}

/** Strengthens weapon attacks. Values: by how much; the last is how many. */
export class Buff302 extends Buff30 implements HooksOf<302> {
  protected override get charges(): number {
    return this.value(this.values.length - 1);
  }

  protected override get rest(): number {
    return 0;
  }
}

/** Strengthens skills. Values: by how much; the last two are how many, and its rest after each. */
export class Buff303 extends Buff30 implements HooksOf<303> {
  protected override get charges(): number {
    return this.value(this.values.length - 2);
  }

  protected override get rest(): number {
    return this.value(this.values.length - 1);
  }
}
