/*
 * Each draw looks up the entry for the card's kind in the `invitations` table and fills the icon,
 * texts and button from it. It also leaves a closure over that card and record in `#accept`, which
 * a later click runs, so a redrawn panel answers for the card drawn last.
 */
import { ref } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { ChatRecord } from '#messages/records/chat';
import type { CardOf } from '#state/chat-cards';
import { setSprite } from '#state/utils';
import { CardPanel } from './card-panel';
import { type InvitationKind, invitations, isOver } from './invitations';

/** A card that says what somebody wants or has, mostly with a button to answer. */
export class InvitationCard extends CardPanel<InvitationKind> {
  icon = ref(Sprite);
  title = ref(Label);
  text = ref(Label);
  button = ref(Button);
  buttonText = ref(Label);
  #accept: (() => unknown) | undefined;

  draw<Kind extends InvitationKind>(card: CardOf<Kind>, record: ChatRecord): void {
    const { icon, title, text, until, button = '', accept } = invitations[card.type as Kind];
    void setSprite(this.icon, icon);
    this.title.text = title;
    this.text.text = text(card as never);
    this.#accept = accept && (() => accept(card as never, record));
    this.button.node.active = accept !== undefined;
    // An expired card keeps its button, with other wording. A kind without `until` counts as never
    // over.
    this.buttonText.text = isOver(until?.(card as never)) ? '已过期' : button;
  }

  onClickAccept(): unknown {
    return this.#accept?.();
  }
}
