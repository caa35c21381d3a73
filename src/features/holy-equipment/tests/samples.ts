/*
 * Fills the windows and tabs of holy equipment with made-up data, so that they can be looked at
 * without playing up to them. Each key names a view, and its function receives that view once it
 * exists. Most of them call equip first, which puts one and the same player into playerData, and
 * then hand the view its arguments. A few pass all their pieces or items directly and leave that
 * player out.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import { card } from '#features/chat/tests/card-sample';
import type {
  HolyCustomChooseTips,
  HolyEquipChooseView,
} from '#features/holy-equipment/chests/holy-equip-choose-view';
import type { HolyEquipAutoDecompose } from '#features/holy-equipment/decompose/holy-equip-decompose';
import { HolyEquipData } from '#features/holy-equipment/holy-equip-data';
import type { HolyEquipPreview } from '#features/holy-equipment/holy-equip-preview';
import type { HolyEquipAttrView } from '#features/holy-equipment/masters/holy-equip-attr-view';
import type { HolyRefineSuccessView } from '#features/holy-equipment/masters/holy-refine-results';
import type { HolyStrengthMaster } from '#features/holy-equipment/masters/holy-strength-master';
import {
  type HolyUpgradeSuccessView,
  Success,
} from '#features/holy-equipment/masters/holy-upgrade-success-view';
import type { HolyEquipView } from '#features/holy-equipment/screen/holy-equip-view';
import { HolyPage } from '#features/holy-equipment/screen/holy-page';
import type { CompareHolyEquipTips, HolyEquipTips } from '#features/holy-equipment/tips/holy-equip-tips';
import { TipType } from '#features/holy-equipment/tips/open-tips';
import type { HolyEquipRecord } from '#features/holy-equipment/values';
import { playerData } from '#state/player-data';
import { ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';

const SWORD = 3;
const CHEST = 180_011;
const CHOICE = 180_021;

/** Each with two rare attributes; the first six are worn. */
const pieces = [91, 92, 93, 81, 61, 40, 93, 82, 71, 60, 51, 40, 30, 91, 91].flatMap((kind, i) =>
  (i < 6 ? [i + 1] : [SWORD, 6]).map(
    (pos, n): HolyEquipRecord => ({
      id: 10 * i + n + 1,
      equip_id: 180_000 + pos * 100 + kind,
      pos,
      lock_status: i % 3 === 1 ? 1 : 0,
      refine_lv: kind > 90 && i < 6 ? 3 + i : 0,
      attr: { 27: 6200 - 300 * i, 29: 3100 + 500 * i },
    }),
  ),
);
/**
 * Each of the first six kinds made one piece, for position i + 1, so these cover positions 1 to 6
 * in order. The nine later kinds made two each, for the sword and for position 6, which gives 24
 * pieces in all.
 */
const worn = pieces.slice(0, 6);
const levels = { 1: 88, 2: 102, 3: 45, 4: 38, 5: 30 };

/** A player who has come far. His feet are still bare. */
function equip(): void {
  own({ 180001: 12_345, 180002: 48, 180003: 9, [CHEST]: 12, [CHOICE]: 3 });
  // Goes from position to piece id, for example 3 to 21. The slice drops the sixth piece, so
  // position 6 has pieces in the bag and none worn.
  const equipDetail = Object.fromEntries(worn.slice(0, 5).map(({ id, pos }) => [pos, id]));
  // A fresh object each time, so that nothing done in one sample carries over into the next.
  playerData.holyEquipData = new HolyEquipData({
    equipDetail,
    lvDetail: levels,
    expDetail: { 3: 120 },
    recoverSet: { 3: 2 },
  });
  // The pieces go in as bag news, each record as JSON text in context, and not as ready objects.
  playerData.holyEquipData.updateHolyBag(
    pieces.map(piece => ({ itemId: piece.equip_id, status: 1, context: JSON.stringify(piece) })),
  );
  // The server knows nothing of all this.
  playerData.holyEquipData.fetchBag = async () => {};
}

/** A tab of the screen at the position of the sword. */
function showPage(node: Node): void {
  equip();
  // Found by the base class, so one function serves all three tabs.
  const page = node.getComponent(HolyPage)!;
  // Must come before refresh, which picks what to show by the position.
  page.position = SWORD;
  page.refresh();
}

export default {
  'view/holy_equip/holy_equip_view': (view: HolyEquipView) => {
    equip();
    // Chosen a moment later and not at once, so that the view can finish opening first.
    view.scheduleOnce(() => view.clickSelectHolyItem(SWORD), 0.1);
  },
  'view/holy_equip/wear_page': showPage,
  'view/holy_equip/strength_page': showPage,
  'view/holy_equip/refine_page': showPage,
  'view/holyEquipTips': (view: HolyEquipTips) => {
    equip();
    // The worn sword, hence the tips that offer to take it off.
    view.setServerData(worn[2]!, TipType.takeOff);
  },
  'view/compareHolyEquipTips': (view: CompareHolyEquipTips) => {
    equip();
    // The first sword that is not worn. It is of the same kind as the worn one, 180393, but is
    // refined to 0 and not 5, and has 4400 and 6100 in its attributes against 5600 and 4100, so
    // the comparison has something to show both ways.
    view.setData(pieces[6]!, TipType.replace);
  },
  'view/holyEquipAttrView': (view: HolyEquipAttrView) => {
    equip();
    view.initView();
  },
  'view/holyStrengthenMaster': (view: HolyStrengthMaster) => {
    equip();
    view.initView(2);
  },
  'view/holyUpgradeSuccess': (view: HolyUpgradeSuccessView) => {
    equip();
    // Both levels must be in the table of score masters, or reading the characteristic throws.
    const row = (level: number) => sysData.sysHolyEquip.getHolyScoceMasterCfg(level)!.characteristic;
    view.initView(Success.scoreMaster, row(7), row(8));
  },
  'view/holy_equip/refine_success': (view: HolyRefineSuccessView) => {
    equip();
    // The worn sword is at refine level 5 (3 + 2), so the step to 6 fits the rest of the data.
    view.initView(SWORD, 5, 6);
  },
  'view/holyEquipPreview': (view: HolyEquipPreview) => {
    const { roleType, equipSkinSet } = playerData.role._roleData;
    view.initView(worn.slice(0, 5), levels, levels, playerData.getNewModel(roleType ?? 0, equipSkinSet));
  },
  'view/holyEquipDecompose': () => equip(),
  'view/holyEquipChoose': (view: HolyEquipChooseView) => {
    equip();
    view.initView(CHEST);
  },
  'view/holy_equip/custom_choose_tips': (view: HolyCustomChooseTips) =>
    view.initView({ itemId: CHOICE, equipId: 180_361, attrId1: [27, 6200], attrId2: [29, 4100] }, () => {}),
  'view/holy_equip/auto_decompose': (view: HolyEquipAutoDecompose) =>
    view.initView({
      reason: 2,
      cost: pieces.map(piece => ({ itemId: piece.equip_id, context: JSON.stringify(piece) })),
      reward: [{ itemId: 180_001, amount: 12_345 }],
    }),
  'view/chat/cards/holy_equip': card(ChatMsgType.HOLY_EQUIP, () => ({
    data: { equip_id: 180_393, refine_lv: 3 },
  })),
} satisfies Samples;
