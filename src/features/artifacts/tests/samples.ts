/*
 * Prepares made-up data for the artifact views, keyed by the name of the view. The hero's own
 * views get items and a new GodEquipData, those of another player read a record from its static
 * field, and some popups also take arguments through setData.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type {
  GodEnchantingAttrTips,
  GodEnchantingCompound,
  GodEnchantingUpgrade,
} from '#features/artifacts/enchanting/god-enchanting-popups';
import { GodEquipData } from '#features/artifacts/god-equip-data';
import { ARTIFACT_DUST } from '#features/artifacts/items';
import type { GodEquipMain } from '#features/artifacts/screen/god-equip-main';
import type { GodEquipMainTips } from '#features/artifacts/screen/god-equip-main-tips';
import { playerData } from '#state/player-data';

/** A player who has come far; one slot is still empty. */
const record = () => ({
  c_id: 103,
  c_buff: 103,
  n_lv: 62,
  skill_lv: 4,
  g_list: [
    { id: 101, lv: 5 },
    { id: 103, lv: 2 },
  ],
  refs_list: [
    { refId: 1, refLv: 6, refNum: 3 },
    { refId: 1, refLv: 4, refNum: 12 },
    { refId: 1, refLv: 1, refNum: 128 },
    { refId: 2, refLv: 10, refNum: 1 },
    { refId: 3, refLv: 5, refNum: 1 },
    { refId: 4, refLv: 3, refNum: 2 },
    { refId: 6, refLv: 8, refNum: 1 },
  ],
  refs_slot_list: [1, 2, 3, 4, 6].map((slotId, i) => ({ slotId, slotUseLv: [6, 10, 5, 3, 8][i]! })),
});

/**
 * Puts a new GodEquipData in place at each call, made from a newly built record, so changes made
 * in one sample don't carry over to the next.
 */
function equip(): void {
  own({ [ARTIFACT_DUST]: 12_345, 25011: 48, 25013: 35, 25002: 60 });
  playerData.godEquip = new GodEquipData(record());
}

/**
 * Raised before the remainder is taken, so the first opening asks for page 1, the second for page
 * 0.
 */
let opened = 0;

export default {
  'view/artifact/god_equip_main': (view: GodEquipMain) => {
    equip();
    // The other page each time.
    view.setDefaultOpenPage(++opened % 2);
  },
  'view/godUpgradeView': equip,
  'view/godEnchantingView': equip,
  'view/godEquipMainTips': (_: GodEquipMainTips) => {
    GodEquipData.otherGodEuipData = record();
  },
  'view/godEnchantingViewTips': () => {
    GodEquipData.otherGodEuipData = record();
  },
  'view/godEnchantingAttrTips': (view: GodEnchantingAttrTips) => {
    equip();
    view.setData(6, 8, true);
  },
  'view/godEnchantingAttrPreview': equip,
  'view/godEnchantingCompound': (view: GodEnchantingCompound) => {
    equip();
    // The list comes from the player's stones, so it can be asked for only after equip has set
    // them.
    view.setData(playerData.godEquip.getMergeList(1), () => {});
  },
  'view/godEnchantingUpgrade': (view: GodEnchantingUpgrade) => view.setData({ type: 4, lv: 7 }),
} satisfies Samples;
