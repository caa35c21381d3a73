/*
 * Puts gems into the sockets of a part, takes them out and combines several of one kind into one
 * of the next level. Both requests do all their checks before they pay, so a refusal costs the
 * player nothing.
 */
import { GEMS_FOR_ONE } from '#features/equipment/gems/composing';
import { type Feature, refuse, serve } from '#server/feature';
import { asOfNow, type Cost, give, giveAll, held, pay } from '#server/items';
import { tables } from '#server/tables';
import { partOf } from './strengthening';

const { hole } = tables.equipConfigRef;

const gemOf = (itemId: number) => tables.gemlvRef.find(({ refId }) => refId === itemId) ?? refuse('no gem');

function nextOf(itemId: number): number {
  const { type, lv } = gemOf(itemId);
  const next = tables.gemlvRef.find(row => row.type === type && row.lv === lv + 1);
  return next?.refId ?? refuse('the highest level');
}

/** Gems in the parts of the body, whose levels open the sockets. */
export default {
  services: [
    // Item 0 takes the gem out.
    serve('connector.equipHandler.gemSlot', (player, { equipType, pos, itemId }) => {
      const part = partOf(player, equipType);
      // An empty socket holds 0, which passes here; only a position outside the list gives
      // undefined and is refused.
      const inlaid = part.gems[pos] ?? refuse('no such socket');
      if (itemId === inlaid) refuse('nothing to change');
      if (itemId) {
        if (gemOf(itemId).type !== equipType) refuse('a gem for another part');
        if (part.lv < hole[pos]!) refuse('the socket is closed');
      }
      // The new gem is paid for and the old one returned before the socket is overwritten. Taking
      // out costs nothing.
      const consumeItems = itemId ? pay(player, [itemId, 1]) : [];
      const rewards = inlaid ? give(player, inlaid, 1) : [];
      part.gems[pos] = itemId;
      return { info: part, consumeItems, rewards };
    }),
    serve('connector.equipHandler.gemCompose', (player, { idList }) => {
      if (idList.length === 0 || new Set(idList).size < idList.length) refuse('none, or one twice');
      const turns = idList.map(itemId => {
        // As many full sets as the player holds are combined; the remainder stays. Gems made by
        // this request are not counted, as all turns are settled beforehand.
        const count = Math.floor(held(player, itemId) / GEMS_FOR_ONE);
        if (count < 1) refuse('too few');
        return { itemId, count, next: nextOf(itemId) };
      });
      const costs = turns.map(({ itemId, count }): Cost => [itemId, count * GEMS_FOR_ONE]);
      const consumeItems = pay(player, ...costs);
      // What is made of one kind may be used up of the next.
      const rewards = giveAll(
        player,
        turns.map(({ next, count }): Cost => [next, count]),
      );
      return { rewards, consumeItems: asOfNow(player, consumeItems) };
    }),
  ],
} satisfies Feature;
