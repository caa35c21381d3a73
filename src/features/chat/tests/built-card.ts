/*
 * Builds the node that belongs to a card's type, draws the card on it and hands back the component
 * a test wants to look at.
 */
import type { Component } from '#engine/component';
import { Sprite } from '#engine/ui/sprite';
import { type ChatCard, cardOf } from '#state/chat-cards';
import type { ChatMsgType } from '#state/public-def/chat';
import { builtNode } from '#tests/ui-scene';
import { CardPanel } from '../cards/card-panel';
import { cardFiles } from '../cards/cards';
import type { ChatView } from '../screen/chat-view';

/** Draws a card as the chat does, for tests. */
export async function cardOfType<Card extends Component>(type: new (...args: never[]) => Card, card: object) {
  // The round trip through JSON lets cardOf parse text, as it would for a received message.
  const content = cardOf(JSON.stringify(card)) as ChatCard;
  const node = await builtNode(`view/chat/cards/${cardFiles[content.type]}`);
  (node.getComponent(CardPanel) as CardPanel<ChatMsgType>).draw(content as never, {}, {} as ChatView);
  return node.getComponent(type) as Card;
}

/**
 * A node without sprites counts as grey, too.
 */
export const isGrey = ({ node }: Component) => node.getComponentsInChildren(Sprite).every(({ grey }) => grey);
