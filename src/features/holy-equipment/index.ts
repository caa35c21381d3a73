import type { PushOf } from '#messages/pushes';
import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { getOtherPlayerModel } from '#state/player/looks';
import { playerData } from '#state/player-data';
import { EquipButton, Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import type { PieceInUse } from '#state/slots/in-use';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { HolyEquipData } from './holy-equip-data';
import { SysHolyEquip } from './sys-holy-equip';
import { Preview, showPreview, showTips, TipType } from './tips/open-tips';
import { type HolyEquipRecord, recordOf, scoreOfPiece } from './values';

function lookOf(piece: HolyEquipRecord | undefined): PieceInUse | undefined {
  const row = piece && sysData.sysHolyEquip.getHolyEquipCfg(piece.equip_id);
  const note = piece?.refine_lv ? `+${piece.refine_lv}` : '';
  return row && { icon: DRD.icon.holyEquipIcon + row.icon, quality: row.quality, note };
}

function showAutoRecover(notice: PushOf<'onHolyEquipAutoRecover'>): void {
  viewManage.shortLoad('view/holy_equip/auto_decompose', view => {
    view.show();
    view.initView(notice);
  });
}

export default feature({
  player: { holyEquipData: HolyEquipData },
  tables: { sysHolyEquip: SysHolyEquip },
  pushes: { onHolyEquipAutoRecover: showAutoRecover },
  dots: {
    [Functions.HOLY_EQUIPMENT]: () =>
      playerData.holyEquipData.getAllHolyEquipRedPoint() ||
      (playerData.holyEquipData.getAllHolyStrengthRedPoint() && 'up'),
  },
  inUse: { [Functions.HOLY_EQUIPMENT]: () => lookOf(playerData.holyEquipData.getHolyEquipMaxScore()) },
  explains: {
    [ItemType.ItemTypeHolyEquip]: ({ itemId, holyData }) =>
      holyData ? showTips(recordOf(holyData), TipType.use) : showPreview(itemId),
    [ItemType.ItemTypeHolyEquipGift1]: ({ itemId }) => showPreview(itemId, Preview.randomChest),
    [ItemType.ItemTypeHolyEquipGift2]: ({ itemId }) => showPreview(itemId, Preview.chosenChest),
  },
  ofOthers: [
    {
      functionId: Functions.HOLY_EQUIPMENT,
      place: 2,
      name: '神装',
      piece({ holyEquip }) {
        const scoreOf = (piece: HolyEquipRecord) => scoreOfPiece(piece, sysData.sysHolyEquip);
        const worn = (holyEquip?.equipDetail ?? []).map(recordOf);
        return lookOf(worn.sort((a, b) => scoreOf(b) - scoreOf(a))[0]);
      },
      open({ holyEquip: { equipDetail = [], lvDetail = {}, lvEffect = {} } = {}, showInfo }) {
        const hero = getOtherPlayerModel(showInfo?.role_type ?? 0, showInfo?.skins);
        viewManage.shortLoad(DRD.viewObject.holyEquipPreview, view => {
          view.show();
          view.initView(equipDetail, lvDetail, lvEffect, hero);
        });
      },
    },
  ],
  returned({ holyEquip }) {
    playerData.holyEquipData = new HolyEquipData(holyEquip);
    overallEventTarget.emit('HolyEquipBagUpdate', EquipButton.HolyEquip);
    overallEventTarget.emit('ChangeFuncIcon');
  },
});
