import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';

/** A slot is free, or a recommended set has a reward ready. */
export const canDeploy = (): boolean =>
  sysData.sysSkill.isRedTitle().used || playerData.skill.getAllRecommendRed();

/** Skills and pets share the handbook. */
export const hasBook = (): boolean => hasDot(Functions.SKILL_HANDBOOK) || hasDot(Functions.PET_HANDBOOK);

export const hasSummon = (): boolean => hasDot(Functions.SUMMON);

/** Whatever waits on the screen of skills or behind it. What takes long to find out comes last. */
export function hasSkillNews(): boolean {
  const { skill } = playerData;
  if (hasSummon() || skill.hasNewSkill() || skill.getAllRecommendRed()) return true;
  const { used, up, codex } = sysData.sysSkill.isRedTitle();
  return used || up || codex || skill.getAllFightOnSkillUpStarRed() || hasDot(Functions.PET_HANDBOOK);
}
