/** Pays for the levels of all cards. */
export const CARD_DUST = 150_001;

/** Pays for a summon of cards. */
export const CARD_TICKET = 150_002;

export const pieceOf = (cardId: number): number => 151_000 + cardId;
export const wholeCardOf = (cardId: number): number => 152_000 + cardId;
