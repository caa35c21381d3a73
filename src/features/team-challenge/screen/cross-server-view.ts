/*
 * Turns the challenge of the own server into the one across servers by overriding only what
 * differs: where fight steps are reported, which player data is read, which chapters are fought,
 * and which requests fetch the record, the options, the recruiting and the ranking. The rest is
 * inherited from ActivityTeamChallengeView, whose methods reach these overrides through this.
 */
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { weekNumber, weekStart } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { CHALLENGE_RANKING, CROSS_STAGE } from '../numbers';
import { ActivityTeamChallengeView } from './team-challenge-view';

/** The same challenge with partners from all servers. It opens from an entrance of its own. */
export class ActivityTCCrossServerView extends ActivityTeamChallengeView {
  /**
   * Fields of a subclass are set only after the constructor of the base has returned, so code
   * running in that constructor would not yet see this team type or the routes below.
   */
  override _teamType: CommonTeamType = CommonTeamType.CrossTeamChallenge;
  override routeEnterChallenge = GameRoute.cross_crossTeamChallengeHandler_enterChallenge;
  override routeSelectBuff = GameRoute.cross_crossTeamChallengeHandler_selectBuff;
  override routeNextRound = GameRoute.cross_crossTeamChallengeHandler_nextRound;
  override routeTeamChallengeExit = GameRoute.cross_crossTeamHandler_teamChallengeExit;

  /**
   * A getter, so the data is looked up at each use instead of being held from the time the view
   * was made.
   */
  override get teamData() {
    return playerData.actTCCrossServerData;
  }

  /**
   * Picks the rows of stage 2, whose bosses are 4 stronger than those of stage 1 and stand in
   * camps of their own.
   */
  override get stage(): number {
    return CROSS_STAGE;
  }

  protected override get title(): string {
    return sysData.sysFuncOpen.getFuncOpenCfg(Functions.CROSS_TEAM_CHALLENGE)?.name ?? '';
  }

  override getViewName(): string {
    return 'ActivityTCCrossServerView';
  }

  /**
   * Loads right away, without calling the start of the base class.
   */
  override start(): void {
    void this.load();
  }

  /** A new one begins each Monday. */
  protected override secondsLeft(): number {
    // The start of the week after the present one, less the present second.
    return weekStart(weekNumber(getSecond()) + 1) - getSecond();
  }

  protected override requestRecord(): Promise<boolean> {
    return this.teamData.getBasicInfo();
  }

  protected override requestOption(request: object) {
    return gameApi.teamChallengeApi.onOptions(JSON.stringify(request));
  }

  override requestTeamChallengeRecruit(diff: number) {
    return gameApi.teamChallengeApi.teamChallengeRecruit(diff);
  }

  override requestRankInfo(startPos: number, endPos: number, diff: number) {
    // The difficulty is passed as the group within the ranking, so each has a list of its own.
    return gameApi.teamChallengeApi.RankGetList(CHALLENGE_RANKING, startPos, endPos, diff);
  }
}
