/*
 * Adapts the general team hall to the challenge: it remembers the difficulty, the activity and the
 * challenge view it was opened from. Locks, the request for a new team and the way into the room
 * all go through that view.
 */
import { copyLevelOf } from '#features/teams/kinds';
import { TeamHallView } from '#features/teams/team-hall-view';
import type { TeamRecord } from '#messages/records/team';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import type { ActivityTeamChallengeView } from './team-challenge-view';

/** The open teams, and the way to one of the player's own. */
export class ActivityTCTeamHallView extends TeamHallView {
  _currDiff = 0;
  _actId = 0;
  _view: ActivityTeamChallengeView | null = null;

  override start(): void {
    super.start();
    // Only the player's own entry counts. The view then opens the room and closes this hall.
    overallEventTarget.onFor(this)('CommonTeamMemberEnter', ({ teamType, memberInfo }) => {
      if (teamType === this.type && memberInfo?.id === playerData.getPlayerId())
        void this._view?.checkTCSelfTeam();
    });
  }

  override setData(
    type: CommonTeamType = CommonTeamType.TeamChallenge,
    diff = 0,
    actId = 0,
    view: ActivityTeamChallengeView | null = null,
  ): void {
    super.setData(type);
    this._currDiff = diff;
    this._actId = actId;
    this._view = view;
    // Replaces just the check for applications and keeps the other entries.
    if (this.customInfo) this.customInfo = { ...this.customInfo, funcApply: this.#mayApply };
  }

  /** Nobody joins a team for a difficulty that is closed to him. */
  #mayApply = (team: TeamRecord, isTold = false): boolean => {
    // A team without a level is judged as difficulty 1.
    const lock = this._view?.teamData.lockOf(copyLevelOf(team) ?? 1);
    if (lock && isTold) this.viewManage.showTips(lock);
    return !lock;
  };

  /** The new team comes by its own news. */
  async btnRecruitClick(): Promise<void> {
    await this._view?.requestTeamChallengeRecruit(this._currDiff, this._actId);
    // The hall may have been disposed of during the request.
    if (!this.isDispose) this.refreshTeamList();
  }
}
