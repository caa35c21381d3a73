/*
 * Takes a share of a red packet, for the card in the chat and for the window of a closed packet.
 * `openPacket` asks the server, credits the share, hands the record to its caller and then opens
 * the window with the takers. Two paths end in that window, but only a fresh take pays into the
 * bag; a packet that is gone is just read and shown.
 */
import type { RedPacketGet, RedPacketRecord } from '#messages/records/red-packet';
import { ErrorCodes, showErrorTips } from '#startup/error-utils';
import { gameApi, MsgCode, outcomeOf } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';

/**
 * The end itself is already too late, and a record without `invalidDt` counts as over.
 */
export const isOver = ({ invalidDt = 0 }: RedPacketRecord): boolean => getSecond() >= invalidDt;

export function getMyRedPacketInfo({ gets = [] }: RedPacketRecord): RedPacketGet {
  return gets.find(({ playerId }) => playerId === playerData.getPlayerId()) ?? { amount: 0 };
}

/** The server tells of the share alone, not of what the player has of the item now. */
function keepShare(info: RedPacketRecord): void {
  const { rewardItem } = sysData.sysRed.findById(info.cfgId) ?? {};
  const { amount = 0 } = getMyRedPacketInfo(info);
  if (!rewardItem || amount <= 0) return;
  viewManage.errands.store([{ itemId: rewardItem, amount }]);
  playerData.bag.addPopNum(rewardItem, amount);
}

/** Takes a share and shows who else has one. `opened` hears how the packet stands now. */
export async function openPacket(
  packet: RedPacketRecord,
  opened: (info: RedPacketRecord) => void,
): Promise<void> {
  if (isOver(packet)) {
    viewManage.showTips('已过期');
    return;
  }
  const { id = 0 } = packet;
  // The caller goes first, so that the window of the closed packet can close before the details
  // open.
  const show = (info: RedPacketRecord | undefined) => {
    if (!info) return;
    opened(info);
    viewManage.open(DRD.viewObject.redPacket_details, view =>
      view.init(info, getMyRedPacketInfo(info).amount ?? 0),
    );
  };
  const { code, data } = await gameApi.redPackApi.redpacketGet(id);
  if (code === MsgCode.OK) {
    keepShare(data.info ?? {});
    tellRed(RedPointType.redpacket);
    show(data.info);
  } else if (data?.errorCode === ErrorCodes.red_packets_enough) viewManage.showTips('今日红包领取已达上限');
  else if (data?.errorCode === ErrorCodes.red_packet_gone) {
    // The player may be among the takers from an earlier request, so this path shows his share
    // without crediting it again.
    const read = await gameApi.redPackApi.redpacketRead(id);
    if (read.code === MsgCode.OK) show(read.data.info);
  } else if (outcomeOf({ code }) === 'refused') showErrorTips(data?.errorCode, '红包没有打开，请稍后再试');
}
