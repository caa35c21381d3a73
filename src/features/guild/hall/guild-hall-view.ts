/*
 * Runs the main window of a guild. The init method loads the guild, settles the post by which the
 * player is treated, then fills the members, the head and the buttons in that order. Events for
 * the own guild either patch a single part or schedule a full reload; in invitation mode they are
 * ignored, because the data then belongs to another guild. One menu node serves both the hall's
 * own actions and those about a member, and its lines are built anew at each opening.
 */
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { ScrollView } from '#engine/ui/scroll-view';
import type { GuildInfo, GuildMember } from '#messages/records/guild';
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import type { RedPointNotice } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { CycleOperType } from '#state/public-def/counters';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { __GuildPosType, GUILD_DEF_CONST, GuildPower } from '#state/public-def/guild';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { changeNumToK, openHelpWindow, showRedPoint } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { closeWithGuild } from '../close-with-guild';
import { GuildFlagItem } from '../flag/guild-flag-item';
import type { GuildView } from '../guild-view';
import { joinGuild } from '../joining/join-guild';
import { GuildHallMemberItem } from './guild-hall-member-item';
import { GuildHallViewItem } from './guild-hall-view-item';
import { GuildLeader } from './guild-leader';
import { memberMenu } from './member-menu';
import { GuildHallMenuType, hallMenu } from './menu-type';
import { askForName } from './rename';

/** Buttons by the numbers of the markup. */
const Button = {
  help: 1,
  donate: 2,
  menu: 3,
  closeMenu: 4,
  flag: 5,
  name: 6,
  notice: 7,
  invite: 8,
  apply: 9,
} as const;

/** The hall of a guild: the player's own, which he may lead, or another that has invited him. */
export class GuildHallView extends ViewObject {
  flag = ref(GuildFlagItem);
  name_label = ref(Label);
  lv_label = ref(Label);
  people_label = ref(Label);
  bar_label = ref(Label);
  text_label = ref(Label);
  guildFightScore = ref(Label);
  lv_bar = ref(ProgressBar);
  flag_btn = ref(Node);
  name_btn = ref(Node);
  text_btn = ref(Node);
  jz_btn = ref(Node);
  gl_btn = ref(Node);
  help_btn = ref(Node);
  invateBtn = ref(Node);
  applyBtn = ref(Node);
  item = ref(Prefab);
  scrollView = ref(ScrollView);
  /** The first members, in front of the gate; the president stands in the middle. */
  leaders = refs(GuildLeader);
  set_Node = ref(Node);
  content = ref(Node);
  set_item = ref(Prefab);
  /** Another guild's, to which an invitation has led. */
  isInvateMode = false;
  view: GuildView | null = null;
  /**
   * For the own guild this is the same object that the player data holds, so changes made here
   * show there as well.
   */
  data: GuildInfo | undefined;
  /**
   * The post by which buttons and menus are decided; init sets it again on each load.
   */
  pos = 0;
  /** Somebody wants to join. */
  item_Set_red_Type = false;
  #list: XScrollView | null = null;

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('GuildNameChange', this.changeName);
    on('GuildNoticeChange', this.changeNotice);
    on('GuildFlagChange', this.changeFlag);
    on('SuccessJoinGuild', ({ gid }) => {
      // Whichever guild has taken him in, he cannot apply here any more.
      this.applyBtn.active = false;
      // Taken in by the guild that has invited him, he stands in his own hall; the news that follow fill it.
      if (gid === this.data?.gid) this.isInvateMode = false;
    });
    closeWithGuild(this);
    on('UpdateRedPoint', notice => void this.setRedActive(notice));
    // Several of them come at once.
    for (const event of ['GuildDonateChange', 'onGuildChange', 'UpdateGuildInfo'] as const)
      on(event, () => this.scheduleOnce(this.#reload));
  }

  /**
   * One function serves the three events, so scheduleOnce is handed the same callback each time. A
   * call of init without an id would replace an inviting guild by the player's own, hence the
   * check of the mode.
   */
  #reload = (): void => {
    if (!this.isInvateMode) void this.init();
  };

  /** 0 for the own one. */
  async init(guildId = 0): Promise<void> {
    // The mode is not touched here: whoever passes a guildId has to set isInvateMode as well,
    // since the head, the menus and the event handlers go by it.
    const { guild } = playerData;
    if (guildId) this.data = await guild.getOtherGuilddata(guildId);
    else {
      // The own data is read after this wait, so that the post and the members come from the same
      // refresh.
      await guild.initselfdata(true);
      // When the server refuses, the guild shows as it was last known, if its members are.
      this.data = guild.guilddata?.memberList ? guild.guilddata : undefined;
    }
    // In another guild the player counts as an ordinary member, whatever post he may hold in his
    // own.
    this.pos = guildId ? __GuildPosType.cy : guild.getSelfPos();
    // The window can be closed during the requests above; its nodes must not be touched then.
    if (!this.valid) return;
    if (!this.data) {
      CCError('公会参数错误');
      this.close();
      return;
    }
    this.initView();
    this.initTop();
    // Has to follow initTop, which shows the invite button when there is room; this step can take
    // it away again but never turns it on.
    this.initBtn();
    void this.setRedActive({ type: RedPointType.guild });
  }

  /** By their posts, the strongest of each first. */
  initView(): void {
    const members = this.data?.memberList ?? [];
    // A smaller experience means a higher post. An unknown post counts as 0 and so comes before
    // those with a positive one.
    const placeOf = ({ pos = 0 }: GuildMember) => sysData.sysGuild.findPosById(pos)?.experience ?? 0;
    // Gives a whole number in every ordinary case: '1234.9' becomes 1234, and a missing value
    // becomes 0, so that neither the order nor the sum meets NaN.
    const fightOf = ({ fight }: GuildMember) => Math.floor(Number(fight)) || 0;
    // Sorts the record's own array in place; the leaders below rely on this order. With (post
    // experience, strength), (2, 300), (1, 500), (2, 900) becomes (1, 500), (2, 900), (2, 300).
    members.sort((a, b) => placeOf(a) - placeOf(b) || fightOf(b) - fightOf(a));
    // Made once and kept, because a reload comes through here again with new rows.
    this.#list ??= new XScrollView(this.scrollView);
    this.#list.showRows(members, this.item, GuildHallMemberItem, (row, member, i) => {
      // A tap on the row reaches openMemberMenu through this.
      row.hallview = this;
      row.init(member, i + 1);
    });
    // The index i is the stone, place the rank in the sorted list: stone 0 gets the second member,
    // stone 1 the first, stone 2 the third. In a guild of two the last stone gets undefined and is
    // cleared.
    for (const [i, place] of [1, 0, 2].entries()) this.leaders[i]?.init(members[place]);
    const sum = members.reduce((total, member) => total + fightOf(member), 0);
    this.guildFightScore.text = changeNumToK(sum, 1);
  }

  initTop(): void {
    const { level = 1, exp = 0, memberNum = 0, name = '', notice = '' } = this.data ?? {};
    const { sysGuild } = sysData;
    const { membernum = 0, experience = 0 } = sysGuild.findBylv(level) ?? {};
    const isOwn = !this.isInvateMode;
    this.people_label.text = `${memberNum}/${membernum}`;
    // Inviting needs a free place: with 29 of 30 the button shows, with 30 of 30 it does not. The
    // player's post is checked later, in initBtn.
    this.invateBtn.active = memberNum < membernum && isOwn;
    // Just for a guest in invitation mode who has no guild yet.
    this.applyBtn.active = !isOwn && playerData.guild.isguild.guildId === 0;
    for (const button of [this.help_btn, this.gl_btn, this.jz_btn]) button.active = isOwn;
    this.name_label.text = name;
    this.lv_label.text = `lv.${level}`;
    this.text_label.text = notice;
    // At the highest level there is nothing left to fill, so the bar is full and reads MAX. Below
    // it, 30 of 120 gives a progress of 0.25.
    const isHighest = level >= sysGuild.getMaxGuildLv();
    this.lv_bar.progress = isHighest ? 1 : exp / experience;
    this.bar_label.text = isHighest ? 'MAX' : `${exp}/${experience}`;
    this.setFlagSprite();
  }

  /** What the post allows. */
  initBtn(): void {
    // A post without a row has no powers, which hides the buttons for changing the guild.
    const powers = sysData.sysGuild.findPosById(this.pos)?.powerList ?? [];
    this.flag_btn.active = powers.includes(GuildPower.flag);
    this.name_btn.active = powers.includes(GuildPower.name);
    this.text_btn.active = powers.includes(GuildPower.notice);
    if (!powers.includes(GuildPower.invite)) this.invateBtn.active = false;
    // A reload also closes an open menu, whose lines were built for the earlier post and member
    // counts.
    this.set_Node.active = false;
  }

  setFlagSprite(): void {
    this.flag.init(this.data?.flag1 ?? 0, this.data?.flag2 ?? 0);
  }

  changeName = (name: string): void => {
    if (this.isInvateMode) return;
    // The record is changed along with the label, so that a later initTop or an invitation card
    // uses the new name.
    if (this.data) this.data.name = name;
    this.name_label.text = name;
  };

  changeNotice = (notice: string): void => {
    if (!this.isInvateMode) this.text_label.text = notice;
  };

  changeFlag = (): void => {
    if (this.isInvateMode) return;
    // The event brings no flag with it; the new one is read from the player data, which therefore
    // has to be changed before the event is sent.
    const { flag1, flag2 } = playerData.guild.guilddata ?? {};
    if (this.data) Object.assign(this.data, { flag1, flag2 });
    this.setFlagSprite();
  };

  setRedActive = async ({ type }: Pick<RedPointNotice, 'type'>): Promise<void> => {
    // Notices of other types are passed over, and a guest sees no marks of his own guild here.
    if (type !== RedPointType.guild || this.isInvateMode) return;
    const { Add, juanzeng, help } = await playerData.guild.isRedTille();
    if (!this.valid) return;
    // Kept for later, because the line for applications does not exist until the menu is opened.
    this.item_Set_red_Type = Add;
    showRedPoint(this.jz_btn, juanzeng);
    showRedPoint(this.gl_btn, Add);
    showRedPoint(this.help_btn, help);
  };

  // Menus

  /** What the player can do about a member. */
  openMemberMenu(member: GuildMember): void {
    const isOwn = member.uid === playerData.getPlayerId();
    // Nothing is offered about the player himself or about members of an inviting guild. Otherwise
    // the two posts decide.
    const lines = isOwn || this.isInvateMode ? [] : memberMenu(this.pos, member.pos ?? 0);
    // With no line to show, the menu is not opened, so a tap on an equal or a superior does
    // nothing.
    if (lines.length > 0) this.#openMenu(lines, member);
  }

  #openMenu(types: readonly GuildHallMenuType[], member?: GuildMember): void {
    // The same container holds both menus, so the lines of the last opening have to go first.
    this.content.destroyAllChildren();
    for (const type of types) {
      const node = instantiate(this.set_item);
      const line = node.getComponent(GuildHallViewItem)!;
      line.hallview = this;
      line.init(type, member);
      this.content.addChild(node);
      // Only the line for applications can carry the mark; for the others the condition is false
      // and the mark is switched off.
      showRedPoint(node, type === GuildHallMenuType.rysq && this.item_Set_red_Type);
    }
    this.set_Node.active = true;
  }

  // Buttons

  async onclickButton(_event: unknown, number: string): Promise<void> {
    const { viewObject } = DRD;
    const { viewManage } = this;
    // The markup gives the number as a string, and the cases compare strictly with numbers, so it
    // is converted first.
    switch (Number(number)) {
      case Button.help:
        viewManage.open(viewObject.guild_hall_help);
        break;
      case Button.donate:
        this.#donate();
        break;
      case Button.menu:
        // The same button opens and closes the menu.
        if (this.set_Node.active) this.set_Node.active = false;
        else this.#openMenu(hallMenu(this.pos));
        break;
      case Button.closeMenu:
        this.set_Node.active = false;
        break;
      case Button.flag:
        viewManage.open(viewObject.guild_modify_flag, view => view.init());
        break;
      case Button.name:
        askForName();
        break;
      case Button.notice:
        viewManage.open(viewObject.guild_modify_notice);
        break;
      case Button.invite: {
        const { name: guildName = '', gid: guildId = 0 } = this.data ?? {};
        // The card carries the name and the id of the guild shown, with an empty name and 0 if
        // there is no data.
        const card = { guildName, guildId };
        sysData.sysChat.openShareModeChatView(ChatMsgType.GUILD_INVATE, card, ChannelType.CROSS);
        break;
      }
      case Button.apply:
        await this.#apply();
    }
  }

  #donate(): void {
    const given = playerData.cycle.getCysNum(CycleOperType.Day0_guild_donate);
    // The table has one entry per donation of the day, so its length is the limit: with 3 entries,
    // a count of 2 still opens the window and a count of 3 brings the tip.
    if (given >= sysData.sysGuild.guildParameter.DonationConsumption.length) {
      this.viewManage.showTips('本日捐赠次数已满');
      return;
    }
    this.viewManage.open(DRD.viewObject.guild_hall_donate, view => view.init());
  }

  async #apply(): Promise<void> {
    if (!this.data) return;
    if ((await joinGuild(this.data)) === GUILD_DEF_CONST.APPLY_WAITING) this.viewManage.showTips('已申请');
    // Asked anew after the reply: while guildId is still 0, as with an application that waits, the
    // button stays; once he has a guild it goes.
    if (this.valid) this.applyBtn.active = playerData.guild.isguild.guildId === 0;
  }

  onclickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.guildInfo);
  }
}
