import { dotOf, hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { EquipButton, type FunctionOpenId, Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';

/** What the buttons of the equipment screen lead to. */
export const ways: Partial<Record<EquipButton, FunctionOpenId>> = {
  [EquipButton.BoxLv]: Functions.BOX_LEVEL,
  [EquipButton.Tittle]: Functions.TITLES,
  [EquipButton.HolyEquip]: Functions.HOLY_EQUIPMENT,
  [EquipButton.Wing]: Functions.WINGS,
  [EquipButton.Halo]: Functions.HALOS,
  [EquipButton.Relique]: Functions.RELICS,
  [EquipButton.GodEquip]: Functions.ARTIFACTS,
  [EquipButton.collection]: Functions.COLLECTION,
  [EquipButton.wuhun]: Functions.SOUL_SPRITES,
  [EquipButton.Skill]: Functions.SKILLS,
  [EquipButton.Companion]: Functions.PETS,
  [EquipButton.Pet]: Functions.PETS,
};

function hasSkill(): boolean | 'up' {
  if (!sysData.sysFuncOpen.IsOpenFunction(Functions.SKILLS)) return false;
  const { used, up, star } = sysData.sysSkill.isRedTitle();
  const around = [Functions.SKILL_HANDBOOK, Functions.PET_HANDBOOK, Functions.SUMMON];
  const isRed = used || around.some(hasDot) || playerData.skill.getAllRecommendRed();
  return isRed || ((up || star) && 'up');
}

/** Unlike the lower edge of the home screen, it tells skills that can be raised from those that wait for something. */
export const dotBesideHero = (functionId: number): boolean | 'up' =>
  functionId === Functions.SKILLS ? hasSkill() : dotOf(functionId);
