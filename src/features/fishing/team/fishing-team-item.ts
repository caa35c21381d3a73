/*
 * Shows one open team with the heads of its members and the name of its leader, and applies to it
 * at a tap. Both work from the record that setData keeps, so a team known to be full is greyed out
 * and turned down without a request. If it has filled up since, it is for the server to refuse.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { teamKinds } from '#features/teams/kinds';
import type { TeamRecord } from '#messages/records/team';
import { showErrorTips } from '#startup/error-utils';
import { gameApi, outcomeOf } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { setNodeGray } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { viewManage } from '#ui/views/view-manage';

const { CrossFishPlay } = CommonTeamType;
export const SIZE = teamKinds[CrossFishPlay].size;

/** An open team. */
export class FishingTeamItem extends Component {
  comHead = refs(CommonHead);
  txtLeader = ref(Label);
  nodeApply = ref(Node);
  data: TeamRecord = {};

  setData(team: TeamRecord): void {
    this.data = team;
    const { members = [], leader } = team;
    // Goes through the heads, not the members, so that those without a member are hidden: with two
    // members, a third head disappears.
    for (const [i, head] of this.comHead.entries()) {
      const member = members[i];
      head.node.active = !!member;
      if (member) head.init(member.id, member.head, 0, member.role_type, true, member.serverId);
    }
    this.txtLeader.text = `队长：${plainText(members.find(({ id }) => id === leader)?.name ?? '暂无')}`;
    setNodeGray(this.nodeApply, this.#isFull);
  }

  get #isFull(): boolean {
    // A record without members counts as empty and so has room.
    return (this.data.members?.length ?? 0) >= SIZE;
  }

  async btnApplyClick(): Promise<void> {
    const { id = 0 } = this.data;
    if (this.#isFull) {
      viewManage.showTips('队伍已满');
      return;
    }
    const result = await gameApi.teamApi.reqApplyTeam(playerData.fishingData.serverId, CrossFishPlay, id, 0);
    const outcome = outcomeOf(result);
    // Outcomes other than these two show nothing here.
    if (outcome === 'done') viewManage.showTips('申请成功');
    if (outcome === 'refused') showErrorTips(result.data?.errorCode, '无法加入队伍');
  }
}
