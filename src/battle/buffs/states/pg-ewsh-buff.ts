import type { HooksOf } from '../buff-hooks';
import type { BuffType } from '../buff-type';
import { rowValue } from '../skill-buff-row';
import { StateBuff } from '../state-buff';

/** One attack in a round is stronger. Values: attacks before it, and by how much. */
export class PgEwshBuff extends StateBuff implements HooksOf<typeof BuffType.pgewsh> {
  /** Weapon attacks of this round. */
  hitCount = 0;

  /** The present attack is the strong one. How many come before it stands in the row: no giver can change that. */
  get isStrong(): boolean {
    return this.hitCount > rowValue(this.__skillBuff, 0);
  }
}
