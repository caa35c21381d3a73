/*
 * Draws one row of the applicant list and carries the player's yes or no to the server. The list's
 * view fills the row through setData, and both buttons then share one path for the answer. Once
 * the server accepts it, the applicant leaves the stored team data and an event makes the view
 * draw its rows again from there.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { PlayerShow } from '#messages/records/player-show';
import { showErrorTips } from '#startup/error-utils';
import { gameApi, outcomeOf } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ports } from '#state/ports';
import { CommonTeamType } from '#state/public-def/cross-server';
import { CommonHead } from '#ui/common/players/common-head';
import { showHead } from './team-hall-item';
import { type TeamCustomInfo, TeamHelper } from './team-helper';

/** Somebody who wants to come to the team. */
export class TeamApplyItem extends Component {
  comHead = ref(CommonHead);
  txtName = ref(Label);
  txtInfo = ref(Label);
  data: PlayerShow = {};
  type: CommonTeamType = CommonTeamType.TeamCopy;
  customInfo: TeamCustomInfo | undefined;

  setData(applicant: PlayerShow, type: CommonTeamType): void {
    this.data = applicant;
    this.type = type;
    this.customInfo = TeamHelper.getCustomInfo(type);
    showHead(this.comHead, applicant);
    this.txtName.text = plainText(applicant.name ?? '');
    this.txtInfo.text = this.customInfo?.funcApplyInfo(applicant) ?? '';
  }

  btnAgreeClick(): void {
    void this.#answer(1);
  }

  btnRejectClick(): void {
    void this.#answer(0);
  }

  readonly #answer = oneAtATime(async (auditPass: 0 | 1) => {
    // Taken before the wait, because setData may give this row another applicant meanwhile; the
    // removal below must hit the one who was answered.
    const { type, customInfo } = this;
    const { id = 0 } = this.data;
    const { teamData } = playerData;
    const result = await gameApi.teamApi.reqAuditTeam(teamData.serverOf(type), type, id, auditPass);
    const outcome = outcomeOf(result);
    if (outcome === 'refused') showErrorTips(result.data?.errorCode, undefined, customInfo?.errorTips);
    if (outcome !== 'done') return;
    // The stored list has to shrink first: TeamApplyView reads it again on this event and could
    // otherwise still draw the answered applicant.
    teamData.removeApply(type, id);
    overallEventTarget.emit('CommonTeamRefreshApply');
    ports.viewManage.showTips(auditPass ? '已同意' : '已拒绝');
  });
}
