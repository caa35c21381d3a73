/*
 * Runs the fuse screen: the player picks a main piece, then a partner, ticks the sub-attributes to
 * keep and sends the fuse. Choices come back from the chooser as an event to `updateView`; a new
 * main piece clears the partner, while a partner makes `updateAttr` fill the preview and the
 * lines. `select_attr_ids` holds the ticks, and the hint, the limits and the request all read it.
 * After a fuse, or when a chosen piece has changed in the bag, `initView` starts over.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { AttrPair } from '#features/equipment/rows';
import { GameRoute } from '#messages/game-route';
import { uint64ToNumber } from '#messages/uint64';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { pairsOf, revealNum } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { CellPlace, WingEquipItem } from '../cells/wing-equip-item';
import { showPiece } from '../tips/open-tips';
import { fuseMaster, type SubAttr, subsOf, type WingRecord } from '../values';
import { FuseAttrItem } from './fuse-attr-item';

/** The piece that stays and the one that goes into it. */
export const FuseSlot = { main: 1, partner: 2 } as const;
/**
 * Has the same name as the object above, so `FuseSlot.main` works as a value and `FuseSlot` as the
 * type 1 | 2.
 */
export type FuseSlot = (typeof FuseSlot)[keyof typeof FuseSlot];

declare module '#state/event-payloads' {
  // Adds this event to the shared list of payloads, so emitting and listening are checked against
  // the same arguments.
  interface EventPayloads {
    WingFuseSelectStone: [slot: FuseSlot, piece: WingRecord];
  }
}

const Tip = {
  keepsAll: '全部保留融合后将随机提升一条副属性数值',
  oneMore: '本次融合后将随机新增一条词条',
  oneRises: '本次融合后将随机提升一条属性的数值',
  rollsAnew: '本次融合后将随机生成未勾选的词条',
} as const;

const NOTHING = '生命加成&攻击加成&防御加成 +0';

/**
 * Names up to three attributes but shows the value of the first, which is enough while all rise by
 * the same. The list must not be empty; callers show `NOTHING` in that case.
 */
const gainText = (gains: readonly AttrPair[]): string => {
  const names = gains.slice(0, 3).map(([id]) => sysData.sysEquip.attrName(id));
  return `${names.join('&')} +${revealNum(...gains[0]!)}`;
};

/** Feeds a piece to another of its kind, whose sub-attributes change by it. */
export class WingFuseView extends Component {
  /** What all fuses together have brought for good. */
  cur_buff = ref(Label);
  none_nodes = refs(Node);
  /** The main piece, its partner, and what will be. */
  wingItems = refs(WingEquipItem);
  attr_items = refs(FuseAttrItem);
  next_node = ref(Node);
  next_buff = ref(Label);
  tips = ref(Label);
  main_data: WingRecord | null = null;
  sub_data: WingRecord | null = null;
  /**
   * The fewest ticks the player can go down to.
   */
  readonly min_select = 2;
  max_sub_num = 3;
  /**
   * The main piece's entries as attribute, value, maximum and library id.
   */
  sub_attr_list: SubAttr[] = [];
  /**
   * Library ids of the entries to keep. The order can change as ticks are taken off and set again.
   */
  select_attr_ids: number[] = [];

  override onLoad(): void {
    overallEventTarget.on('WingFuseSelectStone', this.updateView, this);
    overallEventTarget.on('WingEquipBagUpdate', this.#checkPieces, this);
    // Cells 0 and 1 open the chooser; cell 2 is the preview and shows the details of the main
    // piece.
    this.wingItems[0]!.selectCallBack = () => this.selectMain();
    this.wingItems[1]!.selectCallBack = () => this.selectPartner();
    this.wingItems[2]!.selectCallBack = () => this.onClickDetails();
  }

  override onEnable(): void {
    this.initView();
  }

  initView(): void {
    this.main_data = null;
    this.#fill(0, null);
    this.next_node.active = false;
    this.resetSubView();
    // Sorted by id, so the names appear in a fixed order and the value shown is that of the lowest
    // id.
    const gains = playerData.wingData.getFuseAttr().sort((a, b) => a.id - b.id);
    this.cur_buff.text = gains[0] ? gainText(pairsOf(gains)) : NOTHING;
  }

  /**
   * Clears what depends on the partner and keeps the main piece, so it serves both a full restart
   * and a change of the main piece.
   */
  resetSubView(): void {
    this.sub_data = null;
    this.#fill(1, null);
    this.#fill(2, null);
    for (const { node } of this.attr_items) node.active = false;
    this.select_attr_ids = [];
    this.sub_attr_list = [];
    this.tips.text = Tip.keepsAll;
  }

  /** A fuse may have been done though its answer was lost. */
  #checkPieces = (): void => {
    const { wingData } = playerData;
    // Compares the record itself, not just its id: a piece that is still there but has been
    // replaced by a new record counts as gone too, since the screen would show old values.
    const isGone = (piece: WingRecord | null) =>
      piece !== null && wingData.getWingEquipByUniqueId(piece.id) !== piece;
    if (isGone(this.main_data) || isGone(this.sub_data)) this.initView();
  };

  #fill(slot: number, piece: WingRecord | null): void {
    const cell = this.wingItems[slot]!;
    cell.node.active = piece !== null;
    this.none_nodes[slot]!.active = piece === null;
    if (piece) cell.setData(piece, CellPlace.tips);
  }

  /** A piece has been chosen. */
  updateView = (slot: FuseSlot, piece: WingRecord): void => {
    // Slots count from 1 and cells from 0.
    this.#fill(slot - 1, piece);
    if (slot === FuseSlot.main) {
      this.main_data = piece;
      this.next_node.active = false;
      this.resetSubView();
      return;
    }
    this.sub_data = piece;
    // The preview shows the main piece, as it is the one that stays.
    this.#fill(2, this.main_data);
    this.updateAttr();
  };

  updateAttr(): void {
    const { sysWing } = sysData;
    const row = this.main_data && sysWing.getWingEquipCfg(this.main_data.equip_id);
    if (!this.main_data || !row) return;
    const subs = subsOf(this.main_data, sysWing);
    this.sub_attr_list = subs;
    // All entries start out kept, in step with the ticks that the loop below sets.
    this.select_attr_ids = subs.map(([, , , library]) => library);
    this.max_sub_num = sysWing.mostSubs(row);
    // There can be more lines than the piece has room for; those are hidden. A line within the
    // limit but without an entry shows as empty. Ticks appear when the piece is full, because
    // before that a fuse adds an entry and there is nothing to choose.
    for (const [i, line] of this.attr_items.entries()) {
      line.updateUI(subs[i], subs.length === this.max_sub_num);
      line.onSetSelect(true);
      line.node.active = i < this.max_sub_num;
      line.selectCallBack = (library, isKept) => this.updateSelectAttr(i, library, isKept);
    }
    this.#showMaster(row.quality);
    this.initAttrTips();
  }

  /**
   * The permanent gain depends on the quality and ends after `times` fuses of it: with a limit of
   * 50, the text changes once 50 are done. A quality without gains hides the node.
   */
  #showMaster(quality: number): void {
    const { gains, times } = fuseMaster(quality, sysData.sysWing);
    const done = playerData.wingData.fuseCount[quality] ?? 0;
    this.next_node.active = gains.length > 0;
    const text = gains.length > 0 ? gainText(gains) : NOTHING;
    this.next_buff.text = gains.length > 0 && done >= times ? '融合大师属性已达上限' : `本次提升:${text}`;
  }

  /** What the fuse will do to the sub-attributes. */
  initAttrTips(): void {
    // With room for four, a piece with three entries gains one. A full piece with four ticks has
    // one value raised, and with three or two ticks the others are rolled anew.
    const kept = this.select_attr_ids.length;
    if (this.sub_attr_list.length < this.max_sub_num) this.tips.text = Tip.oneMore;
    else if (kept === this.max_sub_num) this.tips.text = Tip.oneRises;
    else if (kept < this.max_sub_num) this.tips.text = Tip.rollsAnew;
    else this.tips.text = Tip.keepsAll;
  }

  updateSelectAttr(index: number, library: number, isKept: boolean): void {
    // Leaves the id out first in both cases, so setting a tick can't enter it twice.
    const others = this.select_attr_ids.filter(id => id !== library);
    // Checked before the tick is taken off: with two kept, removing another is refused and the
    // list stays as it is.
    const isTooFew = !isKept && this.select_attr_ids.length <= this.min_select;
    if (isTooFew) viewManage.showTips(`至少选择保留${this.min_select}副属性`);
    else this.select_attr_ids = isKept ? [...others, library] : others;
    // The line has already flipped its own state, so a refusal has to set it back to kept here.
    this.attr_items[index]!.onSetSelect(isKept || isTooFew);
    this.initAttrTips();
  }

  // Buttons

  selectMain(): void {
    this.#selectWingItem(FuseSlot.main, playerData.wingData.getMainWingAllList());
  }

  selectPartner(): void {
    const row = this.main_data && sysData.sysWing.getWingEquipCfg(this.main_data.equip_id);
    if (!this.main_data || !row) {
      viewManage.showTips('请先选择主晶');
      return;
    }
    // The id goes along with position and quality, which partners are looked up by.
    const { id } = this.main_data;
    this.#selectWingItem(
      FuseSlot.partner,
      playerData.wingData.getSubWingListByPos(row.type, row.quality, id),
    );
  }

  #selectWingItem(slot: FuseSlot, pieces: readonly WingRecord[]): void {
    viewManage.shortLoad('view/wing/fuse_choose', view => {
      view.show();
      view.initView(slot, pieces);
    });
  }

  onClickDetails(): void {
    if (this.main_data) showPiece(this.main_data);
  }

  async onClickFuse(): Promise<void> {
    // Taken before the wait, so the answer is handled for the pieces that were sent, even if the
    // fields change meanwhile.
    const { main_data: main, sub_data: partner } = this;
    if (!main || !partner) {
      viewManage.showTips(main ? '请选择副晶' : '请先选择主晶');
      return;
    }
    const isWhole = this.sub_attr_list.length >= this.max_sub_num;
    const keepsAll = this.select_attr_ids.length === this.max_sub_num;
    // A full piece with all values at their maximum has nothing left to rise, so keeping
    // everything would have no effect. Taking off one tick is enough to go on.
    if (isWhole && keepsAll && this.sub_attr_list.every(([, value, most]) => value >= most)) {
      viewManage.showTips('副属性全部满值，不可全部保留');
      return;
    }
    // `keep` is sent for a full piece alone. While there is still room, the ticks are hidden and
    // the request says nothing of them.
    const reply = await gameApi.askOnce(GameRoute.connector_wingHandler_onWingFuse, {
      primaryKey: main.id,
      costKey: partner.id,
      ...(isWhole && { keep: this.select_attr_ids }),
    });
    if (!reply) return;
    // Fields missing from the answer fall back to the main piece's id and to empty records.
    const { primaryKey = main.id, sub_attr = {}, fuseCount = {}, costList } = reply;
    void audioManage.playOneShot('sound/sound_12');
    void playerData.bag.resultData(costList);
    // Has to come before the update below, because it copies the sub-attributes as they were;
    // afterwards the comparison could show the new values on both sides.
    showSuccessView(main, sub_attr);
    playerData.wingData.updateWingFuseEquipData(
      uint64ToNumber(primaryKey),
      { ...sub_attr },
      { ...fuseCount },
    );
    // The screen may have gone while the answer was on its way. The player's data is updated
    // regardless; resetting the nodes is not.
    if (this.valid) this.initView();
  }
}

function showSuccessView(main: WingRecord, subAttr: Record<number, number>): void {
  // As the piece was before.
  const before = { ...main, sub_attr: { ...main.sub_attr } };
  // The view opens in a callback that may run after the data has changed, which is why it gets the
  // copy and not the record.
  viewManage.shortLoad(DRD.viewObject.wingUpgradeSuccess, view => {
    view.show();
    view.setFuseData(before, subAttr);
  });
}
