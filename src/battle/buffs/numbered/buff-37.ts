/*
 * Works the ratio out afresh from its values at each read and keeps no state.
 */
import { WHOLE } from '../../units/damage/fight-attr';
import type { HooksOf } from '../buff-hooks';
import type { BuffType } from '../buff-type';
import { StateBuff } from '../state-buff';

const MOST = 100;

/** Career skills bring another strike down. Value: its damage. */
export class Buff37 extends StateBuff implements HooksOf<typeof BuffType.zhsd> {
  get bRatio(): number {
    // Half of WHOLE gives 0.5; without values the ratio is 1.
    return this.values.length > 0 ? Math.min(this.value(0) / WHOLE, MOST) : 1;
  }

  override addBuffEffect(): void {}
}
