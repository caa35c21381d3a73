import { Component } from '#engine/component';
import type { ChatRecord } from '#messages/records/chat';
import type { CardOf } from '#state/chat-cards';
import type { ChatMsgType } from '#state/public-def/chat';
import type { ChatView } from '../screen/chat-view';

/**
 * Shows one kind of card in place of a text. It sits on a prefab of its own in `view/chat/cards`, which the chat window
 * names among its `cardPrefabs` and `cards.ts` by its kind. Cards that one feature alone sends lie with that feature.
 */
export abstract class CardPanel<Kind extends ChatMsgType> extends Component {
  /** Draws all there is: the panel may have shown another card before. */
  abstract draw(card: CardOf<Kind>, record: ChatRecord, view: ChatView): void;
}
