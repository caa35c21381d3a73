/*
 * Shows one place in the team: a member with name, marks and figure, or a free place with a way to
 * invite. The parent calls setData on each redraw and setAssist after it; the seat keeps the
 * member in `data`, from which the click handlers take the player id. The figure is reloaded only
 * when the look has changed, as redraws are far more frequent than that.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { PlayerShow } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { beginLoad } from '#state/latest-load';
import { PlayerData, playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { loadUIRole } from '#state/utils';
import { Stone } from '#ui/kit/stone';
import { viewManage } from '#ui/views/view-manage';

const { TeamCopy } = CommonTeamType;

/** A stone before the gate: a member of the team, or room for one. */
export class CopyTeamSeat extends Component {
  stone = ref(Stone);
  model = ref(Node);
  /** All that belongs to a member. */
  member = ref(Node);
  txtName = ref(Label);
  nodeLeader = ref(Node);
  nodeReady = ref(Node);
  nodeWaiting = ref(Node);
  nodeAssist = ref(Node);
  btnKick = ref(Node);
  /** Invites somebody. */
  nodeFree = ref(Node);
  data: PlayerShow | null = null;
  /**
   * The look of the figure now in `model`; empty for a free seat, which is also how a new seat
   * begins.
   */
  #look = '';

  setData(member: PlayerShow | undefined, isInTeam: boolean): void {
    this.data = member ?? null;
    // Without a team the places beside the player vanish entirely; in a team they stay and offer
    // an invitation.
    this.node.active = !!member || isInTeam;
    this.member.active = !!member;
    this.nodeFree.active = !member;
    // Switched off up front, because the branch for a free seat returns before the line that
    // decides about it.
    this.btnKick.active = false;
    this.#showModel();
    if (!member) {
      this.stone.state = 'free';
      return;
    }
    const { id = 0, name = '' } = member;
    const { teamData } = playerData;
    const isLeader = teamData.getTeam(TeamCopy)?.leader === id;
    // The leader counts as ready whatever his status says, as he begins the fight himself.
    const isReady = isLeader || teamData.getExtraInfo(TeamCopy, id)?.readyStatus === 1;
    this.stone.state = !isInTeam || isReady ? 'ready' : 'waiting';
    this.txtName.text = name;
    this.nodeLeader.active = isLeader;
    this.nodeReady.active = isInTeam && isReady;
    this.nodeWaiting.active = isInTeam && !isReady;
    // Only the leader may send somebody away, and not himself.
    this.btnKick.active = teamData.isLeader(TeamCopy) && id !== playerData.getPlayerId();
  }

  setAssist(isAssisting: boolean): void {
    this.nodeAssist.active = isAssisting;
  }

  /** Loads a figure once, however often its owner changes something else. */
  #showModel(): void {
    const { role_type = 1, skins, id } = this.data ?? {};
    // Id, role type and skins make up the key. A change of readiness gives the same string and
    // keeps the figure, while another member or new skins give another one.
    const look = this.data ? JSON.stringify([id, role_type, skins]) : '';
    if (look === this.#look) return;
    this.#look = look;
    beginLoad(this.model);
    // The old figure goes in any case; a new one is loaded only if somebody sits here.
    this.model.destroyAllChildren();
    if (this.data) void loadUIRole(PlayerData.getOtherPlayerModel(role_type, skins), this.model);
  }

  onClickInfo(): void {
    const { id = 0, serverId = 0 } = this.data ?? {};
    if (id && id !== playerData.getPlayerId()) gameApi.setApi.getPlayerDetailInfo(id, serverId);
  }

  onClickInvite(): void {
    viewManage.shortLoad('view/team_copy/friend_invite', view => {
      view.setData(playerData.copyData.copyTeamLv);
      view.show();
    });
  }

  onClickKick(): void {
    gameApi.teamApi.reqKickTeam(playerData.teamData.serverOf(TeamCopy), TeamCopy, this.data?.id ?? 0);
  }
}
