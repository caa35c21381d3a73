import { ownLine } from '#features/chat/own-line';
import type { ChatRecord } from '#messages/records/chat';
import type { PlayerShow } from '#messages/records/player-show';
import type { OwnTeam, TeamMemberExtra, TeamRecord } from '#messages/records/team';
import type { ReplyOf } from '#messages/routes';
import { gameApi, MsgCode, outcomeOf } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CommonTeamType, TeamBroadcastType } from '#state/public-def/cross-server';
import { teamChannel, teamKinds } from './kinds';

declare module '#state/player-data' {
  interface PlayerData {
    teamData: TeamData;
  }
}

/** So many lines of a team's chat are kept. */
const LINES = 100;

/** The teams that the player is in, at most one of each kind, as the server last told them. */
export class TeamData {
  readonly #own = new Map<number, OwnTeam>();
  readonly #chats = new Map<number, ChatRecord[]>();
  /** The last change of which the screens hear. */
  #told: Promise<unknown> = Promise.resolve();

  /** Of the own server, for teams that live there. */
  get serverId(): number {
    return playerData.role._roleData.serverId ?? 0;
  }

  /** The server that is asked about teams of that kind. */
  serverOf(teamType: CommonTeamType): number {
    return this.isCrossServer(teamType) ? 0 : this.serverId;
  }

  isCrossServer(teamType: CommonTeamType): boolean {
    // The server has more kinds, such as that of card players.
    return teamKinds[teamType]?.isCross ?? true;
  }

  /** Settles once the answer is here, or none comes: then all stays as it was. */
  async reqSelfTeam(teamType: CommonTeamType, serverId = 0): Promise<void> {
    const { code, data } = await gameApi.teamApi.reqGetSelfTeamList(serverId, teamType);
    if (code === MsgCode.OK) this.#replace(teamType, data);
  }

  /** No push tells a player who comes back which teams he is in already. */
  async find(): Promise<void> {
    const unknown = Object.values(CommonTeamType).filter(teamType => !this.isInTeam(teamType));
    await Promise.all(
      unknown.map(async teamType => {
        await this.reqSelfTeam(teamType, this.serverOf(teamType));
        const memberInfo = this.getTeam(teamType)?.members?.find(({ id }) => id === playerData.getPlayerId());
        if (this.isInTeam(teamType))
          overallEventTarget.emit('CommonTeamMemberEnter', { teamType, memberInfo });
      }),
    );
  }

  /** After a broken connection, whose pushes are lost. */
  async refresh(): Promise<void> {
    const known = Object.values(CommonTeamType).filter(teamType => this.isInTeam(teamType));
    const asked = known.map(async teamType => {
      await this.reqSelfTeam(teamType, this.serverOf(teamType));
      // Screens follow the events alone.
      const event = this.isInTeam(teamType) ? 'CommonTeamLeaderChange' : 'CommonTeamOnRelease';
      overallEventTarget.emit(event, { teamType });
      overallEventTarget.emit('CommonTeamRefreshApply');
    });
    await Promise.all([this.find(), ...asked]);
  }

  /**
   * A push says what has changed. `change` stores that at once; the rest of the team is asked for, and only then do the
   * screens hear of it by `tell`, in the order in which it came.
   */
  follow(teamType: CommonTeamType, change: (own: OwnTeam) => OwnTeam | undefined, tell: () => void): void {
    const own = this.#own.get(teamType);
    const changed = change(own ?? {});
    if (own || !changed) this.take(teamType, changed);
    const asked = changed && this.reqSelfTeam(teamType, this.serverOf(teamType));
    this.#told = Promise.allSettled([this.#told, asked]).then(tell);
  }

  getTeam(teamType: CommonTeamType): TeamRecord | undefined {
    return this.#own.get(teamType)?.team;
  }

  isInTeam(teamType: CommonTeamType): boolean {
    return this.getTeam(teamType) !== undefined;
  }

  isLeader(teamType: CommonTeamType): boolean {
    return this.getTeam(teamType)?.leader === playerData.getPlayerId();
  }

  getExtraInfo(teamType: CommonTeamType, memberId: number): TeamMemberExtra | undefined {
    return this.#own.get(teamType)?.extras?.[memberId];
  }

  getApply(teamType: CommonTeamType): PlayerShow[] {
    return this.#own.get(teamType)?.applies ?? [];
  }

  removeApply(teamType: CommonTeamType, applyId: number): void {
    const own = this.#own.get(teamType);
    if (own) own.applies = own.applies?.filter(({ id }) => id !== applyId);
  }

  getMirrorIds(teamType: CommonTeamType): number[] {
    return this.#own.get(teamType)?.mirrorIds ?? [];
  }

  /** Answers as a request for the records of any other chat channel does. */
  getTeamBroadcasts(
    teamType: CommonTeamType,
    callback: (result: { code: typeof MsgCode.OK; data: { records: ChatRecord[] } }) => void,
  ): void {
    callback({ code: MsgCode.OK, data: { records: [...(this.#chats.get(teamType) ?? [])] } });
  }

  async sendTeamBroadcast(teamType: CommonTeamType, text: string, voice = ''): Promise<void> {
    const line = ownLine(teamChannel(teamType), text, voice);
    const result = await gameApi.teamApi.broadcastTeam(
      this.serverOf(teamType),
      teamType,
      TeamBroadcastType.Chat,
      JSON.stringify(line),
    );
    if (outcomeOf(result) === 'refused')
      overallEventTarget.emit('ChatRefused', { type: teamChannel(teamType), content: text, voice });
  }

  /** The whole of a team, or nothing once the player is in none. */
  take(teamType: number, own: OwnTeam | undefined): void {
    if (own?.team) {
      if (this.#own.get(teamType)?.team?.id !== own.team.id) this.#chats.delete(teamType);
      // Whoever applies may be a member at once, unless something else is said.
      this.#own.set(teamType, { ...own, team: { approval: 0, ...own.team } });
      return;
    }
    this.#own.delete(teamType);
    this.#chats.delete(teamType);
  }

  addChat(teamType: number, line: ChatRecord): void {
    this.#chats.set(teamType, [...(this.#chats.get(teamType) ?? []), line].slice(-LINES));
  }

  #replace(
    teamType: CommonTeamType,
    { own, chats }: ReplyOf<'cross.crossTeamHandler.getSelfTeamList'>,
  ): void {
    this.take(teamType, own);
    if (own?.team && chats) this.#chats.set(teamType, chats);
  }
}
