/*
 * Sample data for the views of strengthening, gems, lucky bags and box looks, keyed by the path of
 * their view. Most of them share one made-up player, whom wear writes into the bag, the pieces and
 * the upgrades before the view reads them. Some result views get their numbers as arguments
 * instead. The strengthening view also keeps a count between openings, so it does not look the
 * same each time.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { ClayPotSkinView } from '#features/equipment/box-looks/clay-pot-skin-view';
import type { EquipStoneAttrTips } from '#features/equipment/gems/equip-stone-attr-tips';
import type { EquipStoneAttrView } from '#features/equipment/gems/equip-stone-attr-view';
import type { EquipStoneComposeView } from '#features/equipment/gems/equip-stone-compose-view';
import type { EquipStoneWearView } from '#features/equipment/gems/equip-stone-wear-view';
import type { LuckyBagEquipView } from '#features/equipment/lucky-bag/lucky-bag-equip-view';
import type { LuckyBagTips } from '#features/equipment/lucky-bag/lucky-bag-tips';
import { EquipView } from '#features/equipment/screen/equip-view';
import type { EquipStrengthView } from '#features/equipment/strengthening/equip-strength-view';
import type { EquipUpgradeEffect } from '#features/equipment/strengthening/equip-upgrade-effect';
import type {
  EquipStrengthFailView,
  EquipStrengthSuccessView,
} from '#features/equipment/strengthening/results';
import type { EquipRecord } from '#messages/records/equipment';
import { playerData } from '#state/player-data';
import { setLocalStorage } from '#state/utils/local-storage';
import { viewManage } from '#ui/views/view-manage';

const WEAPON = 1;

/**
 * One piece for each of ten parts, all worn. The hundreds of equip_id are the part and the rest
 * follows the quality: the first is 101 with quality 1, the last 1004 with quality 4, as 9 % 6 is
 * 3.
 */
const pieces = Array.from(
  { length: 10 },
  (_, i): EquipRecord => ({
    id: 9101 + i,
    equip_id: (i + 1) * 100 + 1 + (i % 6),
    quality: 1 + (i % 6),
    level: 98,
    slot: 1,
    skin_sort: 1 + (i % 6),
    attr: { 1: 146_000, 2: 8_800_000 },
  }),
);
/**
 * The cast tells the type checker that there is a first piece, which holds because the list has
 * ten.
 */
const [weapon] = pieces as [EquipRecord];

/** A player whose weapon has come far, and whose bag is full of gems. */
function wear(level: number, rareRefresh: number[] = []): void {
  // Amounts from none to five digits, so that empty and wide numbers are both seen.
  own({ 1047: 12, 1048: 345, 1049: 0, 1091: 3, 1050: 12_345, 50101: 12, 50108: 2, 50104: 128, 50203: 5 });
  playerData.equip.replaceAll(pieces);
  // Upgrades for the weapon alone. A 0 among the gems is an empty socket, and an empty rareRefresh
  // means that no newly drawn entries wait for a choice.
  playerData.equipUpgrades.replaceAll([
    { type: WEAPON, lv: level, rare: [3, 24, 47, 12, 30], rareRefresh, gems: [50_108, 50_105, 50_101, 0, 0] },
  ]);
}

const pages = ['1', '3', '2'];
/**
 * Lives as long as the module: the openings show pages 1, 3, 2 and then 1 again.
 */
let opened = 0;

const equipScreen = () => viewManage.getViewByName('homeview')!.node.getComponentInChildren(EquipView)!;

export default {
  'view/equip/strengthening/equip_strength': (view: EquipStrengthView) => {
    setLocalStorage('_temp_lucky_check', '1');
    // The entries on offer are each one higher than those in wear, 4 against 3 or 25 against 24,
    // so both sets can be told apart.
    wear(13, [4, 25, 48, 13, 31]);
    view.show();
    view.initView(WEAPON);
    // Another page each time, once it has turned to the gems by itself.
    const page = pages[opened++ % pages.length]!;
    view.scheduleOnce(() => view.onClickTab(null, page), 0.1);
  },
  'view/equip/strengthening/success': (view: EquipStrengthSuccessView) =>
    view.initView(weapon, 13, [], { lv: 14 }),
  'view/equip/strengthening/fail': (view: EquipStrengthFailView) => view.initView(weapon, 13, 12),
  'view/equip/strengthening/upgrade_effect': (view: EquipUpgradeEffect) => {
    view.cell.init(weapon);
  },
  'view/equipStoneWearView': (view: EquipStoneWearView) => {
    // Must come before setData, which is asked for the first socket of the weapon; that one holds
    // 50108.
    wear(13);
    view.setData(WEAPON, 0);
  },
  'view/equipStoneCompose': (_: EquipStoneComposeView) => wear(13),
  'view/equipStoneTipsView': (view: EquipStoneAttrTips) => view.setData(WEAPON, 8, true),
  'view/equipStoneAttrView': (view: EquipStoneAttrView) => {
    wear(13);
    view.initView();
  },
  'view/luckyBagView': (view: LuckyBagEquipView) => {
    // Written under the current luckyTimes before initView, so that the view finds an entry for
    // the bag it shows.
    playerData.lucky_box_map[playerData.luckyTimes] = [2];
    view.initView([500, 5, 10], equipScreen());
  },
  'view/luckyBagTips': (view: LuckyBagTips) =>
    view.initOpenBoxDesc(
      {
        amount: 10,
        rewards: [
          { itemId: 1002, amount: 12_345_678 },
          { itemId: 1001, amount: 98_765 },
        ],
      },
      2,
    ),
  'view/clayPotSkinView': (view: ClayPotSkinView) => {
    own({ 1006: 1280 });
    view.init();
  },
  'view/equip/box_looks/try_clay_pot': () => {},
} satisfies Samples;
