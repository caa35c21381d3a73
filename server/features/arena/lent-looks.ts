import type { ItemChange } from '#messages/records/item-change';
import type { Context } from '#server/feature';
import { itemRow } from '#server/items';
import { lookRow, looksOf, unlockLook } from '#server/looks';
import type { Player } from '#server/players';
import { DAY } from '#startup/game-calendar';

/** An item that lends a look, such as a title: its `effect` names the kind, the look and the days. */
export function lendLook(
  player: Player,
  itemId: number,
  amount: number,
  { now, push }: Context,
): ItemChange[] {
  const [type = 0, id = 0, days = 0] = itemRow(itemId)?.effect ?? [];
  const look = lookRow(id);
  const change = { itemId, amount, newAmount: 0 };
  const lentUntil = player.info.skinTime?.[id];
  // Who has it for good needs it no longer.
  if (!look || (looksOf(player)[type]?.includes(id) && !lentUntil)) return [change];
  const endDtSec = Math.max(now, lentUntil ?? 0) + amount * days * DAY;
  if (lentUntil) player.info.skinTime = { ...player.info.skinTime, [id]: endDtSec };
  else unlockLook(player, look, endDtSec);
  push('onSkinActive', { type, id, endDtSec });
  return [change];
}
