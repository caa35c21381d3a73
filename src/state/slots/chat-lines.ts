import type { CardOf, ChatCard } from '../chat-cards';
import type { ChatMsgType } from '../public-def/chat';
import { slot } from './slot';

/** The line of the home screen for a card: its text, or nothing where there is no line for it. */
export type ChatLines = { [Kind in ChatMsgType]?: (card: CardOf<Kind>) => string | null };

const lines = slot<(card: never) => string | null>();

export function addChatLines(added: ChatLines): void {
  for (const [kind, line] of Object.entries(added)) lines.set(Number(kind), line);
}

/** Nothing where no feature has a line of its own for the kind. */
export const lineOf = (card: ChatCard): string | null | undefined => lines.get(card.type)?.(card as never);
