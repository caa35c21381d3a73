import type { HooksOf } from '../buff-hooks';
import type { BuffType } from '../buff-type';
import { StateBuff } from '../state-buff';

/** One attack in a round is stronger. Values: attacks before it, and by how much. */
export class PgEwshBuff extends StateBuff implements HooksOf<typeof BuffType.pgewsh> {
  /** Weapon attacks of this round. */
  hitCount = 0;
}
