import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { ErrorCodes } from '#startup/error-utils';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { Heritage } from './heritage';

/** The player goes on with another career. The server knows all of it but the looks, which are the client's choice. */
export function becomeCareer(career: number): void {
  const { role, attr, skill, awakenData, bag } = playerData;
  const { sysHero, sysSkill, sysCareer } = sysData;
  const before = playerData.getRoleId();
  const tables = {
    roleRef: sysHero.list,
    skillRef: sysSkill.skilllist,
    roleStampRef: sysCareer.stampList,
    skillRecommend: sysSkill.skillRecommend,
  };
  const heritage = new Heritage(tables, before, career, skill.skilldata.skillIdLvs);
  role._roleData.roleType = career;
  role.updateAspectSeries();
  skill.inherit(heritage);
  skill.collectGets = heritage.bySet(skill.collectGets);
  awakenData.inherit(heritage);
  // Gifts may have brought some before he could use them.
  const isHeld = ({ item = 0 }: SkillRow) => bag.getAmount(item) > 0;
  if (sysSkill.skilllist.some(row => isHeld(row) && sysSkill.isOwnCareer(row))) bag.resultSkillItemData([]);
  role.requestEvolve(career, true);
  attr.addOrreduce(role.addFight(career) - role.addFight(before));
  tellCareer();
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
