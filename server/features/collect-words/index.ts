/*
 * Runs the activity in which words are traded for rewards. The record holds how often each trade
 * was made and which trades should not remind; the red mark and the trade both start from the rows
 * that tradesOf finds for the group.
 */
import { isUsedUp, remindsOf, type TradeRow, WordsOption } from '#features/collect-words/trades';
import { type Feature, refuse } from '#server/feature';
import { asOfNow, giveAll, held, pay } from '#server/items';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';

const { activityGenericCollectRef: groups = [], activityGenericCollectShopRef: trades = [] } = tables;

function tradesOf(group: number): TradeRow[] {
  // An unknown group has no trades, so every option asked for it ends in a refusal.
  const ids = groups.find(row => row.group === group)?.shop ?? [];
  return trades.filter(({ id }) => ids.includes(id));
}

/** Characters, which the tasks of the day bring, make words that are traded for rewards. */
export default {
  activities: {
    [ACTIVITY_MODE_TYPE.COLLECT_WORD]: {
      begin: () => ({ rewardGets: {}, noRemind: [] }),
      isRed: ({ player, group, record }) => remindsOf(tradesOf(group), record, id => held(player, id)),
      option({ player, group, record }, { opt, id, on }) {
        const row = tradesOf(group).find(each => each.id === id) ?? refuse('no such trade');
        if (opt === WordsOption.remind) {
          // The id is taken out first in either case, so switching a reminder off twice still
          // lists it once.
          const others = record.noRemind.filter(each => each !== row.id);
          record.noRemind = on ? others : [...others, row.id];
          return {};
        }
        if (opt !== WordsOption.trade) refuse('no such operation');
        if (isUsedUp(row, record)) refuse('no more of it');
        // Paying comes before counting and giving, so a refused payment leaves the record
        // untouched.
        const consumeItems = pay(player, ...row.material);
        record.rewardGets[row.id] = (record.rewardGets[row.id] ?? 0) + 1;
        const reward = giveAll(player, row.reward);
        return { data: record, reward, consumeItems: asOfNow(player, consumeItems) };
      },
    },
  },
} satisfies Feature;
