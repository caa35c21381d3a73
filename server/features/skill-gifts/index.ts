/*
 * Sells gifts for one skill that the player picks, each gift tied to a day of the activity. The
 * activity's record holds the choice and the ids of the gifts bought: option writes the first,
 * deliver the second, and price checks an order against both. When the player's career changes,
 * renew translates the record to the matching skill, and deliver does the same for a gift ordered
 * before the change.
 */
import type { SkillGiftRow } from '#features/shop/rows';
import { runsOf } from '#server/activities';
import { FIRST_CAREER } from '#server/careers';
import { type Feature, refuse } from '#server/feature';
import { Heritage } from '#server/features/role/heritage';
import { giveAll } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { rechargeType } from '#state/public-def/recharge';

const { SKILL_GIFT } = ACTIVITY_MODE_TYPE;

const giftOf = (giftId: number): SkillGiftRow =>
  tables.skillGift.find(({ id }) => id === giftId) ?? refuse('no such gift');

/** By the items of skills: who has gone over to another family or branch since has the like of the chosen skill there. */
function likeOf({ info: { roleType = FIRST_CAREER } }: Player, item: number): number {
  const { Id = 0, roleId = 0 } = tables.skillRef?.find(row => row.item === item) ?? {};
  // An item without a skill row, or whose row names no role, stays as it is.
  if (!roleId) return item;
  // Just the one skill is handed over, at level 1, since what is wanted is the id of its
  // counterpart.
  const like = new Heritage(tables, roleId, roleType, { [Id]: 1 }).skill(Id);
  return tables.skillRef?.find(row => row.Id === like)?.item ?? item;
}

/** The gift of the same day for his skill. */
function ownGift(player: Player, giftId: number): SkillGiftRow {
  const gift = giftOf(giftId);
  const item = likeOf(player, gift.skillId);
  const isLike = ({ modelId, skillId, day }: SkillGiftRow) =>
    modelId === gift.modelId && skillId === item && day === gift.day;
  // Without a counterpart on that day the gift itself is used.
  return tables.skillGift.find(isLike) ?? gift;
}

/**
 * Without orderedAt the lookup is for a new order; deliver passes the time of the order to find
 * the run it belongs to.
 */
const runFor = (player: Player, actId: number, orderedAt?: number) =>
  runsOf(player, SKILL_GIFT, orderedAt).find(({ row }) => row.id === actId);

/** Gifts that raise a skill of the player's choice, one for each day. */
export default {
  activities: {
    [SKILL_GIFT]: {
      begin: () => ({ choise: 0, buyDays: [] }),
      renew({ player, record }) {
        const choise = likeOf(player, record.choise);
        if (choise === record.choise) return;
        record.choise = choise;
        // The ids must move along with the choice, or price would not recognise a day as bought
        // and would sell it again.
        record.buyDays = record.buyDays?.map(id => ownGift(player, id).id);
      },
      isRed: ({ record }) => record.choise === 0,
      option({ group, record, isOver }, { opt = 0 }) {
        if (isOver) refuse('the activity is over');
        // The first purchase fixes the choice.
        if (record.buyDays?.length) refuse('gifts of another skill have been bought');
        if (!tables.skillGift.some(row => row.modelId === group && row.skillId === opt))
          refuse('no such skill');
        record.choise = opt;
        return {};
      },
    },
  },
  goods: {
    [rechargeType.skillGift]: {
      price(player, { typeId, typeIdEx }) {
        const { group, record, day, isOver } = runFor(player, typeId) ?? refuse('no such activity runs');
        const gift = giftOf(typeIdEx);
        if (isOver) refuse('the activity is over');
        if (gift.modelId !== group || gift.skillId !== record.choise) refuse('not of the chosen skill');
        // On day 3 the gifts of days 1 to 3 can be had, that of day 4 cannot.
        if (gift.day > day) refuse('its day has not come');
        if (record.buyDays?.includes(gift.id)) refuse('bought already');
        return tables.recharge.find(({ id }) => id === gift.rechargeId) ?? refuse('no price');
      },
      deliver(player, { typeId, typeIdEx, orderedAt }) {
        // The activity may have ended since, and even begun anew.
        const record = runFor(player, typeId, orderedAt)?.record;
        const { id, rewards } = ownGift(player, typeIdEx);
        // Without a record there is nothing to mark, but the rewards are still given.
        if (record) record.buyDays = [...(record.buyDays ?? []), id];
        return giveAll(player, rewards);
      },
    },
  },
} satisfies Feature;
