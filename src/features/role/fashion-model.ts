import type { Node } from '#engine/node';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { FASHION_SLOTS, SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import type { DressRow } from '#state/tables/sys-set';
import { loadUIRoleModel, revealNum } from '#state/utils';

/** Families of careers, from 1. */
export const roleName = ['剑士', '法师', '枪手'] as const;

/** What else heroes of a family wear beside a fashion that is not the player's. */
const defaultWeapon = ['md_weapon_lv_jian_0_01', 'md_weapon_lv_fashi_0_30', 'md_weapon_lv_qiang_0_30'];
const defaultClothes = ['md_clothes_lv_jian_0_01', 'md_clothes_lv_fashi_0_30', 'md_clothes_lv_qiang_0_30'];

/** Those without a family are for the first one. */
export const familyOf = ({ role }: DressRow): number => role || 1;

/** The family that can wear a fashion; empty for looks that are for everybody. */
export const wearersOf = (look: DressRow): string =>
  FASHION_SLOTS.has(look.type) ? (roleName[familyOf(look) - 1] ?? '') : '';

export const isForPlayer = (look: DressRow): boolean =>
  familyOf(look) === sysData.sysHero.getRoleCareerById(playerData.getRoleId());

const ownLook = () => playerData.getNewModel(playerData.getRoleId(), playerData.role._roleData.equipSkinSet);

function showModel(clothes: string, weapon: string, holder: Node): void {
  void loadUIRoleModel(DRD.model.role + clothes, weapon, null, holder);
}

export function showFashion(look: DressRow, holder: Node): void {
  const family = familyOf(look) - 1;
  const usual = isForPlayer(look)
    ? ownLook()
    : { model: defaultClothes[family] ?? '', weapon: defaultWeapon[family] ?? '' };
  if (look.type === SkinType.clothEx) showModel(look.model, usual.weapon, holder);
  else showModel(usual.model, look.type === SkinType.weaponEx ? look.model : usual.weapon, holder);
}

/** One of the player's own looks, worn with the other that he has on. */
export function showOwnLook(type: number, model: string, holder: Node): void {
  const own = ownLook();
  if (type === SkinType.cloth) showModel(model, own.weapon, holder);
  else showModel(own.model, type === SkinType.weapon ? model : own.weapon, holder);
}

export const bonusOf = ({ attr = [] }: DressRow): string =>
  attr.map(([id, value]) => `${sysData.sysEquip.attrName(id)} +${revealNum(id, value)} `).join('');

/** Those that show on the hero; they have a page of their own. Hats are unlocked in the bag. */
export const shownFashions = (): DressRow[] =>
  [SkinType.weaponEx, SkinType.clothEx].flatMap(type => sysData.sysSet.getDressSum(type));

export const fashions = (): DressRow[] => [...shownFashions(), ...sysData.sysSet.getDressSum(SkinType.hatEx)];
