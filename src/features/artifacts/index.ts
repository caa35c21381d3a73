// A weapon that floats beside the hero, and soul stones for it. On the screen: 神器; in messages: godEquip.

import { LookItemType, lookKinds } from '#features/advanced-looks/looks';
import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton, Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import { SkinType } from '#state/public-def/looks';
import type { PieceInUse } from '#state/slots/in-use';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { artifactLooks } from './artifact-looks';
import { GodEquipApi } from './god-equip-api';
import { GodEquipData } from './god-equip-data';
import { soulStoneOf } from './items';
import { SysGodEquip } from './sys-god-equip';

/**
 * None of these carries data; listeners read the stones from `playerData.godEquip`. `#changed`
 * accepts only names that begin with `GodEquipSoul`.
 */
declare module '#state/event-payloads' {
  interface EventPayloads {
    GodEquipSoulMerge: [];
    GodEquipSoulReplace: [];
    GodEquipSoulUpdate: [];
    GodEquipSoulUpgrade: [];
  }
}

/**
 * Place of the enchanting page in the main view's list of pages; the two must stay in step.
 */
const ENCHANTING_PAGE = 2;

/** Type of artifacts that stay in the air. */
const FLOATING = 1;

// Runs on import, so the artifact looks are registered as soon as this module is loaded.
lookKinds.set(LookItemType.artifact, artifactLooks);

/**
 * Serves the player's own artifact and those of others. An id without a row, such as 0 when
 * nothing is worn, gives no piece.
 */
function pieceOf(id: number): PieceInUse | undefined {
  const row = sysData.sysGodEquip.getGodEquipCfg(id);
  if (!row) return undefined;
  const model = { path: `model/godequip/${row.prefab}_JJ`, size: 112 };
  return { icon: DRD.icon.itemPath + row.icon, quality: row.quality, model };
}

/**
 * An item that stands for a whole type has level 0, which is shown as level 1: 25_300 opens type 3
 * at level 1.
 */
function showStone(itemId: number): void {
  const { type, level } = soulStoneOf(itemId);
  viewManage.open(DRD.viewObject.godEnchantingAttrTips, view => view.setData(type, Math.max(1, level)));
}

/** Those in use first, then the best. */
function sortedStones() {
  const { godEquip } = playerData;
  const isWorn = ({ refId, refLv }: { refId: number; refLv: number }) =>
    Number(godEquip.isSoulWear(refId, refLv));
  // Worn stones come first whatever their level: with level 2 worn and levels 5 and 3 in stock,
  // the order is 2, 5, 3.
  return godEquip.getSoulList().list.toSorted((a, b) => isWorn(b) - isWorn(a) || b.refLv - a.refLv);
}

/**
 * The page must be set before the view starts, because its `start` opens the default page.
 */
function openEnchanting(): void {
  viewManage.open('view/artifact/god_equip_main', view => view.setDefaultOpenPage(ENCHANTING_PAGE));
}

export default feature({
  player: { godEquip: GodEquipData },
  tables: { sysGodEquip: SysGodEquip },
  requests: { godEquipApi: GodEquipApi },
  heroBuffs: () => playerData.godEquip.getBuff(),
  dots: {
    // A stone to put on, or an artifact or skill that can be paid for, gives true. If only
    // upgrades or merges of stones wait, the answer is 'up'; otherwise it is false.
    [Functions.ARTIFACTS]() {
      const { godEquip } = playerData;
      const { rpSlot, rpUpgradeAll } = godEquip.hasSoulRedPoint();
      const hasStone = Object.values(rpSlot).some(Boolean);
      const isRed = hasStone || godEquip.getUpgradeRedPoint() || godEquip.getAllGodEquipRed();
      return isRed || (rpUpgradeAll && 'up');
    },
  },
  inUse: { [Functions.ARTIFACTS]: () => pieceOf(playerData.godEquip.curGodEquipId) },
  opens: { [Functions.SOUL_STONES]: openEnchanting },
  looks: {
    [SkinType.godEquip]: {
      // Gives 0 as long as the player has no artifact data yet.
      worn: () => playerData.godEquip?.curGodEquipId ?? 0,
      modelOf: id => sysData.sysGodEquip.getGodEquipCfg(id)?.prefab,
      all: () => sysData.sysGodEquip.getAllGodEquipList().map(row => ({ ...row, id: row.refId })),
      has: id => playerData.godEquip.isLock(id),
      floats: id => sysData.sysGodEquip.getGodEquipCfg(id)?.type === FLOATING,
    },
  },
  items: {
    [ItemType.ItemTypeGodEquipSoulRef]: {
      keep: change => playerData.godEquip.updateSoulFromBag([change]),
      kept: sortedStones,
    },
  },
  explains: { [ItemType.ItemTypeGodEquipSoulRef]: ({ itemId }) => showStone(itemId) },
  ofOthers: [
    {
      functionId: Functions.ARTIFACTS,
      place: 4,
      name: '神器',
      piece: ({ godEquip }) => pieceOf(godEquip?.c_id ?? 0),
      // The data is stored before the view is loaded, because the view's pages read it from the
      // static field.
      open({ godEquip = {} }, details) {
        GodEquipData.otherGodEuipData = godEquip;
        viewManage.shortLoad(DRD.viewObject.godEquipMainTips, view => view.show(details));
      },
    },
  ],
  // Replaces the whole object, so a reference to the earlier one goes stale. The events come after
  // the assignment, since listeners read `playerData.godEquip`, and the new object works out its
  // red points afresh.
  returned({ godEquipInfo }) {
    playerData.godEquip = new GodEquipData(godEquipInfo);
    overallEventTarget.emit('GodEquipSoulUpdate');
    overallEventTarget.emit('SkinSetChange');
    overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.GodEquip);
    overallEventTarget.emit('ChangeFuncIcon');
  },
});
