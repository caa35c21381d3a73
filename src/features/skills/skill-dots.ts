import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

/** A slot is free, or a recommended set has a reward ready. */
export const canDeploy = (): boolean =>
  sysData.sysSkill.isRedTitle().used || playerData.skill.getAllRecommendRed();

/** Skills and pets share the handbook. */
export function hasBook(): boolean {
  const red = playerData.codex?.isRedTitle() ?? {};
  return !!(red.skill || red.pet);
}

export const hasSummon = (): boolean => playerData.summonData?.checkAllSummonRed() ?? false;

/** Whatever waits on the screen of skills or behind it. */
export function hasSkillNews(): boolean {
  const { skill } = playerData;
  return (
    canDeploy() ||
    sysData.sysSkill.isRedTitle().up ||
    skill.getAllFightOnSkillUpStarRed() ||
    skill.hasNewSkill() ||
    hasSummon() ||
    hasBook()
  );
}
