/*
 * Fills the popups of boxes and automatic opening with made-up data, so that they can be shown
 * without playing up to them. The functions are keyed by the path of their view and get that view
 * once it exists. Where a view reads from playerData, that is written first and the view's own
 * init is called after it. What they write stays in playerData for whatever is shown next.
 */
import type { Samples } from '#debug/samples';
import type { AutoSelectItem } from '#features/equipment/auto/auto-select-item';
import type { EquipAuto } from '#features/equipment/auto/equip-auto';
import type { EquipPop } from '#features/equipment/popup/equip-pop';
import type { EquipPopView } from '#features/equipment/popup/equip-pop-view';
import { EquipView } from '#features/equipment/screen/equip-view';
import type { ForeverAttrTipsView } from '#features/equipment/stats/equip-stats';
import type { EquipRecord } from '#messages/records/equipment';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';

const worn: EquipRecord = {
  id: 9001,
  equip_id: 105,
  quality: 5,
  level: 98,
  slot: 1,
  skin_sort: 5,
  attr: { 1: 146_000, 2: 8_800_000, 4: 12_500, 14: 3200, 29: 11_000 },
};

/** With more attributes than our boxes give. */
const dropped: EquipRecord = {
  id: 9002,
  equip_id: 106,
  quality: 6,
  level: 100,
  slot: 0,
  skin_sort: 6,
  attr: { 1: 182_000, 2: 9_600_000, 3: 45_600, 4: 12_500, 14: 3200, 15: 900, 20: 1500, 23: 800, 29: 10_500 },
};

/**
 * Ids 9003 to 9009 and equip_id 201 to 801. The qualities run from 1 to 6, and the seventh piece
 * starts again at 1.
 */
const others = Array.from(
  { length: 7 },
  (_, i): EquipRecord => ({ ...dropped, id: 9003 + i, equip_id: 201 + i * 100, quality: 1 + (i % 6) }),
);

/**
 * Throws when the home view is not open, so the samples that use it need the home screen behind
 * them.
 */
const equipScreen = () => viewManage.getViewByName('homeview')!.node.getComponentInChildren(EquipView)!;

export default {
  'view/equipPop': (view: EquipPop) => {
    // Slot 0 is what waits for a decision and slot 1 what is worn: one worn piece and eight drops.
    playerData.equip.replaceAll([worn, dropped, ...others]);
    view.equipView = equipScreen();
    view.init('init');
    const rewards = [ItemIdStatic.ItemIdCoin, ItemIdStatic.ItemIdExp];
    view.initOpenBoxDesc({ amount: 1280, rewards: rewards.map(itemId => ({ itemId, amount: 12_345_678 })) });
    // Drops that wait would open it again over what is looked at next.
    playerData.equip.replaceAll([worn]);
  },
  'view/equipPopView': (view: EquipPopView) => {
    // His own, and his boxes have come so far that parts can be raised.
    const own = { ...dropped, slot: 1 };
    // The same record goes into the state and to the view, so that both speak of one id.
    playerData.equip.replaceAll([own]);
    playerData.role._roleData.boxLevel = 19;
    view.init(own);
  },
  'view/equip/equip_auto': (view: EquipAuto) => {
    // Merged into the settings that are there, so those not named here keep their values.
    Object.assign(playerData.role.getAutoData(), {
      quality: 6,
      stats1Type: true,
      stats2Type: true,
      stats1: { id1: 29, id2: 14 },
      stats2: { id1: 23, id2: -1 },
    });
    view.equipView = equipScreen();
    view.initUi();
  },
  'view/autoSelect_item': (view: AutoSelectItem) => {
    const rows = sysData.sysEquip.attr.filter(({ screen }) => screen === 1);
    view.initData(
      rows.map(({ id, name, EntryText }) => ({ value: id, title: name, desc: EntryText })),
      2,
    );
  },
  'view/foreverAttrTipsView': (view: ForeverAttrTipsView) => view.init(2),
} satisfies Samples;
