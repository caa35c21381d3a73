/*
 * Shows an opened red packet: how many shares are gone, who took them, and the player's own part.
 * `init` fills the count and the list first and then goes one of two ways. With a share, a closed
 * prize card is prepared and turned over after `SECRET` seconds with a sound; without one, a text
 * and the envelope stand in its place. Nothing is credited here, as that is the part of
 * `openPacket`.
 */
import { SpriteFrame } from '#engine/asset';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { RedPacketRecord } from '#messages/records/red-packet';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK, setSprite } from '#state/utils';
import { PrizeCard } from '#ui/kit/prize-card';
import { RowList } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { RedPacketDetailsItem } from './red-packet-details-item';

/** Seconds for which the player's share keeps its secret. */
const SECRET = 0.5;

/** An open packet: what the player got of it, and who else has a share. */
export class RedPacketDetails extends FullScreenView {
  packetName = ref(Label);
  prize = ref(PrizeCard);
  /** In place of the prize. */
  nothing = ref(Node);
  nothingText = ref(Label);
  envelope = ref(Sprite);
  /** By the type of the packet. */
  envelopes = refs(SpriteFrame);
  count = ref(Label);
  list = ref(RowList);
  noGets = ref(Node);

  /** `amount` is the player's own share, 0 for none. */
  init(info: RedPacketRecord, amount: number): void {
    const { cfgId, total = 0, gets = [], playerId } = info;
    const row = sysData.sysRed.findById(cfgId);
    const item = row && sysData.sysItem.getItemCfg(row.rewardItem);
    this.packetName.text = row?.name ?? '红包';
    this.count.text = `已领取 ${gets.length}/${total}`;
    this.noGets.active = gets.length === 0;
    this.list.showRows(gets, RedPacketDetailsItem, (each, get) => each.init(get, row));
    // A share of an item that the tables don't know can't be drawn, so it is treated like no
    // share.
    this.prize.node.active = amount > 0 && !!item;
    this.nothing.active = !this.prize.node.active;
    if (!this.prize.node.active) {
      const isOwn = playerId === playerData.getPlayerId();
      this.nothingText.text = isOwn ? '大家正在领取你的红包' : '手慢了，红包已经领完';
      // Types count from 1 and frames from 0: type 3 takes `envelopes[2]`, and an unknown packet
      // takes the first.
      this.envelope.frame = this.envelopes[(row?.type ?? 1) - 1]!;
      return;
    }
    // From here on `item` is set, because the prize is active only with one.
    void setSprite(this.prize.icon, DRD.icon.itemPath + item!.icon);
    this.prize.label.text = item!.name;
    this.prize.count.text = `x${changeNumToK(amount, 1)}`;
    this.prize.quality = item!.quality;
    this.prize.closed = true;
    this.scheduleOnce(() => {
      this.prize.turn();
      void audioManage.playOneShot('sound/sound_3');
    }, SECRET);
  }
}
