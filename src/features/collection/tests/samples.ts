/*
 * Fills the collection views with made-up cards and items so that they can be shown without a
 * played game. Each entry is keyed by a view's path and calls collect before the view draws,
 * because the views read playerData.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import { entryOf } from '#features/collection/cards/entries';
import { CollectionData } from '#features/collection/collection-data';
import { CARD_DUST, CARD_TICKET, pieceOf, wholeCardOf } from '#features/collection/items';
import type { CollectionAccEffectView } from '#features/collection/preview/collection-acc-effect-view';
import type { CollectionMaxUpgradePreview } from '#features/collection/preview/collection-max-upgrade-preview';
import type { CollectionPreview } from '#features/collection/preview/collection-preview';
import type { CollectionMainView } from '#features/collection/screen/collection-main-view';
import type { CollectionUpgradeView } from '#features/collection/screen/collection-upgrade-view';
import type { CollectionInfo } from '#messages/records/collection';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

/**
 * Levels, stars and effects follow from the place in the list: card 9 stands at i = 6 and so has
 * level 19, star 2 and effect 72.
 */
const info: CollectionInfo = {
  kid: 1,
  collectionList: [1, 2, 4, 5, 6, 8, 9, 12].map((id, i) => ({
    id,
    level: 3 * i + 1,
    star: 1 + (i % 5),
    effect: 12 * i,
    val: 0,
  })),
};

function collect(): CollectionData {
  // Cards 10 and 13 are not in info, so their pieces belong to locked cards, while card 9 is
  // already unlocked.
  own({ [CARD_DUST]: 12_345, [CARD_TICKET]: 38, [pieceOf(9)]: 35, [pieceOf(10)]: 40, [pieceOf(13)]: 12 });
  own({ [wholeCardOf(7)]: 1 });
  playerData.collectionData = new CollectionData(info);
  return playerData.collectionData;
}

/**
 * A function, so that tables and player data are read when a view is shown and not on import.
 */
const crystal = () => entryOf(sysData.sysCollection.collectionMap.get(9)!, collect());

export default {
  'view/collection/collection_view'(view: CollectionMainView) {
    collect();
    // The server would tell of a player without cards.
    view.init = async () => view.refreshView(view.tab);
  },
  'view/collectionUpgraideView': (view: CollectionUpgradeView) => view.init(crystal(), null),
  'view/collection/max_preview': (view: CollectionMaxUpgradePreview) => view.init(crystal()),
  'view/collectionPreview': (view: CollectionPreview) => {
    collect();
    view.init();
  },
  'view/collection/acc_effects': (view: CollectionAccEffectView) => {
    collect();
    view.init();
  },
} satisfies Samples;
