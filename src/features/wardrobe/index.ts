// What the hero can look like. On the screen: 外观; in messages: equipSkin.

import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import type { SkinType } from '#state/public-def/looks';

export default feature({
  pushes: {
    onSkinActive({ type = 0, id = 0, endDtSec }) {
      const { role } = playerData;
      role.unlockSkin(type as SkinType, id);
      if (endDtSec) role._roleData.skinTime = { ...role._roleData.skinTime, [id]: endDtSec };
    },
  },
});
