import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { PlayerShow } from '#messages/records/player-show';
import type { TeamRecord } from '#messages/records/team';
import { showErrorTips } from '#startup/error-utils';
import { gameApi, outcomeOf } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { ports } from '#state/ports';
import { CommonTeamType } from '#state/public-def/cross-server';
import { getSecond, setNodeGray } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { teamKinds } from './kinds';
import { pauses } from './pauses';
import type { TeamCustomInfo } from './team-helper';

/** A place in a team of the list: who sits there, or nobody. */
export class TeamHallSeat extends Component {
  head = ref(CommonHead);
  txtName = ref(Label);
  level = ref(Label);

  setData(member: PlayerShow | undefined): void {
    this.head.node.active = !!member;
    this.level.node.parent!.active = !!member;
    this.txtName.text = plainText(member?.name ?? '');
    if (!member) return;
    showHead(this.head, member);
    this.level.text = String(member.level ?? 1);
  }
}

/** With the frame that he wears; a tap tells who he is. */
export function showHead(
  head: CommonHead,
  { id, head: picture, skins, role_type, serverId }: PlayerShow,
): void {
  head.init(id, picture, playerData.getHeadF(skins), role_type, true, serverId);
}

/** An open team. */
export class TeamHallItem extends Component {
  /** At least as many as the largest team has members. */
  nodeHeads = refs(TeamHallSeat);
  txtInfo = ref(Label);
  nodeApply = ref(Node);
  data: TeamRecord = {};
  type: CommonTeamType = CommonTeamType.TeamCopy;
  customInfo: TeamCustomInfo | undefined;
  /** Server seconds from which the player may apply again. */
  applyCDEndTime = 0;

  setData(team: TeamRecord, type: CommonTeamType, customInfo?: TeamCustomInfo): void {
    this.data = team;
    this.type = type;
    this.customInfo = customInfo;
    for (const [i, seat] of this.nodeHeads.entries()) {
      seat.node.active = i < teamKinds[type].size;
      seat.setData(team.members?.[i]);
    }
    this.txtInfo.text = customInfo?.funcHallInfo(team) ?? '';
    setNodeGray(this.nodeApply, !this.#mayApply());
  }

  /** Whether a team has room is for the server to say: the list may be old. */
  #mayApply(isTold = false): boolean {
    return this.customInfo?.funcApply?.(this.data, isTold) !== false;
  }

  async btnApplyClick(): Promise<void> {
    if (!this.#mayApply(true)) return;
    if (this.applyCDEndTime > getSecond()) {
      ports.viewManage.showTips('操作太频繁，请稍后申请');
      return;
    }
    this.applyCDEndTime = getSecond() + pauses().join;
    const { type, data, customInfo } = this;
    const serverId = playerData.teamData.serverOf(type);
    const result = await gameApi.teamApi.reqApplyTeam(serverId, type, data.id ?? 0, 0);
    const outcome = outcomeOf(result);
    if (outcome === 'done') ports.viewManage.showTips('申请成功');
    if (outcome === 'refused') showErrorTips(result.data?.errorCode, '无法加入队伍', customInfo?.errorTips);
  }
}
