/*
 * Fills in from an entry what the rows of the friend lists have in common. Subclasses call show
 * from their init; afterwards playerId and idList read whatever entry the row holds at that
 * moment, so code that waits for an answer has to take them first.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { FriendEntry } from '#messages/records/friend';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { getOfflineTime, scoreText } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';

/** Who a player is, in each of the lists. */
export abstract class FriendRow extends Component {
  namelabel = ref(Label);
  cplabel = ref(Label);
  lvlabel = ref(Label);
  timelabel = ref(Label);
  head = ref(CommonHead);
  data: FriendEntry = {};

  protected show(entry: FriendEntry): void {
    this.data = entry;
    const {
      id,
      name = '',
      level = 1,
      fightScore,
      head,
      skins = {},
      role_type,
      serverId,
    } = entry.showInfo ?? {};
    this.namelabel.text = plainText(name);
    this.cplabel.text = scoreText(fightScore);
    this.lvlabel.text = `Lv.${level}`;
    // A missing or zero offlineDt counts as being online.
    this.timelabel.text = entry.offlineDt ? (getOfflineTime(entry.offlineDt) ?? '') : '在线';
    this.head.init(id, head, playerData.getHeadF(skins), role_type, true, serverId);
  }

  protected get playerId(): number {
    return this.data.showInfo?.id ?? 0;
  }

  /** As requests want it. */
  protected get idList(): string {
    // A list even for one player: id 500 gives "[500]", and an entry without an id gives "[0]".
    return JSON.stringify([this.playerId]);
  }
}
