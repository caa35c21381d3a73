/*
 * Takes a player's choice of rewards for the select packs of the shop. The activity only checks
 * that the operation, the time and the pack are right; `choose` of the shop feature then handles
 * the choice itself. The activity record is returned as it was.
 */
import { type Feature, refuse } from '#server/feature';
import { boughtOf, choose } from '#server/features/shop/index';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { _ShopType } from '#state/public-def/shops';

const CHOOSE = 2;
/**
 * Filtered once at load; both the red mark and the check of `shopId` use this list.
 */
const packs = tables.shopRef.filter(({ type }) => type === _ShopType.SELECT);

/** Gift packs that the player composes; the shop sells them. */
export default {
  activities: {
    [ACTIVITY_MODE_TYPE.AUTO_SELECT_GIFT]: {
      begin: () => ({ buyGifts: {} }),
      isRed: ({ player }) => packs.some(({ id, amount }) => amount <= 0 && boughtOf(player, id) === 0),
      option({ player, record, isOver }, { opt, shopId = 0 }, _, { selectRewards = '' }) {
        if (opt !== CHOOSE) refuse('no such operation');
        if (isOver) refuse('the activity is over');
        if (!packs.some(({ id }) => id === shopId)) refuse('no such pack');
        // Comes after the checks, so a refused request does not reach the player's choices.
        choose(player, shopId, selectRewards);
        return { data: record };
      },
    },
  },
} satisfies Feature;
