/*
 * Shows one place of a team: its member with name, mark of the leader and figure, or the
 * invitation to fill it. Subclasses call `show` whenever the team changes; it keeps the member in
 * `data`, which the figure and the click on the player's details read afterwards.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { PlayerShow } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { beginLoad } from '#state/latest-load';
import { PlayerData, playerData } from '#state/player-data';
import { loadUIRole } from '#state/utils';
import { Stone } from '#ui/kit/stone';

/** A stone before the gate: a member of the team, or room for one. */
export abstract class TeamSeat extends Component {
  stone = ref(Stone);
  model = ref(Node);
  /** All that belongs to a member. */
  member = ref(Node);
  txtName = ref(Label);
  nodeLeader = ref(Node);
  nodeReady = ref(Node);
  nodeWaiting = ref(Node);
  /** Invites somebody. */
  nodeFree = ref(Node);
  data: PlayerShow | null = null;
  /**
   * Key of the figure that stands there now, made of id, role and skins. A new name or leader
   * leaves it as it is.
   */
  #look = '';

  protected show(member: PlayerShow | undefined, isLeader: boolean): void {
    this.data = member ?? null;
    this.member.active = !!member;
    this.nodeFree.active = !member;
    this.nodeLeader.active = isLeader;
    this.txtName.text = plainText(member?.name ?? '');
    this.stone.state = 'free';
    // Comes after `data` is set, since the figure is chosen from it.
    this.#showModel();
  }

  /** Loads a figure once, however often its owner changes something else. */
  #showModel(): void {
    const { role_type = 1, skins, id } = this.data ?? {};
    const look = this.data ? JSON.stringify([id, role_type, skins]) : '';
    if (look === this.#look) return;
    // Noted before the load begins, so a second `show` with the same member does not start
    // another.
    this.#look = look;
    beginLoad(this.model);
    this.model.destroyAllChildren();
    if (this.data) void loadUIRole(PlayerData.getOtherPlayerModel(role_type, skins), this.model);
  }

  onClickInfo(): void {
    const { id = 0, serverId = 0 } = this.data ?? {};
    // A free place has id 0 and asks for nothing, nor does the player's own.
    if (id && id !== playerData.getPlayerId()) gameApi.setApi.getPlayerDetailInfo(id, serverId);
  }
}
