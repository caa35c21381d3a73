import type { SkillGiftRow } from '#features/shop/rows';
import { runsOf } from '#server/activities';
import { type Feature, refuse } from '#server/feature';
import { giveAll } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { rechargeType } from '#state/public-def/recharge';

const { SKILL_GIFT } = ACTIVITY_MODE_TYPE;

const giftOf = (giftId: number): SkillGiftRow =>
  tables.skillGift.find(({ id }) => id === giftId) ?? refuse('no such gift');

const runFor = (player: Player, actId: number, orderedAt?: number) =>
  runsOf(player, SKILL_GIFT, orderedAt).find(({ row }) => row.id === actId);

/** Gifts that raise a skill of the player's choice, one for each day. */
export default {
  activities: {
    [SKILL_GIFT]: {
      begin: () => ({ choise: 0, buyDays: [] }),
      isRed: ({ record }) => record.choise === 0,
      option({ group, record, isOver }, { opt = 0 }) {
        if (isOver) refuse('the activity is over');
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
        if (gift.day > day) refuse('its day has not come');
        if (record.buyDays?.includes(gift.id)) refuse('bought already');
        return tables.recharge.find(({ id }) => id === gift.rechargeId) ?? refuse('no price');
      },
      deliver(player, { typeId, typeIdEx, orderedAt }) {
        // The activity may have ended since, and even begun anew.
        const record = runFor(player, typeId, orderedAt)?.record;
        if (record) record.buyDays = [...(record.buyDays ?? []), typeIdEx];
        return giveAll(player, giftOf(typeIdEx).rewards);
      },
    },
  },
} satisfies Feature;
