/*
 * One line of the hall's menu, which keeps its type and, for a member's menu, the member. Tapping
 * it first hides the menu and then lets act do the work.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { GuildMember } from '#messages/records/guild';
import type { GuildHallView } from './guild-hall-view';
import { act } from './menu-actions';
import { colorOf, GuildHallMenuType, labelOf } from './menu-type';

/** A line of the menu in the hall. */
export class GuildHallViewItem extends Component {
  label = ref(Label);
  type: GuildHallMenuType = GuildHallMenuType.ghlb;
  /** Whom it is about. */
  data: GuildMember | undefined;
  hallview!: GuildHallView;

  init(type: GuildHallMenuType, member?: GuildMember): void {
    this.type = type;
    this.data = member;
    this.label.text = labelOf(type);
    this.label.color = colorOf(type);
  }

  onclickButton(): void {
    // Hidden before the action starts, since act returns without waiting for the server or a
    // confirmation.
    this.hallview.set_Node.active = false;
    act(this.type, this.data);
  }
}
