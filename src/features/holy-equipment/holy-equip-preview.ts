/*
 * Shows another player's worn holy equipment with its levels and total score. initView has to run
 * first: it turns the message's pieces into records and keeps them with the levels. A tap on a
 * seat or on the button then hands this kept data to the tips or the attribute window.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { HolyEquipShow } from '#messages/records/holy-equip';
import { DRD } from '#state/drd';
import type { ModelLook } from '#state/player/looks';
import { sysData } from '#state/sys-data';
import { changeNumToK, loadUIRole } from '#state/utils';
import { OcclusionView } from '#ui/views/view-object';
import { HolyEquipPutOnItem } from './cells/holy-equip-put-on-item';
import { type HolyEquipRecord, recordOf, totalLevelOf, totalScoreOf } from './values';

/** What another player wears. */
export class HolyEquipPreview extends OcclusionView {
  holyItems = refs(HolyEquipPutOnItem);
  hero = ref(Node);
  totalLv = ref(Label);
  score = ref(Label);
  equipDetail: HolyEquipRecord[] = [];
  lvDetail: Record<number, number> = {};
  /** What counts of the levels. */
  lvEffect: Record<number, number> = {};

  initView(
    equipDetail: NonNullable<HolyEquipShow['equipDetail']>,
    lvDetail: Record<number, number>,
    lvEffect: Record<number, number>,
    hero: ModelLook,
  ): void {
    // Not awaited, so the seats and totals are filled in without waiting for the figure.
    void loadUIRole(hero, this.hero);
    this.equipDetail = equipDetail.map(recordOf);
    this.lvDetail = lvDetail;
    this.lvEffect = lvEffect;
    // Seats count from 0 and positions from 1: the first seat looks for the piece with pos 1. An
    // empty position passes undefined as its piece.
    for (const [i, seat] of this.holyItems.entries()) {
      const position = i + 1;
      const piece = this.equipDetail.find(({ pos }) => pos === position);
      seat.setOtherData(position, piece, lvDetail[position], lvEffect[position]);
      seat.clickTipsCallBack = this.clickSelectHolyItem;
    }
    this.totalLv.text = `总等级：${totalLevelOf(lvDetail)}`;
    this.score.text = `总评分：${changeNumToK(totalScoreOf(this.equipDetail, sysData.sysHolyEquip), 0)}`;
  }

  /**
   * An arrow function, so that `this` is still the view when a seat calls it through
   * clickTipsCallBack.
   */
  clickSelectHolyItem = (piece: HolyEquipRecord, position: number): void => {
    this.viewManage.shortLoad(DRD.viewObject.holyEquipTips, view => {
      view.show();
      view.setOtherData(piece, this.lvDetail[position] ?? 0, this.lvEffect[position]);
    });
  };

  onClickBtn(): void {
    this.viewManage.shortLoad(DRD.viewObject.holyEquipAttrView, view => {
      view.show();
      view.initOther(this.equipDetail, this.lvDetail);
    });
  }
}
