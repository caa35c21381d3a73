// What is shown of other players, and fights with them for fun. On the screen: 玩家信息.

import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { Functions } from '#state/public-def/functions';
import type { PlayerDetails } from '#state/slots/player-blocks';
import { sysData } from '#state/sys-data';
import { openPets } from './player-pet-info';

/** Of a player's pets, the one that fights. */
const FIGHTS = 1;

const fightingPet = ({ companions = [] }: PlayerDetails) =>
  sysData.sysPet.findById(companions.find(({ type }) => type === FIGHTS)?.id ?? 0);

export default feature({
  ofOthers: [
    {
      functionId: Functions.PETS,
      place: 0,
      name: '宠物',
      piece(details) {
        const pet = fightingPet(details);
        return pet && { icon: DRD.icon.peticon + pet.icon, quality: pet.quality };
      },
      open: ({ companions }) => openPets(companions),
    },
  ],
});
