/*
 * Fills a chat card from the holy equipment record that came with the message, and opens the tips
 * for it on a click. draw passes the data to init, which keeps the raw record in sData for the
 * click and works on the converted piece for name, score, cap and fight value.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { CardPanel } from '#features/chat/cards/card-panel';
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
import { capOf, recordOf, scoreOfPiece } from './values';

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
   * Accepts an absent record or an id that has no row: the texts for name, cap and score are then
   * empty and the fight block is hidden.
   */
  init(record: HolyEquip | undefined): void {
    this.sData = record;
    const { sysHolyEquip } = sysData;
    const piece = recordOf(record ?? {});
    const row = sysHolyEquip.getHolyEquipCfg(piece.equip_id);
    const number = (value: number) => changeNumToK(value, 1);
    this.holyEquip.setData({ itemId: piece.equip_id, amount: 1, holyData: record }, false, false);
    this.holyEquipName.text = row?.name ?? '';
    // Qualities count from 1 and the theme's list from 0; a quality outside the list takes the
    // first colour.
    this.holyEquipName.outlineColor = (qualities[(row?.quality ?? 1) - 1] ?? qualities[0]).text;
    this.holyEquipLevelUpCap.text = row ? `强化上限：${capOf(piece, sysHolyEquip)}` : '';
    this.holyEquipScore.text = row ? `评分：${number(scoreOfPiece(piece, sysHolyEquip))}` : '';
    this.holyEquipFight.node.parent!.active = !!row;
    this.holyEquipFight.text = number(playerData.holyEquipData.getOtherHolyBaseFight(piece));
  }

  onclickItem(): void {
    const { sData } = this;
    // A record whose id has no row has nothing to show in the tips, so the click does nothing.
    if (!sData || !sysData.sysHolyEquip.getHolyEquipCfg(sData.equip_id ?? 0)) return;
    viewManage.shortLoad(DRD.viewObject.holyEquipTips, view => {
      view.show();
      view.setChatData(sData);
    });
  }
}
