// Floors in chapters, with attributes to choose from. On the screen: 试炼.

import { clearedLevel } from '#features/copies/copy-data';
import { openDungeonView } from '#features/copies/hub/dungeon-view';
import { hasDot } from '#state/dots';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { CopyPos, CopyType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { getLocalStorage } from '#state/utils';
import { DungeonAttrData } from './bonuses/dungen-attr-data';
import { SysDungeonAttr } from './bonuses/sys-dungeon-attr';
import { SEEN } from './dungeon-shilian-view';
import { hasChapterReward } from './floors';

/**
 * The event carries no payload; listeners read the choice from the player's data.
 */
declare module '#state/event-payloads' {
  interface EventPayloads {
    DungeonAttrSelect: [];
  }
}

/**
 * Ties the trial to the rest of the game: its data, its dots, its place in the hub and what opens
 * it. The attributes are requested at home as well as on return, so that the dot of the bonuses
 * can be judged before the page is opened.
 */
export default feature({
  player: { dungenAttrData: DungeonAttrData },
  tables: { sysDungeonAttr: SysDungeonAttr },
  dots: {
    // Contains the dot of the bonuses, so whatever lights that one also leads the player here from
    // outside.
    [Functions.TRIAL]: () =>
      getLocalStorage(SEEN) !== '1' || hasChapterReward() || hasDot(Functions.TRIAL_BONUSES),
    [Functions.TRIAL_BONUSES]: () => playerData.dungenAttrData.getRed(),
  },
  hubModes: { [CopyType.CopyTypeTrial]: { progress: () => `第${clearedLevel(CopyType.CopyTypeTrial)}层` } },
  opens: { [Functions.TRIAL]: () => openDungeonView(CopyPos.trial) },
  atHome: { [Functions.TRIAL]: () => playerData.dungenAttrData.requestAttrInfo() },
  // The answer to a choice or a video may have been lost.
  returned: () => playerData.dungenAttrData.requestAttrInfo(),
});
