/*
 * Keeps a stock of shields, filled when the buff starts and drawn on by each roll that succeeds.
 */
import { isSuccess } from '../../units/damage/rolls';
import { Buff } from '../buff';
import type { HooksOf } from '../buff-hooks';
import { BuffType } from '../buff-type';
import { layChild } from '../derived-buffs';
import { UNTIL_USED_UP } from '../shield-buff';

/** Blows may bring a shield. Values: chance, share of health, how often. */
export class Buff71 extends Buff implements HooksOf<71> {
  /** Shields left. */
  buffCount = 0;

  override exBuff(): void {
    this.buffCount = this.value(2);
    super.exBuff();
  }

  exHdBuff(): void {
    // The stock is tested first, so an empty one rolls no chance.
    if (this.buffCount <= 0 || !isSuccess(this.ff?.random, this.value(0))) return;
    // Counted before the shield is laid, whatever comes of the laying.
    this.buffCount--;
    const { shieldType = 1 } = this.__skillBuff;
    layChild(this, this.A, BuffType.shield, [this.value(1), shieldType, UNTIL_USED_UP], { shieldType });
  }
}
