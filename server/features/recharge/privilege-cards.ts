/*
 * Sells privilege cards and hands out their daily rewards and the free gift of the day. `price`
 * decides whether a card may be ordered, and `deliver` writes the purchase into
 * `player.privileges`, from which all else follows. Claims go the same way: find what is waiting,
 * stamp it as taken with the present time, and give it through `paid`, which refuses when nothing
 * was found.
 */
import {
  bagDays,
  cardEnd,
  cardsElsewhere,
  dailyRewards,
  isForGood,
  isTakenToday,
} from '#features/recharge/cards/card-rules';
import type { CardRow } from '#features/recharge/rows';
import { awaitTickets } from '#server/copies/copy-tickets';
import { type Feature, refuse, serve } from '#server/feature';
import { type Cost, giveAll } from '#server/items';
import { isOpenTo, needOpen } from '#server/open-functions';
import type { Player } from '#server/players';
import { cardRow, isInForce } from '#server/privilege-cards';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import { PRIVILEGE_CARD_ID, rechargeType } from '#state/public-def/recharge';

const { DAY_REWARD, LIFE_CARD } = PRIVILEGE_CARD_ID;

/** Since then lucky bags lie ready. */
function unlockLifeCard(player: Player, now: number): void {
  // Set once and then kept, since the bags are counted from this moment.
  if (!player.info.lifeCardUnlockTime && isOpenTo(player, Functions.LIFE_CARD))
    player.info.lifeCardUnlockTime = now;
}

/**
 * Finds nothing for the lowest level of a type, which therefore has no condition of this kind.
 */
const levelBelow = ({ type, lv }: CardRow) =>
  tables.privilegeRef.find(row => row.type === type && row.lv === lv - 1);

/**
 * The order of the checks matters: `buyReward` is read only for a card in force, as a card never
 * bought has no entry in `privileges`.
 */
const isWaiting = (player: Player, row: CardRow, now: number): boolean =>
  dailyRewards(row).length > 0 &&
  isInForce(player, row) &&
  !isTakenToday(player.privileges[row.id]!.buyReward, now);

/** The daily rewards of cards, which count as taken from here on. */
function take(player: Player, rows: readonly CardRow[], now: number): Cost[] {
  // Expects rows that have passed `isWaiting`; it checks nothing itself, and a card without an
  // entry would make it fail.
  for (const { id } of rows) player.privileges[id]!.buyReward = now;
  return rows.flatMap(dailyRewards);
}

function takeFreeGift(player: Player, now: number): readonly Cost[] {
  if (isTakenToday(player.freeGift, now)) return [];
  // Stamped even if the table has no free rewards, so the next call today gives an empty list as
  // well.
  player.freeGift = now;
  return cardRow(DAY_REWARD)?.freeRewards ?? [];
}

function paid(player: Player, rewards: readonly Cost[]) {
  if (rewards.length === 0) refuse('nothing waits today');
  return { reward: giveAll(player, rewards) };
}

/** What piled up before the purchase. Today's are among the daily rewards. */
function piledBags({ info }: Player, row: CardRow, now: number): Cost[] {
  // Just the first of the daily rewards piles up.
  const bags = dailyRewards(row)[0];
  if (row.id !== LIFE_CARD || !info.lifeCardUnlockTime || !bags) return [];
  // Today is taken off, because it can still be claimed as a daily reward. If `bagDays` gives 10
  // and a day brings 2 bags, 9 * 2 = 18 are paid; if it gives 1, none are.
  const days = bagDays(info.lifeCardUnlockTime, now, row.totalBag ?? 1) - 1;
  return days > 0 ? [[bags[0], bags[1] * days]] : [];
}

/** Two orders may have been paid at the same time: then the second card follows upon the first. */
const timeOfNext = (row: CardRow, buyTime: number): number =>
  isForGood(row) ? buyTime : cardEnd(row, buyTime);

/** Privilege cards, and the gift of the day. What cards grant, others ask `privilege`. */
export default {
  // Players who already have these values keep them; the defaults are for those without.
  begin(player, { now }) {
    player.privileges ??= {};
    player.freeGift ??= 0;
    unlockLifeCard(player, now);
  },
  newDay: (player, { now }) => unlockLifeCard(player, now),
  goods: {
    [rechargeType.shopGift]: {
      // `price` and `deliver` rely on this when they take the row for granted.
      sells: ({ typeId }) => cardRow(typeId) !== undefined,
      price(player, { typeId }) {
        const row = cardRow(typeId)!;
        needOpen(player, row.funcId);
        if (isInForce(player, row)) refuse('the card is in force');
        const below = levelBelow(row);
        // It is not enough to have owned the level below once: it has to be in force now.
        if (below && !isInForce(player, below)) refuse('the level below comes first');
        return tables.recharge.find(({ id }) => id === row.price) ?? refuse('no price');
      },
      // Does not repeat the checks of `price`, so it must cope with a card that has come into
      // force since the order.
      deliver(player, { typeId }, { now }) {
        const row = cardRow(typeId)!;
        const known = player.privileges[typeId];
        // An entry stays after its card has run out, so a renewal brings no piled bags again.
        const bags = known ? [] : piledBags(player, row, now);
        // A card in force is extended by moving its start to its present end: bought on day 0 for
        // 30 days, it gets day 30 as its start and lasts until day 60. One that has run out starts
        // now. `buyReward` is carried over, or a renewal would let today's reward be taken twice.
        player.privileges[typeId] = {
          buyTime: known && isInForce(player, row) ? timeOfNext(row, known.buyTime) : now,
          buyReward: known?.buyReward ?? 0,
          buyCount: (known?.buyCount ?? 0) + 1,
        };
        // Comes after the new entry is stored, so that the card already counts here.
        awaitTickets(player, now);
        return giveAll(player, [...row.openRewards, ...bags]);
      },
    },
  },
  needs: Functions.PRIVILEGE_CARDS,
  otherNeeds: {
    'connector.privilegeHandler.onGetDayReward': Functions.FREE_GIFT,
    'connector.privilegeHandler.onPrivilegeDetailList': null,
  },
  services: [
    serve('connector.privilegeHandler.onPrivilegeDetailList', (player, _, { now }) => ({
      cards: tables.privilegeRef.map(row => ({
        cardId: row.id,
        effect: Number(isInForce(player, row)),
        ...(player.privileges[row.id] ?? { buyTime: 0, buyReward: 0, buyCount: 0 }),
      })),
      dayReward: Number(isTakenToday(player.freeGift, now)),
    })),
    serve('connector.privilegeHandler.onGetPrivilegeDayReward', (player, { cardId }, { now }) => {
      // An unknown card is refused here, a known one with nothing waiting by `paid`, which gets an
      // empty list.
      const row = cardRow(cardId) ?? refuse('no such card');
      return paid(player, isWaiting(player, row, now) ? take(player, [row], now) : []);
    }),
    serve('connector.privilegeHandler.onGetDayReward', (player, _, { now }) => {
      const card = cardRow(DAY_REWARD)!;
      const daily = isWaiting(player, card, now) ? take(player, [card], now) : [];
      // Both parts go into one answer, so the claim is refused only when neither the free gift nor
      // the reward of the card is left.
      return paid(player, [...takeFreeGift(player, now), ...daily]);
    }),
    serve('connector.privilegeHandler.onGetAllReward', (player, _, { now }) => {
      // Collected in full before `take` stamps the cards. Those in `cardsElsewhere` and those
      // whose function is not open to the player are passed over and stay unclaimed.
      const waiting = tables.privilegeRef.filter(
        row => !cardsElsewhere.has(row.id) && isOpenTo(player, row.funcId) && isWaiting(player, row, now),
      );
      return paid(player, [...takeFreeGift(player, now), ...take(player, waiting, now)]);
    }),
  ],
} satisfies Feature;
