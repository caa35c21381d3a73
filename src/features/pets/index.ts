// Animals that fight beside the hero. On the screen: 宠物; in messages: companion.

import { hasDot } from '#state/dots';
import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { repairLineUp } from './line-up';
import { PetApi } from './pet-api';
import { PetData } from './pet-data';
import { SysPet } from './sys-pet';

/**
 * Gives undefined when the hero has no pet or its id has no row, instead of a picture path with a
 * hole in it.
 */
function heroPet() {
  const row = sysData.sysPet.findById(playerData.getHeroPet()?.id ?? 0);
  return row && { icon: DRD.icon.peticon + row.icon, quality: row.quality };
}

/**
 * Most entries are functions that read playerData and sysData when they are called, so nothing is
 * looked up while this module loads.
 */
export default feature({
  player: { pet: PetData },
  tables: { sysPet: SysPet },
  requests: { petApi: PetApi },
  heroBuffs: () => playerData.pet.getBuff(),
  dots: {
    [Functions.PETS]() {
      // One call gives four of the five reasons for the dot; the dot of the summons is asked for
      // just when neither `used` nor `codex` is set.
      const { used, codex, up, cratf } = sysData.sysPet.isRedTitle();
      return used || codex || hasDot(Functions.PET_SUMMON) || up || cratf;
    },
  },
  inUse: { [Functions.PETS]: heroPet },
  items: {
    [ItemType.ItemTypeCompanion]: {
      picture({ id }) {
        // The table itself may still be absent when a picture is asked for; the result is then
        // undefined.
        const row = sysData.sysPet?.findById(id);
        return row && DRD.icon.peticon + row.icon;
      },
      present: (itemId, index) =>
        viewManage.open(DRD.viewObject.petGetRewardView, view => view.init(itemId, index)),
    },
  },
  returned: ({ companionInfo }) => {
    const { pet } = playerData;
    // Has to be read before replaceAll overwrites it. The server may already have emptied the
    // places of used-up pets, and then this copy alone tells which pet stood where.
    const before = pet.getIScheme();
    pet.replaceAll(companionInfo);
    // Pets may have been joined, and only the answer was lost. The bag knows already.
    void repairLineUp(before);
  },
});
