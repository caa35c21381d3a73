// Treasures that the player completes and raises. On the screen: 藏品.

import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton, Functions } from '#state/public-def/functions';
import type { PieceInUse } from '#state/slots/in-use';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { CollectionApi } from './collection-api';
import { CollectionData } from './collection-data';
import { CollectionPreviewType } from './preview/collection-preview';
import { SysCollection } from './sys-collection';

/**
 * Merged into the shared payload list so that emit accepts the name; the empty tuple means that
 * the event carries no arguments.
 */
declare module '#state/event-payloads' {
  interface EventPayloads {
    CollectionChange: [];
  }
}

/**
 * Looks up the table row of the card that getHightestCollection names. Without such a card the id
 * falls back to 0, and an id that has no row gives undefined rather than a half-filled piece.
 */
function bestOf(data: CollectionData): PieceInUse | undefined {
  const row = sysData.sysCollection.collectionMap.get(data.getHightestCollection()?.id ?? 0);
  return row && { icon: DRD.icon.collection + row.icon, quality: row.quality };
}

export default feature({
  player: { collectionData: CollectionData },
  tables: { sysCollection: SysCollection },
  requests: { collectionApi: CollectionApi },
  pushes: {
    // The pushed data goes in before the event, so listeners that read playerData on it find the
    // new state.
    onPushCollection(body) {
      playerData.collectionData.onPushCollection(body);
      overallEventTarget.emit('CollectionChange');
      // It comes while the player does something else: no texts fly up for it.
      playerData.attr.addOrreduce(0, false);
    },
  },
  dots: {
    [Functions.COLLECTION]: () => {
      const { collectionData: cards } = playerData;
      return (
        cards.checkAllCollectionCanActive() ||
        cards.checkCollectionSummonRed() ||
        cards.checkAllCollectionCanUpgrade()
      );
    },
  },
  inUse: { [Functions.COLLECTION]: () => bestOf(playerData.collectionData) },
  ofOthers: [
    {
      functionId: Functions.COLLECTION,
      place: 6,
      name: '藏品',
      // Another player's list gets a CollectionData of its own, so nothing of it lands in
      // playerData.
      piece: ({ collectionList }) => bestOf(new CollectionData({ collectionList })),
      open({ collectionList }) {
        viewManage.open(DRD.viewObject.collectionPreview, view =>
          view.init(CollectionPreviewType.COLLECTED, new CollectionData({ collectionList })),
        );
      },
    },
  ],
  // An answer without collectionInfo puts an empty record in place of the old one. The data has to
  // be set before the events, since listeners read it then: the upgrade view, for one, renews its
  // card on CollectionChange.
  returned({ collectionInfo }) {
    playerData.collectionData.collectionData = collectionInfo ?? {};
    overallEventTarget.emit('CollectionChange');
    overallEventTarget.emit('ChangeFuncIcon');
    overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.collection);
  },
});
