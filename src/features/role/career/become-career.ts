import { ErrorCodes } from '#startup/error-utils';
import { gameApi, replyOf } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { viewManage } from '#ui/views/view-manage';

/** The player goes on with another career. Its skills come from the server; the looks are the client's choice. */
export function becomeCareer(career: number): void {
  const { role, attr, skill } = playerData;
  const before = playerData.getRoleId();
  role._roleData.roleType = career;
  role.updateAspectSeries();
  void skill.fetchForCareer();
  role.requestEvolve(career, true);
  attr.addOrreduce(role.addFight(career) - role.addFight(before));
  tellCareer();
}

/** Whoever begins another career learns anew. */
export async function forgetTalents(): Promise<void> {
  if (playerData.talant.spentPoints === 0) return;
  const reply = replyOf(await gameApi.talantApi.resetTalant());
  if (!reply) return;
  const { items = [], ...record } = reply;
  void playerData.bag.resultData(items);
  playerData.talant.resetCareer(record);
}

/** After a refusal. What else the server refuses, this client never asks for. */
export function explainStay(errorCode: number | undefined): void {
  if (errorCode === ErrorCodes.career_in_contest) viewManage.showTips('职业竞技中不能转职');
}

/** All that shows the hero draws him anew. */
export function tellCareer(): void {
  overallEventTarget.emit('AttrChange');
  overallEventTarget.emit('CareerChangeSuccessCallBack');
  tellRed(RedPointType.career);
  overallEventTarget.emit('ChangeHeadIcon');
}
