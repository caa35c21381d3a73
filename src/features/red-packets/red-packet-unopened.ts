/*
 * Shows a packet before it is opened or sent. `init` keeps the record and, by its status, shows
 * either the button to open or the number of shares with the button to send. Opening goes through
 * `openPacket`; sending asks the server here, then closes this window and updates the list behind
 * it. The window may be gone before an answer comes, so `valid` is asked before it is closed.
 */
import { SpriteFrame } from '#engine/asset';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { RedPacketRecord } from '#messages/records/red-packet';
import { ErrorCodes, showErrorTips } from '#startup/error-utils';
import { gameApi, MsgCode, outcomeOf } from '#startup/game-api';
import { sysData } from '#state/sys-data';
import { CommonNumberInput } from '#ui/common/quantity/common-number-input';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { isOver, openPacket } from './open-packet';
import { PacketStatus } from './packet-status';
import type { RedPacketView } from './red-packet-view';

/** A packet that is still closed: one of others to be opened, or the player's own to be sent. */
export class RedPacketUnopened extends FullScreenView {
  envelope = ref(Sprite);
  /** By the type of the packet. */
  envelopes = refs(SpriteFrame);
  packetName = ref(Label);
  desc = ref(Label);
  sendNode = ref(Node);
  numberInput = ref(CommonNumberInput);
  sendBtn = ref(Node);
  openBtn = ref(Node);
  /** The list that it was chosen from. */
  view: RedPacketView | null = null;
  #packet: RedPacketRecord = {};

  init(record: RedPacketRecord): void {
    this.#packet = record;
    const { redpacketMAX } = sysData.sysRed;
    const row = sysData.sysRed.findById(record.cfgId);
    this.envelope.frame = this.envelopes[(row?.type ?? 1) - 1]!;
    this.packetName.text = row?.name ?? '红包';
    this.desc.text = row?.redpacketTaskDescribe ?? '';
    const isOwn = record.status === PacketStatus.toSend;
    for (const node of [this.sendNode, this.sendBtn]) node.active = isOwn;
    this.openBtn.active = !isOwn;
    this.numberInput.initData(redpacketMAX, null, true);
  }

  async onClickOpen(): Promise<void> {
    // Called only when there is a record to show; after a mere tip the window stays open.
    await openPacket(this.#packet, () => {
      if (this.valid) this.close();
    });
  }

  async onClickSend(): Promise<void> {
    const total = this.numberInput.getNum();
    // Time runs on while the window is open, so the end is checked at the tap.
    if (isOver(this.#packet)) viewManage.showTips('已过期');
    else if (total < 1) viewManage.showTips('至少要分成1份');
    else await this.#send(total);
  }

  async #send(total: number): Promise<void> {
    const { code, data } = await gameApi.redPackApi.redpacketSend(this.#packet.id ?? 0, total);
    // When the server says that the packet is gone, it counts as sent, perhaps by a request whose
    // answer was lost.
    const isSent = code === MsgCode.OK || data?.errorCode === ErrorCodes.red_packet_gone;
    if (isSent) viewManage.showTips('红包已发到世界频道');
    else if (outcomeOf({ code }) === 'refused') {
      showErrorTips(data?.errorCode, '红包没有发出，请稍后再试');
      return;
    }
    if (this.valid) this.close();
    // The window can also stand without a list, and the list can be closed before the answer
    // comes.
    if (!this.view?.valid) return;
    // The chat under the list shows the packet. Without an answer, the list tells whether it is still there.
    if (isSent) this.view.close();
    else this.view.init();
  }
}
