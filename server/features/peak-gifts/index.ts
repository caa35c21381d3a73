import { serverDay } from '#server/areas';
import type { Feature } from '#server/feature';
import { tables } from '#server/tables';
import { _ShopType } from '#state/public-def/shops';

const gifts = tables.shopRef.filter(({ type }) => type === _ShopType.PEAK);
const LAST_DAY = 7;

/** Gifts of an area's first week, each to be had once. The shop sells them; this tells who still has a choice. */
export default {
  playerInfo(player, context) {
    const { total } = player.purchases;
    const isOver = serverDay(player, context) > LAST_DAY || gifts.every(({ id }) => total[id]);
    return { dianfeng: isOver ? {} : Object.fromEntries(gifts.map(({ id }) => [id, total[id] ? 1 : 0])) };
  },
} satisfies Feature;
