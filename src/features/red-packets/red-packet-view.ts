/*
 * Loads and lists the player's red packets. `init` asks for them, and `#show` sorts them and fills
 * the rows. A change of the red packet dot loads them again, as does the window of a closed packet
 * after a send without an answer.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { RedPacketRecord } from '#messages/records/red-packet';
import { gameApi, MsgCode } from '#startup/game-api';
import { watchDots } from '#state/dots';
import { RedPointType } from '#state/public-def/red-points';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { RedPacketItem2 } from './red-packet-item-2';

/**
 * Packets to be sent (1) come before those to be opened (3); among equals the one that ends first
 * leads.
 */
const inOrder = (a: RedPacketRecord, b: RedPacketRecord) =>
  (a.status ?? 0) - (b.status ?? 0) || (a.invalidDt ?? 0) - (b.invalidDt ?? 0);

/** All red packets that the player can send or open. */
export class RedPacketView extends ViewObject {
  list = ref(RowList);
  empty = ref(Node);

  override onLoad(): void {
    watchDots(this, () => this.init(), [RedPointType.redpacket]);
  }

  init(): void {
    gameApi.redPackApi.redpacketList(({ code, data }) => {
      // After a failure the rows stay as they were.
      if (code === MsgCode.OK && this.valid) this.#show(data.list ?? []);
    });
  }

  #show(packets: readonly RedPacketRecord[]): void {
    this.empty.active = packets.length === 0;
    this.list.showRows(packets.toSorted(inOrder), RedPacketItem2, (row, packet) => {
      row.view = this;
      row.init(packet);
    });
  }
}
