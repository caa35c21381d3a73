/*
 * Lets the player invite a guild member to fight in his team and take that member along, and
 * switches automatic help on or off. #load fetches the player's state and the possible helpers
 * into playerData.guildAssist, and #show draws everything from there; inviting and adding end with
 * a new load instead of changing the data by hand. Rows report taps through selectCallBack, and
 * the view alone knows who is chosen, in #chosen. Switching automatic help merges its reply into
 * assistFight directly.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import { GameRoute } from '#messages/game-route';
import type { HelperTarget } from '#messages/records/guild-assist';
import { showErrorTips } from '#startup/error-utils';
import { gameApi, outcomeOf } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { CopyType } from '#state/public-def/copies';
import { CycleOperType } from '#state/public-def/counters';
import { Functions, HELP_VIEW_ID } from '#state/public-def/functions';
import { AUTO_ASSIST_NOTICED } from '#state/public-def/guild';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { changeNumToK, openHelpWindow, setLocalStorage } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';

const copyType = CopyType.CopyTypeTeam;

const floorText = (value = 0): string => `通关${value}层`;

/** Members whose heroes can fight in the player's team, though they are away. */
export class GuildHallAssistFightView extends Component {
  head = ref(CommonHead);
  /** Nobody is invited yet, or the one who is. */
  empty_node = ref(Node);
  player_node = ref(Node);
  invited = ref(Node);
  name_label = ref(Label);
  player_lv = ref(Label);
  txt_fight = ref(Label);
  pass_lv = ref(Label);
  item_pref = ref(Prefab);
  scrollView = ref(ScrollView);
  btn_invite = ref(Node);
  /** Takes the invited one along. */
  btn_add = ref(Node);
  empty = ref(Node);
  numTips = ref(Label);
  txtTips = ref(Label);
  my_num = ref(Label);
  toggle = ref(Toggle);
  /**
   * The id of the chosen member, 0 for none. It outlasts a redraw, so the mark comes back when the
   * list is filled again.
   */
  #chosen = 0;
  #list: XScrollView | null = null;

  override onEnable(): void {
    // Comes before #load, which has the guild's red point worked out anew at its end.
    sysData.sysGuild.setAssistFightTips(1);
    void this.#load();
  }

  async #load(): Promise<void> {
    const { guildAssist } = playerData;
    await guildAssist.getMyAssistFightInfo();
    await guildAssist.getGuildAssistList();
    // Told even if the view is gone by now, since the red point lies outside it; drawing needs the
    // view.
    tellRed(RedPointType.guild);
    if (this.valid) this.#show();
  }

  #show(): void {
    const { assistFight, assistFightList: targets } = playerData.guildAssist;
    // Nothing is drawn until both replies have come at least once.
    if (!assistFight || !targets) return;
    const { autoAssist, myInviteTarget = [], myInviteTargetUse = 0 } = assistFight;
    const { TeamCopyUseRotNum, TeamCopyHelpRewardMax } = sysData.sysCopy.copyParamRef;
    const helped = playerData.cycle.getCysNum(CycleOperType.Day0_Team_Assist);
    // The player's own state holds just ids, so name and head come from the list of targets. If
    // the invited one isn't in it, player_node stays hidden, though isInvited still holds and no
    // second invitation is offered.
    const invited = targets.find(({ showInfo }) => myInviteTarget.includes(showInfo?.id ?? 0));
    const isInvited = myInviteTarget.length > 0;
    this.toggle.checked = autoAssist === 1;
    this.empty_node.active = !isInvited;
    this.player_node.active = !!invited;
    this.invited.active = isInvited;
    if (invited) this.#showInvited(invited);
    this.btn_invite.active = !isInvited;
    // With a limit of 3 the button shows after 2 uses and is gone after 3.
    this.btn_add.active = isInvited && myInviteTargetUse < TeamCopyUseRotNum;
    this.numTips.text = `今日助战 ${myInviteTargetUse}/${TeamCopyUseRotNum}`;
    this.txtTips.text = '每日可邀请1名玩家助战';
    this.my_num.text = `今日自动助战：${helped}/${TeamCopyHelpRewardMax}`;
    this.empty.active = targets.length === 0;
    this.#list ??= new XScrollView(this.scrollView);
    this.#list.showRows([...targets], this.item_pref, GuildAssistFightItem, (row, target) => {
      // Set before setData, so that a filled row can report a tap at once.
      row.selectCallBack = this.#choose;
      // A target without showInfo has no id, and undefined doesn't equal 0, so it isn't marked
      // while nobody is chosen.
      row.setData(target, target.showInfo?.id === this.#chosen);
    });
  }

  #showInvited({ showInfo = {}, value }: HelperTarget): void {
    const { id, head, skins, role_type, serverId = 1, name = '', level = 1, fightScore } = showInfo;
    this.head.init(id, head, playerData.getHeadF(skins), role_type, true, serverId);
    this.name_label.text = name;
    this.player_lv.text = `Lv.${level}`;
    // A score that is missing or isn't a number is shown as 0.
    this.txt_fight.text = changeNumToK(Number(fightScore) || 0, 0);
    this.pass_lv.text = floorText(value);
  }

  /** One at a time. */
  #choose = (row: GuildAssistFightItem, isChosen: boolean): void => {
    // The row has switched itself before it calls this. If 12 is chosen and 15 is tapped, #chosen
    // becomes 15 and the row of 12 is switched off; a second tap on 15 sets it to 0. A row filled
    // later takes its mark from #chosen in #show.
    this.#chosen = isChosen ? row.uid : 0;
    for (const other of this.scrollView.node.getComponentsInChildren(GuildAssistFightItem))
      other.setSelect(other.uid === this.#chosen);
  };

  async onClickInvite(): Promise<void> {
    // 0 stands for no choice, so the request is never sent without a target.
    if (!this.#chosen) {
      viewManage.showTips('点击选择玩家');
      return;
    }
    const body = { copyType, targetId: this.#chosen };
    const result = await gameApi.request(GameRoute.area_guildHelperHandler_inviteTarget, body);
    if (outcomeOf(result) === 'refused') showErrorTips(result.data?.errorCode, '邀请失败，换一位试试吧');
    // Loaded again after a refusal, too, as the list may have changed since it was drawn.
    await this.#load();
  }

  /** He stands in the team as soon as the player looks at it. */
  async onClickAdd(): Promise<void> {
    const route = GameRoute.area_guildHelperHandler_inviteTargetJoinTeam;
    const result = await gameApi.request(route, { copyType });
    if (outcomeOf(result) === 'refused')
      showErrorTips(result.data?.errorCode, '队伍已满，或者他已经在队伍里了');
    else sysData.sysFuncOpen.goHome(Functions.TEAM_COPY);
    // The view may have been closed while the request ran, and then there is nothing to load for.
    if (this.valid) await this.#load();
  }

  async onClickAuto(): Promise<void> {
    // Read before the toggle is set back. When a tap turns it on, wanted is 1 and the toggle
    // returns to off; a reply with autoAssist 1 then turns it on. Without a reply it stays as it
    // was before the tap.
    const wanted = Number(this.toggle.checked);
    // It shows what the server knows.
    this.toggle.checked = wanted === 0;
    setLocalStorage(AUTO_ASSIST_NOTICED, '1');
    const body = { copyType, autoAssist: wanted };
    const reply = await gameApi.ask(GameRoute.area_guildHelperHandler_setAutoPlayerHelper, body);
    if (!reply) return;
    const { guildAssist } = playerData;
    guildAssist.isAutoAssist = reply.autoAssist === 1;
    // Fields of the reply win and the others, such as myInviteTarget, are kept. This works even if
    // assistFight is still undefined.
    guildAssist.assistFight = { ...guildAssist.assistFight, ...reply };
    tellRed(RedPointType.guild);
    if (this.valid) this.toggle.checked = guildAssist.isAutoAssist;
  }

  onClickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.guildAssistAss);
  }
}

/**
 * A member in the list of helpers. It switches its own mark on a tap and leaves it to the owner of
 * the list to clear the others.
 */
export class GuildAssistFightItem extends Component {
  head = ref(CommonHead);
  name_label = ref(Label);
  player_lv = ref(Label);
  txt_fight = ref(Label);
  pass_lv = ref(Label);
  invite_num = ref(RichText);
  select = ref(Node);
  data: HelperTarget = {};
  uid = 0;
  isSelect = false;
  /**
   * Does nothing by default, so a tap on a row without an owner just switches its mark.
   */
  selectCallBack: (row: GuildAssistFightItem, isSelect: boolean) => void = () => {};

  setData(target: HelperTarget, isSelect = false): void {
    const { showInfo = {}, value, inviteCount = 0 } = target;
    const { id = 0, head, skins, role_type, serverId = 1, name = '', level = 1, fightScore } = showInfo;
    // Invitations that this member can still take. With a limit of 3 and 1 used, 2 is shown in
    // green; with 3 used, a plain 0.
    const left = sysData.sysGuild.guildParameter.GuildHelpTeamInvite - inviteCount;
    this.data = target;
    this.uid = id;
    // Sets the mark without calling selectCallBack, so filling a row doesn't count as a choice by
    // the player.
    this.setSelect(isSelect);
    this.head.init(id, head, playerData.getHeadF(skins), role_type, true, serverId);
    this.name_label.text = name;
    this.player_lv.text = `Lv.${level}`;
    this.txt_fight.text = changeNumToK(Number(fightScore) || 0, 0);
    this.pass_lv.text = floorText(value);
    this.invite_num.text = left > 0 ? `可邀请<color=#59bf4d>${left}</color>次` : `可邀请${left}次`;
  }

  setSelect(isSelect: boolean): void {
    this.isSelect = isSelect;
    this.select.active = isSelect;
  }

  onclickButton(): void {
    // Switched first, because the callback passes on the new state and #choose stores the id by
    // it.
    this.setSelect(!this.isSelect);
    this.selectCallBack(this, this.isSelect);
  }
}
