import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { TouchEvent } from '#engine/touch';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import type { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK, setSprite } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { showItemInfo } from '#ui/widgets/item-info';
import { showPreview, showTips, TipType } from '../tips/open-tips';
import type { HolyEquipRecord } from '../values';

/** What a tap on the cell does: it chooses, goes to what lies under the cell, or explains the piece. */
export const CellTouch = { choose: 3, none: 4, explain: 5 } as const;
export type CellTouch = (typeof CellTouch)[keyof typeof CellTouch];

/** What the owner of a cell to choose hears. */
export const Choice = { add: 1, remove: 2 } as const;
export type Choice = (typeof Choice)[keyof typeof Choice];

/** Seconds that make a press long, and from one to the next while the button is held that takes off. */
const LONG = 0.5;
const NEXT = 0.05;

/** Kinds of things that go into one strengthening. */
export const MOST_MATERIALS = 10;

/** Stones, and pieces of which only the kind is known, stand among the others as records whose key is their item. */
export const kindRecord = (itemId: number): HolyEquipRecord => ({
  id: itemId,
  equip_id: itemId,
  pos: 0,
  refine_lv: 0,
  attr: {},
  lock_status: 0,
});

const isKind = ({ id, equip_id }: HolyEquipRecord) => id === equip_id;

/** A piece of holy equipment, or a stack of stones, as a square. It can count how many of it are chosen. */
export class HolyEquipItem extends Component {
  bg = ref(Sprite);
  icon = ref(Sprite);
  selfLv = ref(Label);
  refineLv = ref(Label);
  typeTag = ref(Sprite);
  /** They hold the lights of rarity and quality. */
  tabTx = ref(Node);
  iconTx = ref(Node);
  /** How many the player has. */
  num2 = ref(Label);
  nodeSchedule = ref(Node);
  addNum = ref(Label);
  btnReduce = ref(Node);
  lock = ref(Node);
  sData: HolyEquipRecord | null = null;
  tochType: CellTouch = CellTouch.none;
  /** Pieces or stones that may be chosen in all. */
  limitCunt = 1;
  selectCallBack: ((choice: Choice) => unknown) | null = null;
  #isLongTouch = false;
  #list: ScrollView | null = null;

  override onEnable(): void {
    this.node.on('touch-start', this.#press);
    this.node.on('touch-end', this.#release);
    this.node.on('touch-cancel', this.#release);
    this.btnReduce.on('touch-start', this.#pressReduce);
    this.btnReduce.on('touch-end', this.#releaseReduce);
    this.btnReduce.on('touch-cancel', this.#releaseReduce);
  }

  override onDisable(): void {
    this.node.off('touch-start', this.#press);
    this.node.off('touch-end', this.#release);
    this.node.off('touch-cancel', this.#release);
    this.btnReduce.off('touch-start', this.#pressReduce);
    this.btnReduce.off('touch-end', this.#releaseReduce);
    this.btnReduce.off('touch-cancel', this.#releaseReduce);
    this.#release();
    this.#releaseReduce();
  }

  // What it shows

  setSData(record: HolyEquipRecord, touch: CellTouch): void {
    this.sData = record;
    this.initData(record.equip_id);
    this.#setTouch(touch);
    this.refineLv.text = record.refine_lv > 0 ? `+${record.refine_lv}` : '';
    this.lock.active = record.lock_status === 1;
  }

  /** Any piece of the kind. */
  initData(equipId: number): void {
    const row = sysData.sysHolyEquip.getHolyEquipCfg(equipId);
    this.node.active = row !== undefined;
    if (!row) return;
    this.#clear();
    const { holyEquipData } = playerData;
    const tag = holyEquipData.holyEquipTypeName[row.rarity - 1];
    this.typeTag.node.active = tag !== undefined;
    if (tag) void setSprite(this.typeTag, DRD.icon.holyEquipIcon + tag);
    holyEquipData.loadHolyRaritySpine(this.tabTx, row.rarity);
    holyEquipData.loadHolyQualitySpine(this.iconTx, row.quality, this.sData?.refine_lv);
    this.#draw(DRD.icon.holyEquipIcon + row.icon, row.quality);
  }

  /** An item that is no piece, with what the player has of it. */
  initItemData(itemId: number): void {
    const item = sysData.sysItem.getItemCfg(itemId);
    this.node.active = item !== undefined;
    this.#clear();
    this.#setTouch(CellTouch.none);
    this.typeTag.node.active = false;
    const { holyEquipData, bag } = playerData;
    holyEquipData.loadHolyRaritySpine(this.tabTx, 0);
    holyEquipData.loadHolyQualitySpine(this.iconTx, 0);
    this.num2.text = changeNumToK(bag.getAmount(itemId), 1);
    if (item) this.#draw(DRD.icon.itemPath + item.icon, item.quality);
  }

  /** A stack of stones. */
  setItemData(itemId: number): void {
    this.initItemData(itemId);
    this.sData = kindRecord(itemId);
  }

  setSelfStrengthLv(level: number): void {
    this.selfLv.text = level > 0 ? String(level) : '';
  }

  /** For a piece of another player; `effect` is how much of the level counts for it. */
  setOtherSelfStrengthLv(level: number, effect = level): void {
    this.setSelfStrengthLv(effect);
  }

  #clear(): void {
    for (const label of [this.selfLv, this.refineLv, this.num2]) label.text = '';
    this.nodeSchedule.active = false;
    this.btnReduce.active = false;
    this.lock.active = false;
  }

  #draw(icon: string, quality: number): void {
    void setSprite(this.icon, icon);
    const plate = sysData.sysEquip.fingColorId(quality)?.bottom;
    if (plate) void setSprite(this.bg, DRD.icon.equipQuality + plate);
  }

  #setTouch(touch: CellTouch): void {
    this.tochType = touch;
    // Off, it lets the row underneath have the tap.
    const button = this.getComponent(Button);
    if (button) button.enabled = touch !== CellTouch.none;
  }

  // Choosing

  /** A cell of the list that counts how many of it are chosen. */
  setData2(record: HolyEquipRecord, list: ScrollView, limit = 1): void {
    this.#list = list;
    this.limitCunt = limit;
    if (isKind(record)) this.setItemData(record.equip_id);
    else this.setSData(record, CellTouch.choose);
    this.#setTouch(CellTouch.choose);
    this.#showCount();
  }

  get #chosen(): Map<number, number> {
    const { strengthCost, holyEquipIds } = playerData.holyEquipData;
    return this.sData && isKind(this.sData) ? strengthCost : holyEquipIds;
  }

  get add_num(): number {
    return this.#chosen.get(this.sData?.id ?? 0) ?? 0;
  }

  get own_num(): number {
    const { sData } = this;
    return sData && isKind(sData) ? playerData.bag.getAmount(sData.equip_id) : 1;
  }

  /** No further kind of material fits into a strengthening. */
  isLimitAdd(): boolean {
    const { strengthCost, holyEquipIds } = playerData.holyEquipData;
    return this.add_num === 0 && strengthCost.size + holyEquipIds.size >= MOST_MATERIALS;
  }

  isRefineLimitAdd(): boolean {
    const count = [...this.#chosen.values()].reduce((sum, each) => sum + each, 0);
    return count >= this.limitCunt;
  }

  isLimitNum(): boolean {
    return this.add_num >= this.own_num;
  }

  /** The owner has accepted one more. */
  onStrengthTouch(): void {
    if (this.isLimitNum()) return;
    this.#setCount(this.add_num + 1);
  }

  onStrengthReduceTouch(): void {
    if (this.add_num > 0) this.#setCount(this.add_num - 1);
  }

  #setCount(count: number): void {
    if (!this.sData) return;
    if (count > 0) this.#chosen.set(this.sData.id, count);
    else this.#chosen.delete(this.sData.id);
    this.#showCount();
  }

  #showCount(): void {
    const { add_num: count, own_num: owned } = this;
    this.nodeSchedule.active = count > 0;
    this.btnReduce.active = count > 0;
    this.num2.node.active = count === 0;
    this.addNum.text = count > 0 ? `${count}/${changeNumToK(owned, 0)} ` : '';
  }

  // Touches

  onClickCell(): unknown {
    const { sData, tochType } = this;
    if (!sData || this.#isLongTouch) return undefined;
    if (tochType === CellTouch.explain)
      return isKind(sData) ? showPreview(sData.equip_id) : showTips(sData, TipType.listed);
    if (tochType !== CellTouch.choose) return undefined;
    if (sData.lock_status === 1) return viewManage.showTips('神装处于锁定状态，请先解锁！');
    return this.selectCallBack?.(Choice.add);
  }

  #press = (): void => {
    this.#isLongTouch = false;
    if (this.tochType === CellTouch.choose) this.scheduleOnce(this.#onShowTips, LONG);
  };

  #release = (): void => this.unschedule(this.#onShowTips);

  #onShowTips = (): void => {
    const { sData } = this;
    if (!sData) return;
    this.#isLongTouch = true;
    if (isKind(sData)) showItemInfo({ itemId: sData.equip_id, amount: this.own_num });
    else showTips(sData, TipType.listed);
  };

  /** One goes at once, and more while the button is held. */
  #pressReduce = (event: TouchEvent): void => {
    // The cell underneath would add what is taken off.
    event.stopBubbling();
    this.#reduce();
    this.scheduleOnce(this.#goOnReducing, LONG);
  };

  #goOnReducing = (): void => {
    // It would take away a finger that drifts.
    if (this.#list) this.#list.enabled = false;
    this.schedule(this.#reduce, NEXT);
  };

  #reduce = (): void => {
    if (this.add_num > 0) this.selectCallBack?.(Choice.remove);
  };

  #releaseReduce = (): void => {
    this.unschedule(this.#goOnReducing);
    this.unschedule(this.#reduce);
    if (this.#list) this.#list.enabled = true;
  };
}
