import { AttrNames } from '#state/public-def/attributes';
import { contextOf } from '../context';
import type { Player } from '../players';

/** No hero deals more in a second than this many times his attack. */
const MOST_A_SECOND = 200;

/** What a player can deal in so many seconds, whatever his client says. */
export const mostDamage = (player: Player, seconds: number): number =>
  (contextOf(player).totals().attr[AttrNames.atk] ?? 0) * MOST_A_SECOND * seconds;
