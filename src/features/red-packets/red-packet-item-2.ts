/*
 * Shows one packet in the list, with a background by type, a mark for sending or opening, and the
 * time that is left. `init` draws the record and starts a tick each second that counts down to
 * `invalidDt`. A tap opens the window of the closed packet and gives it the list, which that
 * window closes or loads again after sending.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { RedPacketRecord } from '#messages/records/red-packet';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { getSecond, timeConvert } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { PacketStatus } from './packet-status';
import type { RedPacketView } from './red-packet-view';

/** A packet in the list of all that wait. */
export class RedPacketItem2 extends Component {
  bg1 = ref(Node);
  bg2 = ref(Node);
  bg3 = ref(Node);
  timelabel = ref(Label);
  namelabel = ref(Label);
  /** Says what the player can do with it. */
  ownMark = ref(Node);
  openMark = ref(Node);
  data: RedPacketRecord | null = null;
  clickType = true;
  view: RedPacketView | null = null;

  init(record: RedPacketRecord): void {
    // A row can be given another record, and the old tick must not run beside the new one.
    this.unscheduleAll();
    this.data = record;
    const row = sysData.sysRed.findById(record.cfgId);
    // Type 2 shows `bg2` alone; an unknown packet shows none of the three.
    for (const [i, ground] of [this.bg1, this.bg2, this.bg3].entries()) ground.active = row?.type === i + 1;
    this.ownMark.active = record.status === PacketStatus.toSend;
    this.openMark.active = record.status === PacketStatus.toOpen;
    this.timelabel.node.active = true;
    this.timelabel.text = timeConvert(this.getUpgradesTime(record.invalidDt));
    this.schedule(this.#tick, 1);
    this.namelabel.text = row?.name ?? '红包';
  }

  getUpgradesTime(invalidDt = 0): number {
    return Math.max(0, invalidDt - getSecond());
  }

  #tick = (): void => {
    const left = this.getUpgradesTime(this.data?.invalidDt);
    this.timelabel.node.active = left > 0;
    // `init` writes all that is left, a tick one less: 90 gives 00:01:30, and a second later 89
    // gives 00:01:28.
    if (left > 0) this.timelabel.text = timeConvert(left - 1);
  };

  onclickButton(): void {
    const { data } = this;
    if (!this.clickType || !data) return;
    viewManage.open(DRD.viewObject.redPacket_unopened, view => {
      view.view = this.view;
      view.init(data);
    });
  }
}
