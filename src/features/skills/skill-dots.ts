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

/** What the buttons of the hero's page of skills have to do. */
export function heroPageDots() {
  const { sysSkill } = sysData;
  const entries = sysSkill.getSkillActive(playerData.getRoleId()).filter(Boolean);
  return {
    up: sysSkill.getUpSkillId(entries).length > 0,
    craft: sysSkill.getCraftAll(entries).length > 0,
    used: sysSkill.isRedTitle().used,
    codex: hasBook(),
  };
}

/** Whatever waits on the screen of skills or behind it. What takes long to find out comes last. */
export function hasSkillNews(): boolean {
  const { skill } = playerData;
  if (hasSummon() || skill.hasNewSkill() || skill.getAllRecommendRed()) return true;
  const { used, up, codex } = sysData.sysSkill.isRedTitle();
  return used || up || codex || skill.getAllFightOnSkillUpStarRed() || hasDot(Functions.PET_HANDBOOK);
}
