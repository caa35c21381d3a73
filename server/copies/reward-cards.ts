import type { ReplyOf } from '#messages/routes';
import type { CopyType } from '#state/public-def/copies';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { WHOLE } from '#state/utils/number-texts';
import { type Context, refuse } from '../feature';
import { type Cost, giveAll, pay } from '../items';
import type { Player } from '../players';
import { hasCard } from '../privilege-cards';
import { tables } from '../tables';

/** Bonuses on the cards; the last ones come rarely. */
const free = [10_000, 15_000, 20_000, 30_000, 50_000];
const bought = [30_000, 40_000, 50_000, 80_000, 100_000];

type EndReply = ReplyOf<'connector.copyHandler.copyEnd'>;

/** What the fight itself has earned beside them. */
type Bonuses = Pick<EndReply, 'baseAdd' | 'teamAdd'>;

/** What the cards after a fight add to its rewards. */
interface Cards extends Bonuses {
  copyType: number;
  base: readonly Cost[];
  extend: number;
  buy: number;
  isBought: boolean;
}

declare module '../players' {
  interface Player {
    /** Of his last fight. */
    cards?: Cards;
  }
}

const share = (rewards: readonly Cost[], bonus: number): Cost[] =>
  rewards.flatMap(([itemId, amount]) => {
    const more = Math.floor((amount * bonus) / WHOLE);
    return more > 0 ? [[itemId, more] as const] : [];
  });

/** Lays out the cards. Answers all that the player gets at once: one of them is free. */
export function dealCards(
  player: Player,
  { random }: Context,
  copyType: CopyType,
  base: readonly Cost[],
  { baseAdd = 0, teamAdd = 0 }: Bonuses,
): Cost[] {
  const draw = (cards: readonly number[]) => cards[Math.floor(random.next() ** 2 * cards.length)]!;
  const extend = draw(free);
  player.cards = { copyType, base, baseAdd, teamAdd, extend, buy: draw(bought), isBought: false };
  return [...base, ...[baseAdd, extend, teamAdd].flatMap(bonus => share(base, bonus))];
}

/** As the reply tells of them. */
export function cardsOf({ cards }: Player): EndReply {
  if (!cards) return {};
  const { base, baseAdd, teamAdd, extend, buy } = cards;
  const baseRewards = base.map(([itemId, amount]) => ({ itemId, amount }));
  return { baseRewards, baseAdd, teamAdd, extendPercs: [extend], buyPercs: [buy] };
}

/** The second card can be bought once; it costs nothing with a month card. Whose answer was lost can ask again. */
export function buyCard(player: Player): ReplyOf<'connector.copyHandler.copyBuyReward'> {
  const { cards } = player;
  if (!cards) refuse('no card to be bought');
  if (cards.isBought) return {};
  const price = tables.copyRef.find(({ id }) => id === cards.copyType)?.additionalConsumption;
  if (!price) refuse('the card is not for sale');
  const consumeItems = hasCard(player, PRIVILEGE_CARD_ID.MONTH_CARD) ? [] : pay(player, price);
  cards.isBought = true;
  return { consumeItems, rewards: giveAll(player, share(cards.base, cards.buy)) };
}
