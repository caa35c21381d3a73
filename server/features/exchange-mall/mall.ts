import { isFree } from '#features/activities/gift-rules';
import type { MallRecord } from '#features/exchange-mall/rows';
import type { Run } from '#server/activities';
import { refuse } from '#server/feature';
import { asOfNow, giveAll, pay } from '#server/items';
import { tables } from '#server/tables';

const { activityGenericTreasureHuntRef: malls = [] } = tables;

/** What the mall sells or gives away: rows of the shop's table. */
export const goodsOf = ({ group, record }: Run<MallRecord>): readonly number[] =>
  malls.find(row => row.group === group && row.areaDay === record.areaDay)?.gift ?? [];

/** For items, several at once. */
export const buyInMall = (run: Run<MallRecord>, id: number, times: number): object =>
  buyFrom(goodsOf(run), run, id, times);

/** The same where an activity has a list of goods of its own. */
export function buyFrom(goods: readonly number[], run: Run<MallRecord>, id: number, times: number): object {
  const { player, record } = run;
  const row = goods.includes(id) && tables.shopRef.find(row => row.id === id);
  if (!row || row.canMoney === 1 || isFree(row)) refuse('not to be had so');
  if (run.isOver) refuse('the activity is over');
  const count = (record.giftpack[id] ?? 0) + times;
  const isLimited = row.quotaNumber >= 0;
  if (times < 1 || (isLimited && count > row.quotaNumber)) refuse('not so many');
  const consumeItems = pay(player, [row.itemId, times * row.amount]);
  record.giftpack[id] = count;
  const reward = giveAll(
    player,
    row.rewards.map(([itemId, amount]) => [itemId, times * amount]),
  );
  return { data: record, reward, consumeItems: asOfNow(player, consumeItems) };
}
