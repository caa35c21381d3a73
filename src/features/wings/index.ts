// What the hero wears on his back, in sets. On the screen: 翅膀.

import { LookItemType, lookKinds } from '#features/advanced-looks/looks';
import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { getOtherPlayerModel } from '#state/player/looks';
import { playerData } from '#state/player-data';
import { EquipButton, Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { wingLooks } from './advanced/wing-looks';
import { SysWingEquip } from './sys-wing-equip';
import { showPiece } from './tips/open-tips';
import { plainPiece } from './values';
import { WingEquipData } from './wing-equip-data';

/** Also for who has none: he sees what it can become. */
function openGift({ itemId }: { itemId: number }): void {
  viewManage.shortLoad(DRD.viewObject.wingEquipChoose, view => {
    view.show();
    view.initView(itemId);
  });
}

// Runs as soon as the module is loaded, apart from the feature description below.
lookKinds.set(LookItemType.wing, wingLooks);

/**
 * Pieces reach the wing bag by two ways that end in the same method: a pushed list goes in as it
 * is, and a single item change is wrapped in a list of one.
 */
export default feature({
  player: { wingData: WingEquipData },
  tables: { sysWing: SysWingEquip },
  heroBuffs: () => playerData.wingData.getBuff(),
  dots: {
    // The checks stop at the first that holds. Only the last one gives 'up' instead of true, so an
    // upgrade is announced when none of the other four has anything to show.
    [Functions.WINGS]() {
      const { wingData } = playerData;
      return (
        wingData.getAllSchemeEquipedRed() ||
        wingData.getAllSchemeHighQualityRed() ||
        wingData.getFirstActiveSkinRedPoint() ||
        wingData.getAllAdvRedPoint() ||
        (wingData.getAllSchemeEquipedUpgradeRed() && 'up')
      );
    },
  },
  inUse: {
    [Functions.WINGS]() {
      const { res, quality } = playerData.wingData.getEquipedWing();
      return res ? { icon: res, quality } : undefined;
    },
  },
  looks: {
    [SkinType.wing]: {
      worn: () => playerData.wingData.useNormalId ?? 0,
      modelOf: id => sysData.sysWing.getWingSkinById(id)?.modle,
    },
  },
  pushes: { onWingBag: ({ list = [] }) => playerData.wingData.updateWingBag(list) },
  atHome: { [Functions.WINGS]: () => playerData.wingData.fetchPieces() },
  items: { [ItemType.ItemTypeWing]: { keep: change => playerData.wingData.updateWingBag([change]) } },
  explains: {
    // Here only the item id is known, so a plain piece is built from it to have something to show.
    [ItemType.ItemTypeWing]: ({ itemId }) => showPiece(plainPiece(itemId)),
    [ItemType.ItemTypeWingGift1]: openGift,
    [ItemType.ItemTypeWingGift2]: openGift,
  },
  ofOthers: [
    {
      functionId: Functions.WINGS,
      place: 3,
      name: '翅膀',
      piece({ wingInfo }) {
        // Advanced wings can be there without any pieces.
        if (!wingInfo) return undefined;
        // The pieces of all schemes become one flat list: schemes with six and four pieces give
        // ten entries. Missing lists count as empty and a missing id as 0.
        const { schemeList = [] } = wingInfo;
        const [first] = playerData.wingData.getActiveSkinIdsBySuitIds(
          schemeList.flatMap(({ detail = [] }) => detail).map(({ equip_id = 0 }) => ({ equip_id })),
        );
        // A skin of 0 means that none is put on, so || passes over it to the first look the pieces
        // unlock, and to 0 if there is none.
        const { res, quality } = playerData.wingData.getEquipedWing(wingInfo.skin || first || 0);
        return res ? { icon: res, quality } : { icon: 'skill/feathered-wing' };
      },
      open({ wingInfo, showInfo }) {
        if (!wingInfo) return;
        const hero = getOtherPlayerModel(showInfo?.role_type ?? 0, showInfo?.skins);
        viewManage.open(DRD.viewObject.wingOtherMainView, view => view.initView(wingInfo, hero));
      },
    },
  ],
  // The order matters: the wing data is set first, then the pieces are fetched, and the events go
  // out only after that, so that listeners redraw from both. If the fetch throws, no event is
  // sent.
  async returned({ wingData }) {
    playerData.wingData.initWingData(wingData);
    await playerData.wingData.fetchPieces();
    overallEventTarget.emit('WingEquipBagUpdate', EquipButton.Wing);
    overallEventTarget.emit('GetWingCollectionReward');
    overallEventTarget.emit('ChangeFuncIcon');
    overallEventTarget.emit('SkinSetChange', true);
  },
});
