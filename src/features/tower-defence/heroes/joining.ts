import type { PetRow } from '#features/pets/rows';
import { sysData } from '#state/sys-data';
import type { TDGameCtrl } from '../run/td-game-ctrl';

/** So many equal pets make one of the next quality. */
export const SET = 3;

/** What they become; myth pets are called instead. */
export function nextQualityOf(petId: number): PetRow | undefined {
  const { sysPet, sysTowerDefend } = sysData;
  const pet = sysPet.findById(petId);
  if (!pet) return undefined;
  return sysPet.getPetListByType(pet.type).find(({ id, quality }) => {
    const row = sysTowerDefend.tdAttrConfigMap.get(id);
    return quality === pet.quality + 1 && row !== undefined && !row.summon;
  });
}

export const canJoin = (game: TDGameCtrl, petId: number): boolean =>
  game.getHeroStageCount(petId) >= SET && nextQualityOf(petId) !== undefined;

/** One more of them would make a set. */
export const lacksOne = (game: TDGameCtrl, petId: number): boolean =>
  game.getHeroStageCount(petId) % SET === SET - 1 && nextQualityOf(petId) !== undefined;
