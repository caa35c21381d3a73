/*
 * Fills the player's data and items with fixed numbers, keyed by the view that is to be looked at,
 * and then sets up and shows that view where its entry asks for it. The data comes first, so the
 * view draws from it.
 */
import { afterMainLine, own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { DungeonView } from '#features/copies/hub/dungeon-view';
import type { CopyView } from '#features/copies/single/copy-view';
import { playerData } from '#state/player-data';
import { FubenType } from '#state/public-def/copies';
import { getSecond } from '#state/utils/server-time';

export default {
  'view/dungeon_view': (view: DungeonView) => {
    playerData.role._roleData.copyLevel = { [FubenType.pot]: 7, [FubenType.diamond]: 12 };
    // Counted from the server's clock, so it lies nearly two hours ahead whenever the sample is
    // opened.
    playerData.copyItemRefresh = { [FubenType.diamond]: getSecond() + 7000 };
    own({ 7002: 2, 7004: 0 });
    view.initSecInd(0);
    afterMainLine(() => view.show());
  },
  'view/home/copy/hub/dungeon_entrances': () => own({ 7002: 2, 7004: 0 }),
  // The box copy has the most to show.
  'view/jarCopy': (view: CopyView) => {
    playerData.role._roleData.copyLevel = { [FubenType.pot]: 7 };
    own({ 1006: 12 });
    view.init(FubenType.pot);
    view.show();
  },
} satisfies Samples;
