/*
 * Lets a player fill the select packs of the shop with rewards of his choice. A request passes the
 * checks of operation, activity and pack, then `chosenFor` turns its flat list into a map from
 * slot to reward. That map is kept with the player's purchases, not in the activity record, which
 * goes back unchanged.
 */
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { _ShopType } from '#state/public-def/shops';
import { type Feature, refuse } from '../feature';
import { tables } from '../tables';
import { boughtOf } from './shop';

const CHOOSE = 2;
const packs = tables.shopRef.filter(({ type }) => type === _ShopType.SELECT);

/** Gift packs that the player composes; the shop sells them. */
export default {
  activities: {
    [ACTIVITY_MODE_TYPE.AUTO_SELECT_GIFT]: {
      begin: () => ({ buyGifts: {} }),
      // Red as long as a pack with an amount of zero or less has not been bought yet.
      isRed: ({ player }) => packs.some(({ id, amount }) => amount <= 0 && boughtOf(player, id) === 0),
      option({ player, record, isOver }, { opt, shopId = 0 }, { choices = [] }) {
        if (opt !== CHOOSE) refuse('no such operation');
        if (isOver) refuse('the activity is over');
        if (!packs.some(({ id }) => id === shopId)) refuse('no such pack');
        // Replaces the whole earlier choice for this pack. A refusal inside `chosenFor` comes
        // before the assignment, so the old choice then stays.
        player.purchases.choices[shopId] = chosenFor(shopId, choices);
        return { data: record };
      },
    },
  },
} satisfies Feature;

/** From slots, each followed by its reward. Slots may be left open. */
function chosenFor(shopId: number, choices: readonly number[]): Record<number, number> {
  // `choices` holds pairs: [0, 2, 1, 0] becomes { 0: 2, 1: 0 }. An empty list gives an empty map,
  // and of two pairs for one slot the later one counts.
  const slots = tables.selectGiftRef.find(({ id }) => id === shopId)?.selectReward ?? [];
  const chosen: Record<number, number> = {};
  for (let i = 0; i < choices.length; i += 2) {
    // A last slot without its reward gets -1, which no pool has, so an odd list is refused.
    const [slot = 0, reward = -1] = choices.slice(i, i + 2);
    const pool = tables.selectGiftRewardRef.find(({ id }) => id === slots[slot]);
    if (!pool?.reward[reward]) refuse('no such reward');
    chosen[slot] = reward;
  }
  return chosen;
}
