type Own = 'area.areaActivityTeamHandler';
type Cross = 'cross.crossTeamChallengeHandler';

/** Where the steps of a fight are reported: to the own server or, by teams across servers, to that of all. */
export interface FightRoutes {
  routeEnterChallenge: `${Own | Cross}.enterChallenge`;
  routeSelectBuff: `${Own | Cross}.selectBuff`;
  routeNextRound: `${Own | Cross}.nextRound`;
  routeTeamChallengeExit: 'area.teamHandler.teamChallengeExit' | 'cross.crossTeamHandler.teamChallengeExit';
}
