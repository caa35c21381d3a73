/*
 * Shows one leading member with name, post and figure, or an empty stone when there is none. It
 * can be filled again and again, and the figure is loaded anew just when another member takes the
 * place.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { GuildMember } from '#messages/records/guild';
import { PlayerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { loadUIRole } from '#state/utils';

/** One of those who lead the guild, on a stone in front of its hall. */
export class GuildLeader extends Component {
  model = ref(Node);
  nameTxt = ref(Label);
  posTxt = ref(Label);
  #shown: number | undefined;

  init(member: GuildMember | undefined): void {
    const { uid, pos = 0, showInfo: { name = '', role_type = 1, skins } = {} } = member ?? {};
    this.nameTxt.text = name;
    this.posTxt.text = member ? (sysData.sysGuild.findPosById(pos)?.title ?? '') : '';
    // The parent of the post's label is hidden as well, so that an empty stone has no bare plate.
    this.posTxt.node.parent!.active = !!member;
    // The labels above are written before this check, because a post can change while the member
    // stays the same. An empty stone that was empty before has nothing to clear either.
    if (uid === this.#shown) return;
    this.#shown = uid;
    if (member) void loadUIRole(PlayerData.getOtherPlayerModel(role_type, skins), this.model);
    else this.model.destroyAllChildren();
  }
}
