import type { CardOf, ChatCard } from '../chat-cards';
import type { ChatMsgType } from '../public-def/chat';
import { Slot } from './slot';

/** The line of the home screen for a card: its text, or nothing where there is no line for it. */
export type ChatLines = { [Kind in ChatMsgType]?: (card: CardOf<Kind>) => string | null };

export const chatLines = new Slot<(card: never) => string | null, ChatLines>();

/** Nothing where no feature has a line of its own for the kind. */
export const lineOf = (card: ChatCard): string | null | undefined =>
  chatLines.get(card.type)?.(card as never);
