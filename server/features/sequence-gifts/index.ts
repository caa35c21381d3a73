/*
 * Runs groups of gifts that are open for a limited time, some free and some for money. Asking for
 * the info starts the groups that are due; taking or buying a gift then needs a running group, so
 * the info request has to come first. Both ways go through `checkGift` and end in `give`, which
 * writes to the `taken` list that the checks read. Times are in seconds.
 */
import { isGiftOpen } from '#features/sequence-gifts/way';
import type { OrderGiftRow } from '#features/shop/rows';
import { type Feature, refuse, serve } from '#server/feature';
import { giveAll } from '#server/items';
import { isOpenTo } from '#server/open-functions';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { meets } from '#server/tasks';
import { HOUR } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';

declare module '#server/players' {
  interface Player {
    /** By group: when it ends, and the gifts that he has taken. */
    sequenceGifts?: Record<number, { endTime: number; taken: number[] }>;
  }
}

const MONEY = 1;

/**
 * `refuse` does not return, so callers get a row and need no test for undefined.
 */
const giftOf = (id: number): OrderGiftRow =>
  tables.orderGift.find(row => row.id === id) ?? refuse('no such gift');

/** It has time and gifts left. */
function runs({ sequenceGifts }: Player, groupId: number, now: number): boolean {
  // A group whose gifts are all taken no longer runs, even with time left, and so stops hiding
  // others of its type.
  const group = sequenceGifts?.[groupId];
  const isLeft = (row: OrderGiftRow) => row.group === groupId && !group?.taken.includes(row.id);
  return !!group && group.endTime > now && tables.orderGift.some(isLeft);
}

/** Each group begins once, when the player has come far enough and no other one of its kind hides it. */
function begin(player: Player, now: number): void {
  // Tested here because the info request, which calls this, has an entry of its own in
  // `otherNeeds`.
  if (!isOpenTo(player, Functions.SEQUENCE_GIFTS)) return;
  player.sequenceGifts ??= {};
  const groups = tables.orderGiftGroup;
  for (const { id, type, open, hours } of groups) {
    // An entry stays after its time is over, which is what keeps a group from beginning twice.
    if (player.sequenceGifts[id] || !open.every(condition => meets(player, condition))) continue;
    // Entries made earlier in this loop count too: if two groups of one type are due, the first in
    // the table begins and the second waits for a later request.
    if (groups.some(other => other.type === type && runs(player, other.id, now))) continue;
    player.sequenceGifts[id] = { endTime: now + hours * HOUR, taken: [] };
  }
}

/** Refuses what the player cannot have now. */
function checkGift(player: Player, gift: OrderGiftRow, now: number): void {
  const group = player.sequenceGifts?.[gift.group];
  // The end itself is already too late, just as `runs` and the info request treat it.
  if (!group || group.endTime <= now) refuse('its group does not run');
  if (group.taken.includes(gift.id)) refuse('taken already');
  const gifts = tables.orderGift.filter(row => row.group === gift.group);
  // Whether a gift is open depends on the other gifts of its group and on those taken, so the
  // whole group is handed over.
  if (!isGiftOpen(gift, gifts, group.taken, condition => meets(player, condition))) refuse('still closed');
}

/**
 * Checks nothing itself; `checkGift` has to come before it. Marking the gift as taken also counts
 * towards opening others in the group.
 */
function give(player: Player, { id, group, rewards }: OrderGiftRow) {
  player.sequenceGifts?.[group]?.taken.push(id);
  return giveAll(player, rewards);
}

/** Gifts of which each opens the next. */
export default {
  goods: {
    [rechargeType.orderGift]: {
      // All checks for a bought gift are made here, when its price is asked. The first entry of
      // the gift's `price` is the id of a recharge row.
      price(player, { typeId }, { now }) {
        const gift = giftOf(typeId);
        if (gift.type !== MONEY) refuse('not for money');
        checkGift(player, gift, now);
        return tables.recharge.find(({ id }) => id === gift.price?.[0]) ?? refuse('no price');
      },
      deliver: (player, { typeId }) => give(player, giftOf(typeId)),
    },
  },
  needs: Functions.SEQUENCE_GIFTS,
  otherNeeds: {
    'connector.shopHandler.orderGiftInfo': null,
  },
  services: [
    serve('connector.shopHandler.orderGiftInfo', (player, _, { now }) => {
      begin(player, now);
      // Groups that are over stay stored and are only left out of the reply.
      const groups = Object.entries(player.sequenceGifts ?? {}).filter(([, { endTime }]) => endTime > now);
      return {
        groups: groups.map(([id, { endTime, taken }]) => ({ groupId: Number(id), endTime, gets: taken })),
      };
    }),
    serve('connector.shopHandler.orderGiftReward', (player, { id }, { now }) => {
      const gift = giftOf(id);
      // Without this a gift that costs money could be had through the free request.
      if (gift.type === MONEY) refuse('only for money');
      checkGift(player, gift, now);
      return { rewards: give(player, gift) };
    }),
  ],
} satisfies Feature;
