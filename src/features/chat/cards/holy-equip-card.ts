/*
 * Shows a shared piece of holy equipment with its name, score, level cap and fighting strength,
 * worked out from the local tables and the record in the card. The record is kept so that a click
 * can open the full tip for it. A piece that the tables do not know leaves the texts empty and
 * opens no tip.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { recordOf } from '#features/holy-equipment/values';
import type { HolyEquip } from '#messages/records/holy-equip';
import type { CardOf } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import type { ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { qualities } from '#ui/theme';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { CardPanel } from './card-panel';

/** A piece of holy equipment that somebody is proud of. */
export class ChatHolyEquipItem extends CardPanel<typeof ChatMsgType.HOLY_EQUIP> {
  holyEquip = ref(PropItem);
  holyEquipName = ref(Label);
  holyEquipFight = ref(Label);
  holyEquipLevelUpCap = ref(Label);
  holyEquipScore = ref(Label);
  sData: HolyEquip | undefined;

  draw({ data }: CardOf<typeof ChatMsgType.HOLY_EQUIP>): void {
    this.init(data);
  }

  /**
   * Also takes an undefined record: the ids become 0 and each text falls back, so nothing of an
   * earlier card remains.
   */
  init(record: HolyEquip | undefined): void {
    this.sData = record;
    const { equip_id = 0, refine_lv = 0 } = record ?? {};
    const row = sysData.sysHolyEquip.getHolyEquipCfg(equip_id);
    // Row 0 tells what the first step of refining has brought.
    const refined = sysData.sysHolyEquip.getHolyRefineCfg(refine_lv - 1);
    const number = (value: number) => changeNumToK(value, 1);
    this.holyEquip.setData({ itemId: equip_id, amount: 1, holyData: record }, false, false);
    this.holyEquipName.text = row?.name ?? '';
    // Qualities count from 1 and the theme's list from 0, so quality 3 takes entry 2. An unknown
    // piece or a quality outside the list takes the first entry.
    this.holyEquipName.outlineColor = (qualities[(row?.quality ?? 1) - 1] ?? qualities[0]).text;
    this.holyEquipLevelUpCap.text = row
      ? `强化上限：${row.strLevelCap + (refined?.addStrLevelCap ?? 0)}`
      : '';
    // The refining row adds to the base value: a score of 1000 with an addScore of 200 is shown as
    // 1200. Without such a row the base stands alone.
    this.holyEquipScore.text = row ? `评分：${number(row.score + (refined?.addScore ?? 0))}` : '';
    const fight = row && record && playerData.holyEquipData.getOtherHolyBaseFight(recordOf(record));
    // The strength needs both the table row and the record. If either is missing, the parent node
    // is hidden, and whatever else sits in it goes with the number.
    this.holyEquipFight.node.parent!.active = fight !== undefined;
    this.holyEquipFight.text = number(fight ?? 0);
  }

  onclickItem(): void {
    // Held in a constant, so that the tip shows the piece that was clicked even if the panel is
    // redrawn while the tip loads.
    const { sData } = this;
    if (!sData || !sysData.sysHolyEquip.getHolyEquipCfg(sData.equip_id ?? 0)) return;
    viewManage.shortLoad(DRD.viewObject.holyEquipTips, view => {
      view.show();
      view.setChatData(sData);
    });
  }
}
