import { GameRoute } from '#messages/game-route';
import { type Body, type Callback, gameApi, requestTo } from '#startup/game-api';
import type { CommonTeamType, TeamBroadcastType } from '#state/public-def/cross-server';

declare module '#startup/game-api' {
  interface GameApi {
    teamApi: TeamApi;
  }
}

/** Both servers have these. */
type Method =
  | 'getTeamList'
  | 'getSelfTeamList'
  | 'createTeam'
  | 'robotTeam'
  | 'applyTeam'
  | 'quickApplyTeam'
  | 'auditTeam'
  | 'exitTeam'
  | 'kickTeam'
  | 'transferLeader'
  | 'inviteTeam'
  | 'readyTeam'
  | 'approvalSettingTeam'
  | 'dismissTeam'
  | 'broadcastTeam';
type CrossRoute<M extends Method> = `cross.crossTeamHandler.${M}`;
type Route<M extends Method> = CrossRoute<M> | `area.teamHandler.${M}`;
type Done<M extends Method> = Callback<CrossRoute<M>>;
/** What stands in a request beside the server and the kind of team. */
type More<M extends Method> = Omit<Body<`area.teamHandler.${M}`>, 'serverId' | 'teamType'>;

/** Requests about teams. A `serverId` of 0 asks the cross server, that of the own area its own server. */
export class TeamApi {
  transRoute<M extends Method>(serverId: number, route: CrossRoute<M>): Route<M> {
    return serverId > 0 ? `area.teamHandler.${route.split('.')[2] as M}` : route;
  }

  reqGetTeamList(serverId: number, teamType: CommonTeamType, callback?: Done<'getTeamList'>) {
    return this.#send('getTeamList', serverId, teamType, {}, callback);
  }

  reqGetSelfTeamList(serverId: number, teamType: CommonTeamType, callback?: Done<'getSelfTeamList'>) {
    return this.#send('getSelfTeamList', serverId, teamType, {}, callback);
  }

  reqCreateTeam(serverId: number, teamType: CommonTeamType, callback?: Done<'createTeam'>) {
    return this.#send('createTeam', serverId, teamType, {}, callback);
  }

  /** `fromInvite` is 1 when the player answers an invitation. */
  reqApplyTeam(
    serverId: number,
    teamType: CommonTeamType,
    teamId: number,
    fromInvite: 0 | 1,
    callback?: Done<'applyTeam'>,
  ) {
    return this.#send('applyTeam', serverId, teamType, { teamId, fromInvite }, callback);
  }

  reqQuickApplyTeam(serverId: number, teamType: CommonTeamType, callback?: Done<'quickApplyTeam'>) {
    return this.#send('quickApplyTeam', serverId, teamType, {}, callback);
  }

  reqAuditTeam(
    serverId: number,
    teamType: CommonTeamType,
    applyId: number,
    auditPass: 0 | 1,
    callback?: Done<'auditTeam'>,
  ) {
    return this.#send('auditTeam', serverId, teamType, { applyId, auditPass }, callback);
  }

  reqExitTeam(serverId: number, teamType: CommonTeamType, callback?: Done<'exitTeam'>) {
    return this.#send('exitTeam', serverId, teamType, {}, callback);
  }

  reqKickTeam(serverId: number, teamType: CommonTeamType, kickId: number, callback?: Done<'kickTeam'>) {
    return this.#send('kickTeam', serverId, teamType, { kickId }, callback);
  }

  /** `targetSid` is the server of who is invited; teams of one server know it. */
  reqInviteTeam(
    serverId: number,
    teamType: CommonTeamType,
    targetId: number,
    targetSid: number,
    callback?: Done<'inviteTeam'>,
  ) {
    return this.#send(
      'inviteTeam',
      serverId,
      teamType,
      { targetId, ...(serverId > 0 ? {} : { targetSid }) },
      callback,
    );
  }

  reqReadyTeam(serverId: number, teamType: CommonTeamType, readyStatus: 0 | 1, callback?: Done<'readyTeam'>) {
    return this.#send('readyTeam', serverId, teamType, { readyStatus }, callback);
  }

  /** With 0, whoever applies is a member at once. */
  reqApprovalSettingTeam(
    serverId: number,
    teamType: CommonTeamType,
    approval: 0 | 1,
    callback?: Done<'approvalSettingTeam'>,
  ) {
    return this.#send('approvalSettingTeam', serverId, teamType, { approval }, callback);
  }

  reqDismissTeam(serverId: number, teamType: CommonTeamType, callback?: Done<'dismissTeam'>) {
    return this.#send('dismissTeam', serverId, teamType, {}, callback);
  }

  /** Fills the free seats with copies of other players. */
  reqRobotTeam(serverId: number, teamType: CommonTeamType, callback?: Done<'robotTeam'>) {
    return this.#send('robotTeam', serverId, teamType, {}, callback);
  }

  /** The same, always asked of the own server. */
  reqRobotTeamLocal = requestTo(GameRoute.area_teamHandler_robotTeam, 'serverId', 'teamType');

  reqTransferLeader(
    serverId: number,
    teamType: CommonTeamType,
    newLeaderId: number,
    callback?: Done<'transferLeader'>,
  ) {
    return this.#send('transferLeader', serverId, teamType, { newLeaderId }, callback);
  }

  /** Refuses all who have applied; only the cross server can. */
  reqClearApply = requestTo(GameRoute.cross_crossTeamHandler_clearApply, 'serverId', 'teamType');

  broadcastTeam(
    serverId: number,
    teamType: CommonTeamType,
    broadcastType: TeamBroadcastType,
    broadcastData: string,
    callback?: Done<'broadcastTeam'>,
  ) {
    return this.#send('broadcastTeam', serverId, teamType, { broadcastType, broadcastData }, callback);
  }

  readonly reqBroadcastTeam = this.broadcastTeam;

  #send<M extends Method>(
    method: M,
    serverId: number,
    teamType: CommonTeamType,
    more: More<M>,
    callback?: Done<M>,
  ) {
    const route = this.transRoute(serverId, `cross.crossTeamHandler.${method}`);
    // The compiler cannot follow the route to its body and reply.
    const body = { serverId, teamType, ...more } as never;
    return gameApi.request(route as CrossRoute<M>, body, callback);
  }
}
