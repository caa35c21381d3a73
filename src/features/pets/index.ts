import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { repairLineUp } from './line-up';
import { PetApi } from './pet-api';
import { PetData } from './pet-data';
import { SysPet } from './sys-pet';

function heroPet() {
  const row = sysData.sysPet.findById(playerData.getHeroPet()?.id ?? 0);
  return row && { icon: DRD.icon.peticon + row.icon, quality: row.quality };
}

export default feature({
  player: { pet: PetData },
  tables: { sysPet: SysPet },
  requests: { petApi: PetApi },
  dots: { [Functions.PETS]: () => sysData.sysPet.isRedTitle().False === false },
  inUse: { [Functions.PETS]: heroPet },
  returned: ({ companionInfo }) => {
    const { pet } = playerData;
    const before = pet.getIScheme();
    pet.replaceAll(companionInfo);
    // Pets may have been joined, and only the answer was lost. The bag knows already.
    void repairLineUp(before);
  },
});
