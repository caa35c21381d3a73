/*
 * Shows one place in the player's team: a member with name, level and model, or an empty place
 * from which friends can be invited. setData runs again whenever the team is redrawn, so the model
 * is replaced only when its look has changed.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { TeamMemberInfo } from '#messages/records/team';
import { gameApi } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { beginLoad } from '#state/latest-load';
import { PlayerData, playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { loadUIRole } from '#state/utils';
import { CommonStateSwitch } from '#ui/common/controls/common-state-switch';
import { viewManage } from '#ui/views/view-manage';

/** A place in the player's own team. */
export class FishingPlayerItem extends Component {
  comState = ref(CommonStateSwitch);
  txtName = ref(Label);
  txtLv = ref(Label);
  nodeModel = ref(Node);
  nodeLeaderTag = ref(Node);
  btnKick = ref(Node);
  data: TeamMemberInfo | null = null;
  #look = '';

  setData(member: TeamMemberInfo | undefined, leaderId: number | undefined): void {
    this.data = member ?? null;
    this.comState.state = member ? 1 : 0;
    // Comes before the return below, so that an empty place also loses the model of who has left.
    this.#showModel();
    if (!member) return;
    const own = playerData.getPlayerId();
    this.nodeLeaderTag.active = member.id === leaderId;
    // The leader can remove others but not themselves.
    this.btnKick.active = leaderId === own && member.id !== own;
    this.txtName.text = plainText(member.name ?? '');
    this.txtLv.text = `Lv.${member.level ?? 1}`;
  }

  #showModel(): void {
    const { id, role_type = 1, skins } = this.data ?? {};
    // Compared as text, because a fresh member object with the same contents would otherwise count
    // as a change and load the model again. An empty place gives the empty text that #look starts
    // with.
    const look = this.data ? JSON.stringify([id, role_type, skins]) : '';
    if (look === this.#look) return;
    this.#look = look;
    beginLoad(this.nodeModel);
    this.nodeModel.destroyAllChildren();
    if (this.data) void loadUIRole(PlayerData.getOtherPlayerModel(role_type, skins), this.nodeModel);
  }

  modelTouch(): void {
    const { id = 0, serverId = 0 } = this.data ?? {};
    if (id && id !== playerData.getPlayerId()) gameApi.setApi.getPlayerDetailInfo(id, serverId, true);
  }

  btnKickClick(): void {
    // Read before the window opens, as the place may hold somebody else by the time the player
    // confirms.
    const id = this.data?.id ?? 0;
    viewManage.open(DRD.window.confirmwindow, view =>
      view.init('是否将此玩家移出队伍?', () =>
        gameApi.teamApi.reqKickTeam(playerData.fishingData.serverId, CommonTeamType.CrossFishPlay, id),
      ),
    );
  }

  btnRecruitClick(): void {
    viewManage.open(DRD.viewObject.fishingFriendInviteView, view => view.initView());
  }
}
