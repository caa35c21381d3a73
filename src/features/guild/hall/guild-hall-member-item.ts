/*
 * Fills one row of a member list from a guild member's record. The init method writes the labels
 * and the portrait and keeps the record, so that a later tap can hand the same object to the hall,
 * which decides whether a menu opens.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { GuildMember } from '#messages/records/guild';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK, getOfflineTime } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import type { GuildHallView } from './guild-hall-view';

/** A member, as the hall lists him. A tap shows what the player can do about him. */
export class GuildHallMemberItem extends Component {
  head = ref(CommonHead);
  place = ref(Label);
  namelabel = ref(Label);
  lvlabel = ref(Label);
  poslabel = ref(Label);
  fightlabel = ref(Label);
  givenlabel = ref(Label);
  timelabel = ref(Label);
  data: GuildMember = {};
  hallview!: GuildHallView;

  init(member: GuildMember, place: number): void {
    const { uid, pos = 0, fight, lasttime = 0, showInfo = {}, today = 0, total = 0 } = member;
    const { name = '', level = 1, head, skins, role_type, serverId } = showInfo;
    this.data = member;
    this.place.text = String(place);
    this.namelabel.text = name;
    this.lvlabel.text = `Lv.${level}`;
    // A post without a row in the table leaves the label empty.
    this.poslabel.text = sysData.sysGuild.findPosById(pos)?.title ?? '';
    // The strength is put through Number, and a missing or unreadable one counts as 0.
    this.fightlabel.text = changeNumToK(Number(fight) || 0, 1);
    this.givenlabel.text = `贡献${changeNumToK(total, 1)} 今日${today}`;
    // A last time of 0, or none, means that the member is online now.
    this.timelabel.text = lasttime > 0 ? (getOfflineTime(lasttime) ?? '') : '在线';
    this.head.init(uid, head, playerData.getHeadF(skins), role_type, true, serverId);
  }

  onclickButton(): void {
    this.hallview.openMemberMenu(this.data);
  }
}
