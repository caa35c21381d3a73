import { CopyType } from '#state/public-def/copies';
import { PRIVILEGE_CARD_ID, PRIVILEGE_EFFECT } from '#state/public-def/recharge';
import type { CopyTableRow } from './rows';

const { CopyTypeBox, CopyTypeDiamond, CopyTypeSingle, CopyTypeTeam, CopyTypeZhenfa } = CopyType;
const { LIFE_CARD, MONTH_CARD } = PRIVILEGE_CARD_ID;
const { CHOUKA_MAX, COPY_SINGLE, FUWEN_MAX, TAOGUAN_MAX, ZHENFA_MAX } = PRIVILEGE_EFFECT;

/** Privilege cards that add to the tickets of a day, by copy. */
const privileges: Record<number, { effect: PRIVILEGE_EFFECT; cards: PRIVILEGE_CARD_ID[] }> = {
  [CopyTypeBox]: { effect: TAOGUAN_MAX, cards: [MONTH_CARD, LIFE_CARD] },
  [CopyTypeDiamond]: { effect: CHOUKA_MAX, cards: [MONTH_CARD, LIFE_CARD] },
  [CopyTypeTeam]: { effect: FUWEN_MAX, cards: [LIFE_CARD] },
  [CopyTypeZhenfa]: { effect: ZHENFA_MAX, cards: [LIFE_CARD] },
  [CopyTypeSingle]: { effect: COPY_SINGLE, cards: [LIFE_CARD] },
};

/** Tickets of a day, for the client and the server. `bonusOf` tells what a card of the player adds by an effect. */
export function ticketsOfDay(
  { id, upperLimit = 0 }: Pick<CopyTableRow, 'id' | 'upperLimit'>,
  bonusOf: (card: PRIVILEGE_CARD_ID, effect: PRIVILEGE_EFFECT) => number,
): number {
  const { effect, cards } = privileges[id] ?? {};
  return (cards ?? []).reduce((sum, card) => sum + bonusOf(card, effect!), upperLimit);
}
