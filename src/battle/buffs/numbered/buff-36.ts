import { strikes } from '../../effects/strikes';
import type { AttrChange } from '../buff';
import { changeOf } from '../derived-buffs';
import { CasterTickingBuff } from '../states/ticking-buff';

/** Brings a strike down on the enemy again and again. Values: seconds between, and damage, where 1 is 100 %. */
export class Buff36 extends CasterTickingBuff {
  override exBuff(): void {}

  protected override get period(): number {
    return this.value(0);
  }

  protected override tick(): void {
    this.A?.buffSkill(strikes[36], this.value(1));
  }

  /** Its values are meant for more than attributes, so the lists need not match. */
  override getAttr(): AttrChange {
    return changeOf(this, [this.value(0), this.value(1)]);
  }
}
