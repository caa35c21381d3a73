import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { PetApi } from './pet-api';
import { PetData } from './pet-data';
import { SysPet } from './sys-pet';

export default feature({
  player: { pet: PetData },
  tables: { sysPet: SysPet },
  requests: { petApi: PetApi },
  returned: ({ companionInfo }) => playerData.pet.replaceAll(companionInfo),
});
