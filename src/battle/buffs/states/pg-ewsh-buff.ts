import type { HooksOf } from '../buff-hooks';
import type { BuffType } from '../buff-type';
import { rowValue } from '../skill-buff-row';
import { StateBuff } from '../state-buff';

/** One attack in a round is stronger. Values: attacks before it, and by how much. */
export class PgEwshBuff extends StateBuff implements HooksOf<typeof BuffType.pgewsh> {
  /** Weapon attacks of this round. */
  hitCount = 0;

  /** How many come before the strong one stands in the row, whatever the giver says. */
  get isFull(): boolean {
    return this.hitCount > rowValue(this.__skillBuff, 0);
  }
}
