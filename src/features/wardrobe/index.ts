import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import type { SkinType } from '#state/public-def/looks';

export default feature({
  pushes: {
    onSkinActive: ({ type = 0, id = 0 }) => playerData.role.unlockSkin(type as SkinType, id),
  },
});
