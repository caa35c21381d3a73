import { WHOLE } from '../../units/damage/fight-attr';
import { isSuccess } from '../../units/damage/rolls';
import { Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';
import { BuffType } from '../buff-type';
import { layChild, ownKey } from '../derived-buffs';

/** Gives its caster, when he is weak, a buff for one occasion. Value: how weak, as a share of his health. */
abstract class LastResort extends Buff {
  /** How often it still does so. */
  buffCount = 0;

  protected abstract readonly charges: number;

  override exBuff(): void {
    this.buffCount = this.charges;
    super.exBuff();
  }

  /** It takes over the values. */
  protected give(type: number): void {
    const caster = this.A;
    if (!caster || this.buffCount <= 0 || caster.hp / caster.attr.fin_hp > this.value(0) / WHOLE) return;
    this.buffCount--;
    layChild(this, caster, type, this.values, ownKey(this));
  }
}

/** Immunity to a blow. Values: health, chance of the immunity; the fourth is how often. */
export class Buff64 extends LastResort implements HooksOf<64> {
  protected get charges(): number {
    return this.value(3);
  }

  exMyBuff(): void {
    this.give(BuffType.my_buff);
  }
}

/** May take the next blow, and is used up by it either way. Value: the second is the chance. */
export class Buff6401 extends Buff implements HooksOf<typeof BuffType.my_buff> {
  exMyBuff(): boolean {
    const isImmune = isSuccess(this.ff?.random, this.value(1));
    this.node.destroy();
    return isImmune;
  }
}

/** Healing, and a guard against a stun. Values: health, share that heals, how often. */
export class Buff70 extends LastResort implements HooksOf<70> {
  protected get charges(): number {
    return this.value(2);
  }

  exHfBuff(): void {
    this.give(BuffType.hf_buff);
  }
}

/** Heals as it comes, then waits for a stun to take. Value: the second is the share that heals. */
export class Buff7001 extends Buff implements HooksOf<typeof BuffType.hf_buff> {
  override exBuff(): void {
    super.exBuff();
    if (this.A) this.A.addHp((this.A.attr.fin_hp * this.value(1)) / WHOLE);
  }

  exHfBuff(): void {
    this.node.destroy();
  }
}
