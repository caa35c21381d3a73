// What the hero can look like. On the screen: 外观; in messages: equipSkin.

import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';

export default feature({
  pushes: {
    onSkinActive({ type = 0, id = 0, endDtSec }) {
      const { role } = playerData;
      role.unlockSkin(type as SkinType, id);
      if (endDtSec) role._roleData.skinTime = { ...role._roleData.skinTime, [id]: endDtSec };
    },
  },
  // Whoever logs in next begins with the first kind of looks.
  restart() {
    sysData.sysSet.clickType = SkinType.weapon;
  },
});
