import { cardEnd, grantedGrade } from '#features/recharge/cards/card-rules';
import type { CardRow } from '#features/recharge/rows';
import { PRIVILEGE_CARD_ID, type PRIVILEGE_EFFECT } from '#state/public-def/recharge';
import { contextOf } from './context';
import type { Player } from './players';
import { tables } from './tables';

declare module './players' {
  interface Player {
    /** Privilege cards that he has ever bought. Times in server seconds. */
    privileges: Record<number, { buyTime: number; buyReward: number; buyCount: number }>;
    /** When he took the free gift of the day last. */
    freeGift: number;
  }
}

const { LIFE_CARD } = PRIVILEGE_CARD_ID;

export const cardRow = (cardId: number): CardRow | undefined =>
  tables.privilegeRef.find(({ id }) => id === cardId);

const lifeLevels = tables.privilegeRef.filter(({ type }) => type === cardRow(LIFE_CARD)?.type);

export function isInForce(player: Player, row: CardRow): boolean {
  // Others ask for new players before their cards are there.
  const card = player.privileges?.[row.id];
  return card !== undefined && contextOf(player).now < cardEnd(row, card.buyTime);
}

/** Any level of the lifetime card counts as that card. */
export function hasCard(player: Player, cardId: number): boolean {
  const rows = cardId === LIFE_CARD ? lifeLevels : tables.privilegeRef.filter(({ id }) => id === cardId);
  return rows.some(row => isInForce(player, row));
}

/** What the cards in force grant of an effect; 0 for nothing. */
export function privilege(player: Player, effect: PRIVILEGE_EFFECT): number {
  const cards = tables.privilegeRef.filter(row => isInForce(player, row));
  const grade = grantedGrade(cards, effect);
  return tables.privilegeEffectRef.find(({ id }) => id === grade)?.effectConfig ?? 0;
}

/** What one card of the player adds by an effect. */
export const cardBonus = (player: Player, card: PRIVILEGE_CARD_ID, effect: PRIVILEGE_EFFECT): number =>
  hasCard(player, card) ? privilege(player, effect) : 0;
