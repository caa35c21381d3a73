/*
 * Fills the client with made-up wing data and maps the path of each view to a function that
 * prepares it for display. All but the last entry begin with equip, which stores 46 pieces, wears
 * the first six in scheme 1 and returns the list. The views are set up after that, from the
 * returned pieces or from the tables.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import type { WingFuseChooseView } from '#features/wings/fuse/wing-fuse-choose';
import { FuseSlot, WingFuseView } from '#features/wings/fuse/wing-fuse-view';
import type { WingUpgradeSuccess } from '#features/wings/fuse/wing-upgrade-success';
import type { WingCustomChooseTips, WingEquipChooseView } from '#features/wings/gifts/wing-equip-choose-view';
import type { WingOtherMainView } from '#features/wings/others/wing-other-main-view';
import type { WingEquipAttrView } from '#features/wings/screen/wing-equip-attr-view';
import { FilterOf } from '#features/wings/screen/wing-filter';
import { FilterPage, WingFilterView } from '#features/wings/screen/wing-filter-view';
import type { WingSuitEffectTips } from '#features/wings/screen/wing-suit-effect-tips';
import { TipType } from '#features/wings/tips/open-tips';
import type { CompareWingTips, WingEquipTips } from '#features/wings/tips/wing-equip-tips';
import type { WingUpgradeView } from '#features/wings/tips/wing-upgrade-view';
import { plainPiece, type WingRecord } from '#features/wings/values';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

const CHOICE = 190_012;
const CUSTOM = 190_022;

/** Suit, position and quality. The first six are worn, with four of one suit and two of another. */
const kinds: [suit: number, pos: number, quality: number][] = [
  ...([[1, 1, 10], [1, 2, 9], [1, 3, 8], [1, 4, 8], [4, 5, 7], [4, 6, 10]] as [number, number, number][]), // biome-ignore format: short
  ...Array.from({ length: 40 }, (_, i): [number, number, number] => [1 + (i % 4), 1 + (i % 6), 6 + (i % 5)]),
];

function pieces(): WingRecord[] {
  const { sysWing } = sysData;
  return kinds.map(([suit, pos, quality], i) => {
    // The row id is put together from the kind: suit 1, position 1 and quality 10 give 190_000 +
    // 1000 + 100 + 10 = 191_110.
    const row = sysWing.getWingEquipCfg(190_000 + suit * 1000 + pos * 100 + quality)!;
    // The six worn pieces get the levels 8, 10, 12, 14, 16 and 18, and the rest stay at 0.
    const level = i < 6 ? 8 + 2 * i : 0;
    // Below quality 8 a piece gets two extra attributes at most, else four. The first has its
    // highest value and the others 70 percent of theirs: a maximum of 50 gives 35.
    const subs = row.subAttri!.slice(0, quality < 8 ? 2 : 4).map(([library], n) => {
      const { maxValue } = sysWing.getSubAttrByLibId(library)!;
      return [library, n === 0 ? maxValue : Math.round(maxValue * 0.7)];
    });
    // Ids start at 1 because 0 means an empty position. The last five pieces, with the ids 42 to
    // 46, get state 1.
    return {
      ...plainPiece(row.id),
      id: i + 1,
      pos,
      level,
      state: i > 40 ? 1 : 0,
      main_id: row.mainAttr,
      main_val: sysWing.mainValueAt(row.mainAttr, level),
      sub_attr: Object.fromEntries(subs),
    };
  });
}

/** A player who wears his first scheme. */
function equip(): WingRecord[] {
  own({ 190001: 12_345, [CHOICE]: 12, [CUSTOM]: 3 });
  const owned = pieces();
  // Maps position to piece id. The first six kinds cover the positions 1 to 6 once each, so none
  // overwrites another.
  const worn = Object.fromEntries(owned.slice(0, 6).map(({ id, pos }) => [pos, id]));
  const suitIdList = sysData.sysWing.activeSets(owned.slice(0, 6).map(({ equip_id }) => equip_id));
  // Pieces of the same kind share one entry, and the later one decides: the pieces at index 0 and
  // 30 are both 191_110, so that entry ends as 1.
  const collection = Object.fromEntries(owned.map(({ equip_id }, i) => [equip_id, i < 20 ? 2 : 1]));
  playerData.wingData.initWingData({
    skin: 201,
    fuseCount: { 8: 12 },
    collection,
    schemeList: [{ id: 1, suitIdList }],
  });
  // Each record goes in as JSON text within a bag entry, while the scheme names its pieces only by
  // id. The ids in worn must therefore be those of this list.
  playerData.wingData.setPieces({
    list: owned.map(piece => ({ itemId: piece.equip_id, status: 1, context: JSON.stringify(piece) })),
    schemes: [{ id: 1, worn }],
  });
  return owned;
}

export default {
  'view/wing/wing_main_view': () => void equip(),
  'view/wing/fuse_page': (node: Node) => {
    const [piece] = equip();
    const page = node.getComponent(WingFuseView)!;
    // The slots are filled in a later scheduled call and not while the sample is being set up.
    // Both get the same piece, which is enough to look at.
    page.scheduleOnce(() => {
      page.updateView(FuseSlot.main, piece!);
      page.updateView(FuseSlot.partner, piece!);
    });
  },
  'view/wing/filter': (node: Node) => {
    equip();
    node.getComponent(WingFilterView)!.initView(FilterPage.suit, FilterOf.bag);
  },
  'view/wing/fuse_choose': (view: WingFuseChooseView) => view.initView(1, equip()),
  'view/wing/suit_effect_tips': (view: WingSuitEffectTips) => {
    equip();
    // The 4 fits the pieces that equip puts on: four of suit 1, the lowest of quality 8.
    view.setData({ setCfg: sysData.sysWing.getSuitInfoById(1, 6, 8)!, num: 4, maxNum: 6 });
  },
  'view/wing/book': () => void equip(),
  'view/wingEquipTips': (view: WingEquipTips) => view.setServerData(equip()[0]!, TipType.takeOff),
  'view/compareWingTips': (view: CompareWingTips) => {
    // The last piece for position 1 has id 43 and quality 7. It is not worn, so it can be set
    // against the worn piece with id 1.
    const other = equip().findLast(({ pos }) => pos === 1)!;
    view.setData(other, TipType.replace, 1);
  },
  'view/wingUpgradeView': (view: WingUpgradeView) => view.setData(equip()[0]!),
  'view/wingUpgradeSuccess': (view: WingUpgradeSuccess) => {
    const [piece] = equip();
    view.setFuseData(piece!, piece!.sub_attr);
  },
  'view/wingEquipResolve': () => void equip(),
  'view/wingEquipChoose': (view: WingEquipChooseView) => {
    equip();
    view.initView(CUSTOM);
  },
  'view/wingCustomChooseTips': (view: WingCustomChooseTips) => {
    equip();
    // Suit 4, position 1, quality 9.
    const row = sysData.sysWing.getWingEquipCfg(194_109)!;
    const attrs = sysData.sysWing.getRarityMaxAttrList(row.subAttri).slice(0, 4);
    view.initView({ itemId: CUSTOM, equipId: row.id, attrs }, () => {});
  },
  'view/wingEquipAttrView': (view: WingEquipAttrView) => {
    equip();
    view.initView();
  },
  'view/wingOutLookView': () => void equip(),
  'view/wingOtherMainView': (view: WingOtherMainView) => {
    const detail = equip().slice(0, 6);
    // Read after equip, which has just stored the suits of scheme 1.
    const { suitIdList } = playerData.wingData;
    const advanced = { wingAdvDetail: { 301: 3 }, wingSkillId: 301, skill_lv: 2 };
    view.initView(
      { skin: 201, schemeList: [{ id: 1, suitIdList: suitIdList[1], detail }], ...advanced },
      playerData.getNewModel(playerData.getRoleId()),
    );
  },
  'view/wing/advanced'() {
    own({ 195001: 480, 195002: 30, 195103: 1 });
    // Merged into the wing data that is there already, as this entry does not call equip.
    Object.assign(playerData.wingData.wingData, { wingAdvDetail: { 301: 5, 302: 2 }, skill_lv: 3 });
  },
} satisfies Samples;
