import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { TeamSeat } from '#features/teams/team-seat';
import type { PlayerShow } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import type { ActivityTCTeamView } from './team-view';

/** A place in the team for the challenge. Its leader can hand over the lead, or send somebody away. */
export class ActivityTCTeamSeatItem extends TeamSeat {
  /** What the leader can do with another member. */
  forLeader = ref(Node);
  #room: ActivityTCTeamView | null = null;

  init(player: PlayerShow | undefined, room: ActivityTCTeamView): void {
    this.#room = room;
    this.show(player, !!player && player.id === room._leaderId);
    this.forLeader.active = !!player && room.isLeader && player.id !== playerData.getPlayerId();
    this.setPlayerIsReady(false);
  }

  setPlayerIsReady(isReady: boolean): void {
    if (!this.data) return;
    const isLeader = this.data.id === this.#room?._leaderId;
    this.nodeReady.active = isReady;
    this.nodeWaiting.active = !isReady && !isLeader;
    this.stone.state = isReady || isLeader ? 'ready' : 'waiting';
  }

  onClickLead(): void {
    if (this.data) this.#room?.transLeader(this.data);
  }

  onClickKick(): void {
    const { type, serverId } = this.#room!;
    gameApi.teamApi.reqKickTeam(serverId, type, this.data?.id ?? 0);
  }

  onClickInvite(): void {
    this.#room?.invite();
  }
}
