/*
 * Turns a hero's role id and a map of skins by `SkinType` into the model names to draw. For the
 * player, `ownLooks` first merges worn gear with the choice; another player's skins come ready.
 * Both paths meet in `modelsOf`, which fills gaps in the worn clothes from the hero's defaults.
 * Tables are read anew on each call, and a missing table or row yields an empty name.
 */
import type { PlayerData } from '../player-data';
import { type Skins, SkinType, shownLooks } from '../public-def/looks';
import { wornLook } from '../slots/worn-looks';
import { sysData } from '../sys-data';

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
  const stage = skins[role]
    ? sysHero?.findByStageList(skins[role], hero?.aspectSeries ?? 0, roleId)
    : undefined;
  // The stage goes first because the later lines overwrite it: with both a role skin and a weapon
  // skin set, the weapon skin decides.
  if (stage) {
    weapon = modelOf(stage.clothes[0]);
    model = modelOf(stage.clothes[2]);
  }
  // A skin without a row still overwrites the stage's name with an empty one, so `modelsOf` then
  // takes the hero's default.
  if (skins[blade]) weapon = exterior(WEAPON, skins[blade]);
  if (skins[cloth]) model = exterior(BODY, skins[cloth]);
  if (skins[weaponEx]) weapon = dress(skins[weaponEx])?.model ?? '';
  const robe = skins[clothEx] ? dress(skins[clothEx]) : undefined;
  // A robe of another career stays in the wardrobe.
  if (robe && robe.role === hero?.roleCareerRfid) model = robe.model;
  return { model, weapon };
}

/**
 * In `clothes`, index 0 is the weapon and index 2 the body, as in a stage row.
 */
function defaultClothes(roleId: number): Clothes {
  const { sysHero, sysEquip } = sysData;
  const clothes = sysHero?.findByIdList(roleId)?.clothes ?? [];
  const modelOf = (exterior = 0) => sysEquip?.findExteriorRefById(exterior)?.model ?? '';
  return { model: modelOf(clothes[2]), weapon: modelOf(clothes[0]) };
}

/** The player's own, with what he has chosen or is about to choose. */
export function ownLooks({ equip }: PlayerData, chosen?: Skins): Record<number, number> {
  const { weapon, cloth, mount, godEquip, wing } = SkinType;
  const gear: Record<number, number> = {
    [weapon]: equip?.getBuyType(WEAPON)?.skin_sort ?? 0,
    [cloth]: equip?.getBuyType(BODY)?.skin_sort ?? 0,
  };
  for (const type of [mount, godEquip, wing]) gear[type] = wornLook(type)?.worn() ?? 0;
  return shownLooks(chosen, gear);
}

/**
 * Uses `||` because a missing name is an empty string, which `??` would keep. Mount, god and wing
 * have no default and stay empty.
 */
function modelsOf(roleId: number, skins: Skins): ModelLook {
  const shown = (type: SkinType) => wornLook(type)?.modelOf(skins[type] ?? 0) ?? '';
  const worn = wornClothes(roleId, skins);
  const usual = defaultClothes(roleId);
  return {
    model: worn.model || usual.model,
    weapon: worn.weapon || usual.weapon,
    mount: shown(SkinType.mount),
    god: shown(SkinType.godEquip),
    wing: shown(SkinType.wing),
  };
}

export function getNewModel(player: PlayerData, roleId: number, skins?: Skins): ModelLook {
  return modelsOf(roleId, ownLooks(player, skins));
}

export function getOtherPlayerModel(roleId: number, skins: Skins = {}): ModelLook & { petId: number } {
  return { ...modelsOf(roleId, skins), petId: skins[SkinType.companion] ?? 0 };
}
