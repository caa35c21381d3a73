import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { PlayerShow } from '#messages/records/player-show';
import { playerData } from '#state/player-data';
import type { CommonTeamType } from '#state/public-def/cross-server';
import { CommonStateSwitch } from '#ui/common/controls/common-state-switch';
import { CommonHead } from '#ui/common/players/common-head';

const Seat = { free: 0, taken: 1 } as const;

/** A seat of the player's own team: who sits there, whether he is ready, and whether he leads. */
export class TeamHeadItem extends Component {
  comState = ref(CommonStateSwitch);
  comHead = ref(CommonHead);
  nodeReady = ref(Node);
  nodeLeader = ref(Node);

  setData(member: PlayerShow | undefined, type: CommonTeamType): void {
    this.comState.state = member ? Seat.taken : Seat.free;
    if (!member) return;
    const { id = 0, head, role_type } = member;
    const { teamData } = playerData;
    this.nodeLeader.active = teamData.getTeam(type)?.leader === id;
    this.nodeReady.active = teamData.getExtraInfo(type, id)?.readyStatus === 1;
    this.comHead.init(id, head, 0, role_type, false);
    // The player's own head always brings his frame.
    this.comHead.iconbg.node.active = false;
  }
}
