/*
 * Lists the friends who are online and invites them to the player's team by private chat message.
 * initView fetches the friends, updateFriendList filters, sorts and draws them, and each row looks
 * at intervals whether its button may be used. A sent invitation is recorded in fishingData and
 * announced as FishingInvite, at which the view draws its rows again from the friends it already
 * has.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import type { FriendEntry } from '#messages/records/friend';
import type { PlayerShow } from '#messages/records/player-show';
import { gameApi, replyOf } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChannelType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { changeNumToK, getSecond, setNodeGray } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { INVITED_FOR } from '../fishing-data';

/**
 * The score comes as text. Where it is missing or no number, parseInt gives NaN, which would upset
 * the sorting, so it counts as 0.
 */
const scoreOf = ({ fightScore }: PlayerShow) => Number.parseInt(fightScore ?? '', 10) || 0;

/** Seconds between two looks at whether a friend may be invited again. */
const LOOK = 0.8;

/** A friend who can be asked to come along. */
export class FishingFriendInviteItem extends Component {
  head = ref(CommonHead);
  txt_rank = ref(Label);
  txt_name = ref(Label);
  txt_fight = ref(Label);
  btn_invite = ref(Button);
  txt_invite = ref(Label);
  data: PlayerShow = {};
  #since = 0;

  setData(index: number, info: PlayerShow): void {
    this.data = info;
    this.txt_name.text = plainText(info.name ?? '');
    this.txt_fight.text = `战力:${changeNumToK(scoreOf(info), 1)}`;
    this.txt_rank.text = String(index + 1);
    const frame = info.headF ?? playerData.getHeadF(info.skins);
    this.head.init(info.id, info.head, frame, info.role_type, true, info.serverId);
    this.updateInviteBtn();
  }

  override update(seconds: number): void {
    this.#since += seconds;
    // Frame times add up until LOOK is reached: at 60 frames a second, the button is looked at
    // about every 48 frames instead of in each one.
    if (this.#since < LOOK) return;
    this.#since = 0;
    this.updateInviteBtn();
  }

  updateInviteBtn(): void {
    const isInvited = playerData.fishingData.isInvited(this.data.id ?? 0);
    this.txt_invite.text = isInvited ? '已邀请' : '邀请';
    this.btn_invite.interactable = !isInvited;
    setNodeGray(this.btn_invite.node, isInvited);
  }

  onClickInvite(): void {
    const { inviteCD } = playerData.fishingData;
    const { id = 0 } = this.data;
    // The wait applies to all friends alike and is checked first; the next check concerns this
    // friend alone. An id of 0 stands for a missing one and is never sent to.
    if (inviteCD > 0) viewManage.showTips(`${inviteCD}s后才能再次邀请`);
    else if (playerData.fishingData.isInvited(id)) viewManage.showTips('该好友已被邀请');
    else if (!id) viewManage.showTips('该好友ID不存在');
    else this.sendShare(id);
  }

  /** Who has this card is let in, whatever the team thinks of strangers. */
  sendShare(targetId: number): void {
    const { fishingData } = playerData;
    const team = fishingData.teamData;
    if (!team) {
      viewManage.showTips('请先创建队伍');
      return;
    }
    const { id: teamId = 0, members = [] } = team;
    const card = { teamId, num: members.length, expireTime: getSecond() + INVITED_FOR };
    // Who taps again before the answer comes has to wait, too.
    fishingData.lastInviteTime = getSecond();
    // The friend is marked in the callback, not before, while the wait above starts at once.
    // Marking has to come before the event, because the rows it redraws ask isInvited.
    sysData.sysChat.sendFishingInviteMsg(ChannelType.SINGLE, targetId, card, () => {
      fishingData.setInvited(targetId);
      overallEventTarget.emit('FishingInvite');
    });
  }
}

/** Friends who are there, the strongest first. */
export class FishingFriendInviteView extends ViewObject {
  content = ref(RowList);
  nodeTips = ref(Node);
  #friends: FriendEntry[] = [];

  override onLoad(): void {
    overallEventTarget.on('FishingInvite', this.updateFriendList, this);
  }

  async initView(): Promise<void> {
    const reply = replyOf(await gameApi.friendApi.getOnlineFriends());
    // The view may have been closed while the request ran. Without a reply, the list stays as it
    // was.
    if (!reply || !this.valid) return;
    this.#friends = reply.list ?? [];
    this.updateFriendList();
  }

  updateFriendList(): void {
    const online = this.#friends
      .filter(({ offlineDt = 0 }) => offlineDt <= 0)
      .map(({ showInfo = {} }) => showInfo)
      .sort((a, b) => scoreOf(b) - scoreOf(a));
    this.nodeTips.active = online.length === 0;
    this.content.showRows(online, FishingFriendInviteItem, (row, info, index) => row.setData(index, info));
  }
}
