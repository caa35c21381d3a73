/*
 * Turns a kind and its body into a function that draws that card on a sample's node.
 */
import type { Node } from '#engine/node';
import { CardPanel } from '#features/chat/cards/card-panel';
import type { ChatView } from '#features/chat/screen/chat-view';
import { type CardBody, type ChatCard, cardOf, cardText } from '#state/chat-cards';
import type { ChatMsgType } from '#state/public-def/chat';

/** A card as the chat shows it. */
export function card<Kind extends ChatMsgType>(kind: Kind, body: () => CardBody<Kind>) {
  // The body is a function, so it is made anew at each drawing.
  return (node: Node): void => {
    const panel = node.getComponent(CardPanel) as CardPanel<ChatMsgType>;
    panel.draw(cardOf(cardText(kind, body())) as ChatCard as never, {}, {} as ChatView);
  };
}
