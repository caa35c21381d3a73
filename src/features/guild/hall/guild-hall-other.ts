/*
 * Shows another guild in two steps. The entry from the list fills the head at once, then the
 * fuller record is fetched, the head is drawn again and the members are listed with their summed
 * strength. The entry is kept beside the shown data, because the mark of a waiting application has
 * to go back to the object that the list holds.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { GuildInfo } from '#messages/records/guild';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { GUILD_DEF_CONST } from '#state/public-def/guild';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { GuildFlagItem } from '../flag/guild-flag-item';
import { joinGuild } from '../joining/join-guild';
import { GuildHallMemberItem } from './guild-hall-member-item';

/** Who another guild of a list is. */
export class GuildHallOther extends ViewObject {
  flag = ref(GuildFlagItem);
  name_label = ref(Label);
  lv_label = ref(Label);
  people_label = ref(Label);
  text_label = ref(Label);
  guildFightScore = ref(Label);
  scrollView = ref(ScrollView);
  item = ref(Prefab);
  applyBtn = ref(Node);
  data: GuildInfo = {};
  /** Of the list that has led here, which shows whether the player has applied. */
  #entry: GuildInfo = {};

  override onLoad(): void {
    // Joining a guild changes whether the apply button may show, so the head is drawn again.
    overallEventTarget.on('SuccessJoinGuild', this.#showHead, this);
  }

  async init(entry: GuildInfo): Promise<void> {
    const { gid = 0 } = entry;
    this.data = entry;
    this.#entry = entry;
    this.#showHead();
    const record = await playerData.guild.getOtherGuilddata(gid);
    // Without a record the head stays as the entry gave it; the window may also have been closed
    // during the wait.
    if (!record || !this.valid) return;
    // The mark of an application is taken over from the entry, whatever the fetched record says.
    this.data = { ...record, applying: entry.applying };
    this.#showHead();
    const { memberList = [] } = record;
    const placeOf = (pos = 0) => sysData.sysGuild.findPosById(pos)?.experience ?? 0;
    // A smaller experience of the post comes first, and equal posts go by strength: (1, 500), (2,
    // 900), (2, 300).
    memberList.sort((a, b) => placeOf(a.pos) - placeOf(b.pos) || Number(b.fight) - Number(a.fight));
    const sum = memberList.reduce((total, { fight }) => total + (Number(fight) || 0), 0);
    this.guildFightScore.text = changeNumToK(sum, 1);
    new XScrollView(this.scrollView).showRows(memberList, this.item, GuildHallMemberItem, (row, member, i) =>
      row.init(member, i + 1),
    );
  }

  #showHead = (): void => {
    const { name = '', level = 1, memberNum = 0, notice = '', flag1 = 0, flag2 = 0, applying } = this.data;
    this.flag.init(flag1, flag2);
    this.name_label.text = name;
    this.lv_label.text = `lv.${level}`;
    // A level without a row uses the member count as the limit, so 12 members show as 12/12.
    this.people_label.text = `${memberNum}/${sysData.sysGuild.findBylv(level)?.membernum ?? memberNum}`;
    this.text_label.text = notice;
    this.applyBtn.active = playerData.guild.isguild.guildId === 0 && applying !== 1;
  };

  async onclickApply(): Promise<void> {
    const status = await joinGuild(this.data);
    if (status === GUILD_DEF_CONST.APPLY_WAITING) {
      // After the fetch the shown data is a copy, so the mark is written to the entry itself.
      this.#entry.applying = 1;
      this.viewManage.showTips('已申请');
    }
    if (status && this.valid) this.close();
  }
}
