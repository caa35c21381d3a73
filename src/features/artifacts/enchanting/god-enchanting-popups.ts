/*
 * Holds the popups around soul stones: the details of one stone, the sum of the worn ones, the
 * confirmation of a merge and the news of an upgrade. Details and merge follow the same path:
 * `setData` stores what to show and `start` draws it, so `setData` has to come first. The upgrade
 * popup draws within `setData` itself, and the sum is read from the player's data when its view is
 * enabled.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { GodAttrItem, showAttributes } from '#features/equipment/stats/god-attr-item';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { StatsDataToAttr } from '#state/utils';
import { type AttributeRow, CommonAttrView } from '#ui/common/controls/common-attr-view';
import { ItemCell } from '#ui/kit/item-cell';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { ViewObject } from '#ui/views/view-object';
import { confirmByTips } from '#ui/widgets/confirm';
import type { MergePlan } from '../soul-stones';
import { GodEnchantingItem } from './god-enchanting-item';
import { drawStone, nameStone, stoneAttributes } from './stone-look';

const MERGE = 170_002;

/** What a soul stone of a level gives. */
export class GodEnchantingAttrTips extends HalfFullScreenView {
  cell = ref(ItemCell);
  txtName = ref(Label);
  txtLv = ref(Label);
  comAttr = refs(GodAttrItem);
  btnWear = ref(Node);
  nodeWearTips = ref(Node);
  type = 1;
  lv = 1;
  isShowWear = false;

  setData(type: number, lv = 1, isShowWear = false): void {
    this.type = type;
    this.lv = lv;
    this.isShowWear = isShowWear;
  }

  override start(): void {
    const { type, lv, isShowWear } = this;
    const isWorn = playerData.godEquip.isSoulWear(type, lv);
    // The mark and the button exclude each other, and both stay hidden where the stone is merely
    // looked at.
    this.nodeWearTips.active = isShowWear && isWorn;
    this.btnWear.active = isShowWear && !isWorn;
    drawStone(this.cell, type, lv);
    nameStone(this.txtName, type, lv);
    this.txtLv.text = `Lv.${lv}`;
    showAttributes(this.comAttr, stoneAttributes(type, lv) ?? []);
  }

  onClickWear(): void {
    this.close();
    sysData.sysFuncOpen.goHome(Functions.SOUL_STONES);
  }
}

/** All that the worn soul stones give. */
export class GodEnchantingAttrPreview extends CommonAttrView {
  /**
   * Attributes that the stones do not raise have the value 0 and are left out of the list.
   */
  override checkCondition = ({ show, type }: AttributeRow, value: number): boolean =>
    show !== 1 && type < 3 && value > 0;

  override onEnable(): void {
    this.init(StatsDataToAttr(playerData.godEquip.getSoulAttr()));
  }
}

/** Lists what a merge takes and what it makes, and asks before it begins. */
export class GodEnchantingCompound extends HalfFullScreenView {
  svConsume = ref(RowList);
  svGenerate = ref(RowList);
  #plan!: MergePlan;
  /**
   * Does nothing until `setData` brings the real action; `#plan` has no such default and must be
   * set before `start`.
   */
  #merge: () => void = () => {};

  setData(plan: MergePlan, merge: () => void): void {
    this.#plan = plan;
    this.#merge = merge;
  }

  override start(): void {
    const { type, consume, generate } = this.#plan;
    // Object keys are strings, so the level is turned back into a number. Integer keys come in
    // ascending order, which lists the lowest level first.
    const show = (list: RowList, counts: Readonly<Record<number, number>>) =>
      list.showRows(Object.entries(counts), GodEnchantingItem, (cell, [level, count]) =>
        cell.setData(type, Number(level), count),
      );
    show(this.svConsume, consume);
    show(this.svGenerate, generate);
  }

  /**
   * Merging and closing both wait for the confirmation; until then the popup stays open with its
   * lists.
   */
  onClickMerge(): void {
    confirmByTips(MERGE, () => {
      this.#merge();
      this.close();
    });
  }
}

/** The worn stone has risen to the next level. */
export class GodEnchantingUpgrade extends ViewObject {
  cell = ref(ItemCell);
  txtCur = ref(Label);
  txtNext = ref(Label);
  iconArrow = ref(Node);
  comAttr = refs(GodAttrItem);

  /** `lv` is the new level. */
  setData({ type, lv }: { type: number; lv: number }): void {
    // Undefined when the tables have no such level. Then the new level and the arrow are hidden
    // and the old attributes stand alone.
    const next = stoneAttributes(type, lv);
    drawStone(this.cell, type, lv);
    // The old level is derived as one below the new: for `lv` 5, the values of 4 are set against
    // those of 5.
    showAttributes(this.comAttr, stoneAttributes(type, lv - 1) ?? [], next);
    this.txtCur.text = `Lv.${lv - 1}`;
    this.txtNext.text = `Lv.${lv}`;
    this.txtNext.node.active = next !== undefined;
    this.iconArrow.active = next !== undefined;
  }
}
