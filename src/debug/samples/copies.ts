/*
 * Fills the copy view for the diamond copy, with level 7 and three of item 7002 in the player's
 * data before init runs.
 */
import type { CopyView } from '#features/copies/single/copy-view';
import { playerData } from '#state/player-data';
import { FubenType } from '#state/public-def/copies';
import { own } from '../sample-data';
import type { Samples } from '../samples';

export default {
  'view/jarCopy': (view: CopyView) => {
    playerData.role._roleData.copyLevel = { [FubenType.diamond]: 7 };
    own({ 7002: 3 });
    view.init(FubenType.diamond);
    view.show();
  },
} satisfies Samples;
