import { type Dot, dotOf } from '#state/dots';
import { playerData } from '#state/player-data';
import { EquipButton, type FunctionOpenId, Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { PET_POOL } from '#ui/home/info/weak-guides';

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
  const { codex, summonData, skill } = playerData;
  const isRed =
    used ||
    codex?.isRedTitle().False === false ||
    summonData?.checkAllSummonRed() ||
    skill.getAllRecommendRed();
  return isRed || ((up || star) && 'up');
}

/** Beside the hero, skills and pets look further than at the lower edge of the home screen. */
const widerDots: Readonly<Record<number, Dot>> = {
  [Functions.SKILLS]: hasSkill,
  [Functions.PETS]: () =>
    !sysData.sysPet.isRedTitle().False || playerData.summonData?.checkSummonRed(PET_POOL),
};

export function dotBesideHero(functionId: number): boolean | 'up' {
  return widerDots[functionId]?.() ?? dotOf(functionId);
}
