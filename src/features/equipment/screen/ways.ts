import { type Dot, dotOf } from '#state/dots';
import { playerData } from '#state/player-data';
import { EquipButton, FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { PET_POOL } from '#ui/home/info/weak-guides';

const {
  openid_10030: SKILLS,
  openid_10050: PETS,
  openid_100003: BOX_LEVEL,
  openid_150001: TITLES,
  openid_900001: HALO,
  openid_1200001: HOLY_EQUIPMENT,
  openid_1300001: WINGS,
  openid_1400001: SOUL_SPRITES,
  openid_1500001: COLLECTION,
} = FunctionOpenId;

/** What the buttons of the equipment screen lead to. */
export const ways: Partial<Record<EquipButton, FunctionOpenId>> = {
  [EquipButton.BoxLv]: BOX_LEVEL,
  [EquipButton.Tittle]: TITLES,
  [EquipButton.HolyEquip]: HOLY_EQUIPMENT,
  [EquipButton.Wing]: WINGS,
  [EquipButton.Halo]: HALO,
  [EquipButton.Relique]: FunctionOpenId.relique,
  [EquipButton.GodEquip]: FunctionOpenId.godEquip,
  [EquipButton.collection]: COLLECTION,
  [EquipButton.wuhun]: SOUL_SPRITES,
  [EquipButton.Skill]: SKILLS,
  [EquipButton.Companion]: PETS,
  [EquipButton.Pet]: PETS,
};

function hasSkill(): boolean | 'up' {
  if (!sysData.sysFuncOpen.IsOpenFunction(SKILLS)) return false;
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
  [SKILLS]: hasSkill,
  [PETS]: () => !sysData.sysPet.isRedTitle().False || playerData.summonData?.checkSummonRed(PET_POOL),
};

export function dotBesideHero(functionId: number): boolean | 'up' {
  return widerDots[functionId]?.() ?? dotOf(functionId);
}
