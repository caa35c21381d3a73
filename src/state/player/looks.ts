import type { PlayerData } from '../player-data';
import { SkinType } from '../public-def/looks';
import { wornLook } from '../slots/worn-looks';
import { sysData } from '../sys-data';

/** Worn looks by `SkinType`. */
export type Skins = Readonly<Record<number, number>>;

/** Names of the models that make up a hero; what he does not wear is empty. */
export interface ModelLook {
  model: string;
  weapon: string;
  mount: string;
  god: string;
  wing: string;
}

/** Parts of the equipment tables. */
const WEAPON = 1;
const BODY = 3;

type Clothes = Pick<ModelLook, 'model' | 'weapon'>;

/** What the worn looks say of body and weapon; empty where they say nothing. */
function wornClothes(roleId: number, skins: Skins): Clothes {
  const { sysHero, sysEquip } = sysData;
  const hero = sysHero?.findByIdList(roleId);
  const modelOf = (exterior = 0) => sysEquip?.findExteriorRefById(exterior)?.model ?? '';
  const exterior = (part: number, skin: number) =>
    sysEquip?.getExteriorRefData(roleId, part, skin)?.model ?? '';
  const dress = (id: number) => sysData.sysSet?.findByIdSumRef(id);
  let model = '';
  let weapon = '';

  const { role, weapon: blade, cloth, weaponEx, clothEx } = SkinType;
  const stage = skins[role] && hero ? sysHero?.findByStageList(skins[role], hero.aspectSeries) : undefined;
  if (stage) {
    weapon = modelOf(stage.clothes[0]);
    model = modelOf(stage.clothes[2]);
  }
  if (skins[blade]) weapon = exterior(WEAPON, skins[blade]);
  if (skins[cloth]) model = exterior(BODY, skins[cloth]);
  if (skins[weaponEx]) weapon = dress(skins[weaponEx])?.model ?? '';
  const robe = skins[clothEx] ? dress(skins[clothEx]) : undefined;
  // A robe of another career stays in the wardrobe.
  if (robe && robe.role === hero?.roleCareerRfid) model = robe.model;
  return { model, weapon };
}

function defaultClothes(roleId: number): Clothes {
  const { sysHero, sysEquip } = sysData;
  const clothes = sysHero?.findByIdList(roleId)?.clothes ?? [];
  const modelOf = (exterior = 0) => sysEquip?.findExteriorRefById(exterior)?.model ?? '';
  return { model: modelOf(clothes[2]), weapon: modelOf(clothes[0]) };
}

export function getNewModel(player: PlayerData, roleId: number, skins: Skins = {}): ModelLook {
  const { equip } = player;
  const { sysEquip } = sysData;
  const worn = wornClothes(roleId, skins);
  const usual = defaultClothes(roleId);
  const bought = (part: number) => {
    const key = equip?.getBuyType(part);
    return key ? sysEquip?.getAttrSkinData(key)?.model : '';
  };
  const shown = (type: SkinType) => {
    const look = wornLook(type);
    const id = look?.worn() ?? 0;
    return (id > 0 && look?.modelOf(id)) || '';
  };
  return {
    model: worn.model || bought(BODY) || usual.model,
    weapon: worn.weapon || bought(WEAPON) || usual.weapon,
    mount: shown(SkinType.mount),
    god: shown(SkinType.godEquip),
    wing: shown(SkinType.wing),
  };
}

export function getOtherPlayerModel(roleId: number, skins: Skins = {}): ModelLook & { petId: number } {
  const shown = (type: SkinType) => wornLook(type)?.modelOf(skins[type] ?? 0) ?? '';
  const worn = wornClothes(roleId, skins);
  const usual = defaultClothes(roleId);
  return {
    model: worn.model || usual.model,
    weapon: worn.weapon || usual.weapon,
    mount: shown(SkinType.mount),
    god: shown(SkinType.godEquip),
    wing: shown(SkinType.wing),
    petId: skins[SkinType.companion] ?? 0,
  };
}
