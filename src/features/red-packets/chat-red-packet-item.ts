/*
 * Draws a red packet as a card in the chat and lets a tap open it. The record from the chat line
 * fills the texts and the two marks, and stays in `#packet` for the tap. `openPacket` does the
 * asking and hands the newer record to `checkRedPacket`, which sets the marks again.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { CardPanel } from '#features/chat/cards/card-panel';
import type { RedPacketRecord } from '#messages/records/red-packet';
import type { CardOf } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import type { ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { isOver, openPacket } from './open-packet';
import { PacketStatus } from './packet-status';

/** A red packet in the chat, for everybody who is quick. */
export class ChatRedPacketItem extends CardPanel<typeof ChatMsgType.RED_PACKET> {
  redPacketName = ref(Label);
  desc = ref(Label);
  /** Taken, and too late. */
  redPacketStatusList = refs(Node);
  #packet: RedPacketRecord = {};

  draw({ redPacketData = {} }: CardOf<typeof ChatMsgType.RED_PACKET>): void {
    this.init(redPacketData);
  }

  init(record: RedPacketRecord): void {
    this.#packet = record;
    const row = sysData.sysRed.findById(record.cfgId);
    this.redPacketName.text = row?.name ?? '红包';
    this.desc.text = row?.redpacketTaskDescribe ?? '';
    const isOwn = record.playerId === playerData.getPlayerId();
    // An own packet counts as taken from the start, whatever its status.
    this.#mark(record.status === PacketStatus.gone || isOwn, record);
  }

  /** How the packet stands once the player has looked into it. */
  checkRedPacket(info: RedPacketRecord): void {
    const { gets, total } = info;
    // Without a list of takers nothing new is known, so the marks stay as they are.
    if (!gets) return;
    const hasTaken = gets.some(({ playerId }) => playerId === playerData.getPlayerId());
    // With `total` 2 and two takers the packet is used up, so it is marked even for a player who
    // got nothing.
    this.#mark(hasTaken || gets.length === total, info);
  }

  #mark(isTaken: boolean, packet: RedPacketRecord): void {
    const [taken, late] = this.redPacketStatusList;
    taken!.active = isTaken;
    late!.active = isOver(packet);
  }

  async onclickRedPacket(): Promise<void> {
    const packet = this.#packet;
    await openPacket(packet, info => {
      // The chat may have moved on, and show another packet here.
      if (this.valid && this.#packet === packet) this.checkRedPacket(info);
    });
  }
}
