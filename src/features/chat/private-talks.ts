/*
 * Runs the private channel in one of three modes: the conversations, the friends, or one open
 * conversation. Taps on a row of either list end in onClickFriendChat, which sets mode and
 * partner, asks the server for the messages and hands them to the view's message list. Mode and
 * partner are set before the view redraws its bar, because the bar is drawn from them. Answers
 * come late, so what they bring is drawn only if the view still exists and still shows the same
 * thing. The conversations belong to playerData.chatData; only their unread count is changed here.
 */
import type { ScrollView } from '#engine/ui/scroll-view';
import type { PrivateChatEntry } from '#messages/records/chat';
import type { FriendEntry } from '#messages/records/friend';
import { CCLog } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { tellRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { ChannelType } from '#state/public-def/chat';
import { RedPointType } from '#state/public-def/red-points';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ChatData, isRefusedInvitation } from './chat-data';
import { ChatFriendItem } from './screen/chat-friend-item';
import type { ChatView } from './screen/chat-view';
import { TalkItem } from './screen/talk-item';

/** What the private channel shows: all conversations, the friends, or one conversation. */
export const PrivateChatMode = { DEFAULT: 0, FRIEND: 1, FRIEND_CHAT: 2 } as const;
export type PrivateChatMode = (typeof PrivateChatMode)[keyof typeof PrivateChatMode];

const { DEFAULT, FRIEND, FRIEND_CHAT } = PrivateChatMode;

/**
 * An open conversation has no entry, so that title falls back to the partner's name.
 */
const titles: Readonly<Partial<Record<PrivateChatMode, string>>> = {
  [DEFAULT]: '聊天记录',
  [FRIEND]: '我的好友',
};

/**
 * Compares whether there is a conversation at all, then whether it has unread messages, then the
 * time of its last message; a difference of 0 passes on to the next. With 3 unread from time 100
 * against none unread from time 200, the second step gives -1 and the older one comes first.
 */
const unreadFirst = (a: PrivateChatEntry | undefined, b: PrivateChatEntry | undefined): number =>
  Number(!!b) - Number(!!a) ||
  Number(!!b?.unReadAmount) - Number(!!a?.unReadAmount) ||
  (b?.lastChat?.dtMill ?? 0) - (a?.lastChat?.dtMill ?? 0);

/**
 * A conversation that ends with a refused invitation gets no dot, even while it counts as unread.
 */
const hasNews = ({ unReadAmount, lastChat }: PrivateChatEntry): boolean =>
  !!unReadAmount && !(lastChat && isRefusedInvitation(lastChat));

/** The private channel of the chat. */
export class PrivateTalks {
  singleType: PrivateChatMode = DEFAULT;
  friendInfoList: FriendEntry[] = [];
  /** Whose conversation is open. */
  singleFriendInfo: FriendEntry | null = null;
  readonly #list: XScrollView;

  constructor(
    private readonly view: ChatView,
    scroll: ScrollView,
  ) {
    this.#list = new XScrollView(scroll);
  }

  get #talks(): PrivateChatEntry[] {
    return playerData.chatData.priveChatInfoList;
  }

  /**
   * 0 unless a conversation is open. The mode has to be asked too, since singleFriendInfo keeps
   * the last partner when the friends are shown.
   */
  get partnerId(): number {
    return this.singleType === FRIEND_CHAT ? (this.singleFriendInfo?.showInfo?.id ?? 0) : 0;
  }

  get title(): string {
    return titles[this.singleType] ?? plainText(this.singleFriendInfo?.showInfo?.name ?? '');
  }

  #find(partnerId: number | undefined): PrivateChatEntry | undefined {
    return this.#talks.find(({ targetInfo }) => targetInfo?.id === partnerId);
  }

  /** All conversations anew. */
  async showTalks(): Promise<void> {
    this.singleType = DEFAULT;
    this.singleFriendInfo = null;
    this.view.updateSingleStatue();
    await this.flushPriveChatView();
  }

  /**
   * Also runs while another channel is open: the buttons are then redrawn for their red dot, and
   * the list is left alone. With a conversation open, neither list is drawn.
   */
  async flushPriveChatView(): Promise<void> {
    await playerData.chatData.requstPriveChatData();
    if (!this.view.valid) return;
    this.view.createChannelBtn();
    if (this.view.curChannel !== ChannelType.SINGLE) return;
    CCLog('获取私聊记录:', this.#talks.length);
    this.#updateFriendShow();
  }

  /**
   * Draws twice, first the friends known from before, then those just fetched, unless the player
   * has left the list meanwhile.
   */
  async showFriends(): Promise<void> {
    this.singleType = FRIEND;
    this.view.updateSingleStatue();
    this.#updateFriendShow();
    await playerData.friendData.fetch();
    this.friendInfoList = playerData.friendData.data?.list ?? [];
    if (this.view.valid && this.singleType === FRIEND) this.#updateFriendShow();
  }

  #updateFriendShow(): void {
    if (this.singleType === FRIEND) this.#drawFriends();
    if (this.singleType === DEFAULT) this.#drawTalks();
  }

  #drawTalks(): void {
    // A copy, because sort would reorder the list that chatData owns.
    const talks = [...this.#talks].sort(unreadFirst);
    this.view.showEmpty(talks.length === 0, '还没有聊天记录');
    this.#list.showRows(talks, this.view.friendChatItem, TalkItem, (row, talk) => {
      row.init(talk, () => this.onClickFriendChat({ showInfo: talk.targetInfo }));
      row.setRedPoint(hasNews(talk));
    });
  }

  #drawFriends(): void {
    const talkOf = ({ showInfo }: FriendEntry) => this.#find(showInfo?.id);
    const friends = [...this.friendInfoList].sort((a, b) => unreadFirst(talkOf(a), talkOf(b)));
    // Until the friends have arrived once, an empty list does not prove that there are none, so
    // the tip waits.
    const isKnown = playerData.friendData.data !== null;
    this.view.showEmpty(isKnown && friends.length === 0, '还没有好友');
    this.#list.showRows(friends, this.view.friendItem, ChatFriendItem, (row, friend) => {
      row.init(friend, () => this.onClickFriendChat(friend));
      row.setRedPoint(!!talkOf(friend)?.unReadAmount);
    });
  }

  /** Only reading the messages tells the server that they have been read. */
  onClickFriendChat(friend: FriendEntry): void {
    const partnerId = friend.showInfo?.id ?? 0;
    this.singleType = FRIEND_CHAT;
    this.singleFriendInfo = friend;
    this.view.messages.clear();
    this.view.updateSingleStatue();
    const isLatest = this.view.beginLoad();
    gameApi.chatApi.getChatRecord(ChannelType.SINGLE, partnerId, ({ code, data }) => {
      // Going back to a list starts no new load, so isLatest alone would let these messages
      // through; the partner is then 0 and stops them.
      if (code !== MsgCode.OK || !isLatest() || this.partnerId !== partnerId) return;
      const records = (data.records ?? []).sort((a, b) => (a.dtMill ?? 0) - (b.dtMill ?? 0));
      this.view.messages.updateChatInfoList(ChatData.filterChatMsg(records));
      this.view.showEmpty(this.view.messages.isEmpty, '打个招呼吧');
      this.#markRead(partnerId);
    });
  }

  #markRead(partnerId: number): void {
    const talk = playerData.chatData.priveChatInfoList.find(({ targetInfo }) => targetInfo?.id === partnerId);
    if (talk) talk.unReadAmount = 0;
    tellRed(RedPointType.privateChat);
  }

  /** Somebody has written while the conversation is open. */
  confirmRead(): void {
    const { partnerId } = this;
    // The messages in the answer go unused. The partner is noted beforehand, so that the right
    // conversation is marked even if another one has been opened by then.
    gameApi.chatApi.getChatRecord(ChannelType.SINGLE, partnerId, () => this.#markRead(partnerId));
  }
}
