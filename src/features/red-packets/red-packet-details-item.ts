/*
 * Fills one line in the list of takers: head, name, amount and the icon of the item. The item
 * comes from the table row of the packet, since it is the same for all its takers.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { RedPacketGet } from '#messages/records/red-packet';
import { plainText } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';

/** Somebody who has a share of a packet. */
export class RedPacketDetailsItem extends Component {
  head = ref(CommonHead);
  name_label = ref(Label);
  item_num_label = ref(Label);
  item_icon = ref(Sprite);

  init(get: RedPacketGet | undefined, source: { rewardItem: number } | undefined): void {
    if (!get) return;
    const item = source && sysData.sysItem.getItemCfg(source.rewardItem);
    // Without a table row or an item the icon stays as it was, and the rest is still filled.
    if (item) void setSprite(this.item_icon, DRD.icon.itemPath + item.icon);
    this.head.init(get.playerId, get.head, get.broder, get.roleType || 1, false);
    this.name_label.text = plainText(get.name ?? '');
    this.item_num_label.text = `x${get.amount ?? 0}`;
  }
}
