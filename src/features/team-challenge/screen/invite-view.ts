/*
 * Fills one scrolling list with two parts: players who have passed the difficulty, then online
 * friends. Opening or refreshing goes through init, which empties everything and starts a new
 * turn; flushInviteList then fetches and adds the first page, and scrolling to the bottom adds
 * further friends. As replies may come late, each flush checks after waiting that its turn and
 * page are still the present ones. Challenges across servers leave out the first part.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { PlayerShow, RankEntry } from '#messages/records/player-show';
import { gameApi, MsgCode, replyOf } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { PageData } from '#state/page-data';
import { playerData } from '#state/player-data';
import { ChannelType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { scoreText } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { invitation } from '../invitation';
import { rankValues } from './rank-view';
import type { ActivityTeamChallengeView } from './team-challenge-view';

/**
 * Friends added to the list at a time.
 */
const FRIENDS = 10;
/**
 * Ranking entries asked for, and also the most players shown in the first part.
 */
const PASSED = 5;

/** Begins a part of the list; with nothing below it, it says so and fills the room itself. */
export class ActivityTCInviteHeader extends Component {
  node_line = ref(Node);
  node_tips = ref(Node);

  init(isEmpty: boolean, hasLine: boolean, height: number): void {
    this.node_line.active = hasLine;
    this.node_tips.active = isEmpty;
    this.node.height = height;
  }
}

/** Somebody who can be asked to come along, or to become a friend first. */
export class ActivityTCInviteItem extends Component {
  num = ref(Label);
  nick = ref(Label);
  level = ref(Label);
  fightScore = ref(Label);
  commonHead = ref(CommonHead);
  inviteBtn = ref(Node);
  addFriendBtn = ref(Node);
  #player: PlayerShow = {};
  #view!: ActivityTeamChallengeView;

  init(player: PlayerShow, index: number, isInvitable: boolean, view: ActivityTeamChallengeView): void {
    this.#player = player;
    this.#view = view;
    const { id, name = '', level = 1, head, skins, role_type, serverId, fightScore } = player;
    this.num.text = String(index);
    this.nick.text = plainText(name);
    this.level.text = String(level);
    this.fightScore.text = `战力：${scoreText(fightScore)}`;
    this.commonHead.init(id, head, playerData.getHeadF(skins), role_type, true, serverId);
    // Exactly one of the two buttons is shown: invite, or add as a friend.
    this.inviteBtn.active = isInvitable;
    this.addFriendBtn.active = !isInvitable;
  }

  onclickInvite(): void {
    const { id = 0 } = this.#player;
    // The invitation is put together at the tap, so it carries the difficulty and team of that
    // moment, and its 300 seconds start then.
    sysData.sysChat.sendTeamChallengeInviteMsg(ChannelType.SINGLE, id, invitation(this.#view));
    viewManage.showTips('已发送邀请');
  }

  async onclickAddFriends(): Promise<void> {
    const { code } = await gameApi.friendApi.addFriend(JSON.stringify([this.#player.id]));
    if (code === MsgCode.OK) viewManage.showTips('已成功发送好友请求');
  }
}

/** Whom the player can ask into his team: who has passed the difficulty, and his friends. */
export class ActivityTCInviteView extends ViewObject {
  passPlayerTipsItem = ref(Prefab);
  onlineFriendTipsItem = ref(Prefab);
  invitePlayerItem = ref(Prefab);
  inviteSV = ref(ScrollView);
  readonly #friendPage = new PageData(1, FRIENDS);
  readonly #passPage = new PageData(1, PASSED);
  _onlineFriendList: PlayerShow[] = [];
  _passPlayerList: RankEntry[] = [];
  _view!: ActivityTeamChallengeView;
  #list: XScrollView | null = null;
  /** Of the latest opening: what older ones have asked for no longer counts. */
  #turn = 0;

  override start(): void {
    this.inviteSV.node.on('scroll-to-bottom', this.scrollToBottom, this);
  }

  override onDestroy(): void {
    this.#list?.destroy();
  }

  init(view: ActivityTeamChallengeView): void {
    this._view = view;
    // Made at the first opening and reused; the clear below is what removes the rows of the
    // opening before.
    this.#list ??= new XScrollView(this.inviteSV);
    this.#list.clear();
    this.#friendPage.reset(1, FRIENDS);
    this.#passPage.reset(1, PASSED);
    this._onlineFriendList = [];
    this._passPlayerList = [];
    // Has to change before the flush reads it. Replies still on their way for an older turn are
    // then dropped instead of being mixed into the new list.
    this.#turn++;
    void this.flushInviteList();
  }

  async flushInviteList(): Promise<void> {
    // Turn, page and kind of team are taken before the wait, so that they can be compared with
    // what holds afterwards.
    const turn = this.#turn;
    const isFirst = this.#friendPage.page === 1;
    const isCross = playerData.teamData.isCrossServer(this._view.teamType);
    const { startPos, endPos } = this.#friendPage.getPageIndex();
    // At once, as both belong to the tap that has opened the view: a refusal is told for either.
    const [passed, friends] = await Promise.all([
      isFirst && !isCross ? this.getPassPlayerList() : [],
      this.getOnlineFirendList(startPos, endPos),
    ]);
    // Gives up if the view is gone, was opened anew, or if another flush has finished this page
    // meanwhile. Two scroll events may both ask from position 10; the first to finish moves the
    // page on to 20, and the second stops here instead of adding the same friends twice.
    if (!this.valid || turn !== this.#turn || startPos !== this.#friendPage.getPageIndex().startPos) return;
    this._passPlayerList.push(...passed);
    this._onlineFriendList.push(...friends);
    if (isFirst) this.#showHeads(isCross, passed.length === 0, friends.length === 0);
    // All friends are in the list since the first page, and only the slice of this page is added.
    // With 23 friends the pages add 10, 10 and 3, and the numbering goes on: the second page
    // begins with 11.
    const shown = this._onlineFriendList.slice(startPos, endPos + 1);
    for (const [i, friend] of shown.entries()) this.#addPlayer(friend, startPos + i + 1, true);
    // The first page counts as done even without friends; otherwise the next scroll would add both
    // headers again. A later empty page is the end, and the page stays where it is.
    if (shown.length > 0 || isFirst) this.#friendPage.nextPage();
  }

  #showHeads(isCross: boolean, hasNoPassed: boolean, hasNoFriends: boolean): void {
    if (!isCross) {
      this.#addHeader(this.passPlayerTipsItem, hasNoPassed, false, hasNoPassed ? 475.3 : 33.8);
      // The third value of the ranking entry decides between inviting and adding as a friend.
      for (const [i, player] of this._passPlayerList.entries())
        this.#addPlayer(player, i + 1, rankValues(player)[2] === 1);
    }
    // An empty friends part is taller across servers, where no other part stands above it. For the
    // same reason the line is left out there.
    const empty = isCross ? 834 : 305.6;
    this.#addHeader(this.onlineFriendTipsItem, hasNoFriends, !isCross, hasNoFriends ? empty : 59.6);
  }

  #addHeader(prefab: Prefab, isEmpty: boolean, hasLine: boolean, height: number): void {
    const slot = this.#list!.add(prefab);
    slot.setRect(height);
    // The row is looked up inside the callback, when it is to be filled, and not when the slot is
    // added.
    slot.initCallback = () =>
      slot.scrollItem!.getComponent(ActivityTCInviteHeader)!.init(isEmpty, hasLine, height);
  }

  #addPlayer(player: PlayerShow, index: number, isInvitable: boolean): void {
    const slot = this.#list!.add(this.invitePlayerItem);
    slot.initCallback = () =>
      slot.scrollItem!.getComponent(ActivityTCInviteItem)!.init(player, index, isInvitable, this._view);
  }

  /** All of them come with the first page. */
  async getOnlineFirendList(startPos: number, _endPos: number): Promise<PlayerShow[]> {
    // Later pages need no request, as they are cut from the list already fetched.
    if (startPos !== 0) return [];
    const reply = replyOf(await gameApi.friendApi.getOnlineFriends());
    // A refused request gives an empty list, and friends without showInfo are left out.
    return (reply?.list ?? []).flatMap(({ showInfo }) => showInfo ?? []);
  }

  /** Each once, without the player himself. */
  async getPassPlayerList(): Promise<RankEntry[]> {
    const { startPos, endPos } = this.#passPage.getPageIndex();
    // Page positions start at 0 and ranking positions at 1, so the first page asks for 1 to 5.
    const reply = await this._view.requestRankInfo(startPos + 1, endPos + 1, this._view.curDiff);
    const { list = [] } = reply ?? {};
    const others = list.filter(({ id }) => id !== playerData.getPlayerId());
    // A lone player stands twice in the ranking, hence the search for the first entry with the
    // same id. The entries A, A, the player himself, B, C leave A, B, C; the gaps are not filled
    // from further down.
    return others.filter(({ id }, i) => others.findIndex(each => each.id === id) === i).slice(0, PASSED);
  }

  scrollToBottom(): void {
    void this.flushInviteList();
  }

  onclickReflash(): void {
    this.init(this._view);
  }
}
