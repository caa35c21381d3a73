/*
 * Shows a group of bonuses for each configured kind, and below them a text and a button that
 * depend on the month card. The view draws at once from what is known, asks the server, and draws
 * again with the answer. A change of the recharge data or a bought card starts the same request.
 * Each group gets a callback through which the month card text follows its changes.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { DungeonSelectAttrItem } from './dungeon-select-attr-item';

/** The player's bonuses for the trial, one of each kind. */
export class DungeonAttrView extends HalfFullScreenView {
  groups = refs(DungeonSelectAttrItem);
  /** What the month card does here, and the way to it. */
  powerDes = ref(RichText);
  powerNode = ref(Node);

  override onLoad(): void {
    overallEventTarget.on('UpdateActivityRecharge', this.setData, this);
  }

  override onEnable(): void {
    // Fills the view before the answer is there, so that it does not stand empty meanwhile.
    this.#fill();
    void this.setData();
  }

  setData = async (): Promise<void> => {
    const info = await playerData.dungenAttrData.requestAttrInfo();
    // The view may have been closed during the request; its nodes must not be touched then.
    if (!info || !this.valid) return;
    this.#fill();
    overallEventTarget.emit('DungeonAttrRedChange');
  };

  #fill(): void {
    this.setAttrItem();
    this.setPowerDes();
  }

  setAttrItem(): void {
    const rows = sysData.sysDungeonAttr.confAttrSelectRef;
    for (const [i, group] of this.groups.entries()) {
      // Groups and rows are paired by position. With three groups and two rows the third group is
      // hidden; rows beyond the last group are not shown.
      const row = rows[i];
      group.node.active = !!row;
      if (row) group.setData(row, () => this.setPowerDes());
    }
  }

  setPowerDes(): void {
    const { hasMonthCard } = playerData.dungenAttrData;
    this.powerNode.active = !hasMonthCard;
    this.powerDes.text = hasMonthCard
      ? '已激活月卡，解锁<color=#DD3434>特权属性</color>加成\n属性加成生效后<color=#DD3434>自动激活</color>'
      : '<color=#DD3434>激活月卡</color>可解锁<color=#DD3434>特权属性</color>加成\n加成生效后<color=#DD3434>自动激活</color>';
  }

  onClickPower(): void {
    const card = PRIVILEGE_CARD_ID.MONTH_CARD;
    this.viewManage.open(DRD.viewObject.activityCardView, view => {
      const row = sysData.sysActRechargeGift?.powerCardConfDic.get(card);
      view.initVo(row, playerData.activityRechargeData?.getCardInfo(card));
      // Called from the other view, possibly after this one has closed, hence the check. It asks
      // the server again instead of only redrawing.
      view.buyPowerCardCallback = () => void (this.valid && this.setData());
    });
  }
}
