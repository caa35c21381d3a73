import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { EditBox } from '#engine/ui/edit-box';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Widget } from '#engine/ui/widget';
import { host } from '#host/current';
import type { ChatRecord } from '#messages/records/chat';
import type { PlayerShow } from '#messages/records/player-show';
import type { RedPacketRecord } from '#messages/records/red-packet';
import { CCLog } from '#startup/cc-log';
import { ErrorCodes } from '#startup/error-utils';
import { gameApi, MsgCode } from '#startup/game-api';
import { cardOf, cardText } from '#state/chat-cards';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import type { RedPointNotice } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { SharedFights } from '../cards/shared-fights';
import { channelEntries, isTeamChannel } from '../channels';
import { ChatData } from '../chat-data';
import { HoldToTalk } from '../hold-to-talk';
import { PrivateChatMode, PrivateTalks } from '../private-talks';
import { Speech } from '../speech';
import { VoicePlayer } from '../voice-player';
import { ChannelButton } from './channel-button';
import { FacePicker } from './face-picker';
import { MessageList } from './message-list';

const { WORLD, SINGLE, FAMILY, NEWS, CROSS, SYSTEM, TEAM } = ChannelType;

/** What the player can say something with: a text, or his voice. Where he has nothing to say, a tip may tell why. */
export const ChatInputMode = { CHAT: 0, SPEAK: 1, NO_CHAT: 2, EMPTY: 3 } as const;
export type ChatInputMode = (typeof ChatInputMode)[keyof typeof ChatInputMode];

/** Height of the window with all its messages, and with the game above it. */
const TALL = 1200;
const LOW = 760;
/** Of the arrow in the tab. */
const DOWN = -90;
/** Of the tab above the window and of what must not be covered. */
const ABOVE = 100;

/** Between the buttons of the channels. */
const BUTTON_GAP = 14;

/** A red packet that nobody can open any more. */
const GONE = 2;

const teamEvents = [
  'CommonTeamOnCreate',
  'CommonTeamMemberEnter',
  'CommonTeamMemberExit',
  'CommonTeamOnRelease',
] as const;

/** There the game speaks, and nobody else. */
const isReadOnly = (channel: number) => channel === NEWS || channel === SYSTEM;

const hasGuild = () => !!playerData.guild.isguild.guildId;

/** All that players say to each other, by channels. */
export class ChatView extends ViewObject {
  content = ref(Node);
  arrow = ref(Node);
  channelContent = ref(RowList);
  channels = ref(ScrollView);
  scrollViewChat = ref(ScrollView);
  scrollViewSingle = ref(ScrollView);
  chatItemLeft = ref(Prefab);
  chatItemRight = ref(Prefab);
  chatTimeItem = ref(Prefab);
  friendChatItem = ref(Prefab);
  friendItem = ref(Prefab);
  cardPrefabs = refs(Prefab);
  singleTopNode = ref(Node);
  singleTitleLab = ref(Label);
  /** Leads to the friends, or back to the conversations. */
  friendBtn = ref(Label);
  empty = ref(Node);
  emptyText = ref(Label);
  chatNode = ref(Node);
  editBox = ref(EditBox);
  /** Text, faces and the button that sends them. */
  typing = ref(Node);
  /** Switches between text and voice. */
  speakKeyImg = ref(Node);
  speakImg = ref(Node);
  keyImg = ref(Node);
  speakBtn = ref(Node);
  /** Shows while the player is recorded. */
  speakNotifications = ref(Node);
  speakTime = ref(Label);
  tipNode = ref(Node);
  tipText = ref(Label);
  faces = ref(FacePicker);
  redPacketTitle = ref(Node);

  /** 0 until the window has been filled. */
  curChannel = 0;
  /** Fights whose cards have been shown. */
  fights = new SharedFights();
  messages!: MessageList;
  talks!: PrivateTalks;
  speech!: Speech;
  voices = new VoicePlayer();
  #holdToTalk!: HoldToTalk;
  /** Rather than writing. */
  #speaks = false;
  /** He has put away what he writes with. */
  #isHidden = false;
  #isTall = true;
  #loads = 0;
  #refreshed: Promise<ChatRecord[]> = Promise.resolve([]);

  /** Of the open conversation; 0 in all other channels. */
  get partnerId(): number {
    return this.curChannel === SINGLE ? this.talks.partnerId : 0;
  }

  get rightDownType(): ChatInputMode {
    if (this.#isHidden) return ChatInputMode.EMPTY;
    if (isReadOnly(this.curChannel)) return ChatInputMode.NO_CHAT;
    if (this.curChannel === SINGLE && this.talks.singleType !== PrivateChatMode.FRIEND_CHAT)
      return ChatInputMode.EMPTY;
    return this.#speaks ? ChatInputMode.SPEAK : ChatInputMode.CHAT;
  }

  override getViewName(): string {
    return 'ChatView';
  }

  override onLoad(): void {
    this.messages = new MessageList(this, this.scrollViewChat);
    this.talks = new PrivateTalks(this, this.scrollViewSingle);
    this.speech = new Speech(this, this.editBox);
    this.#holdToTalk = new HoldToTalk(this, this.speakBtn, this.speakTime);
    void this.#offerVoice();
    this.faces.choose = face => {
      if (this.speech.sendFace(face)) this.#hideFaces();
    };
    const on = overallEventTarget.onFor(this);
    on('ChatUpdate', record => void this.onChatUpdate(record));
    on('ChatRefused', message => {
      if (message.type === this.curChannel) this.messages.markUnsent(message);
    });
    on('UpdateRedPoint', this.updateRedPoint);
    for (const event of ['AddBlack', 'ReflushChat'] as const) on(event, this.#reload);
    for (const event of teamEvents) on(event, this.#teamChanged);
    // Also after a broken connection, with what was said meanwhile.
    on('CommonTeamLeaderChange', () => isTeamChannel(this.curChannel) && this.#reload());
  }

  override start(): void {
    this.#stretch();
    // Whoever opens the window for a purpose has said so.
    if (this.curChannel === 0) this.initView();
  }

  override lateUpdate(): void {
    this.messages.step();
    this.voices.step();
  }

  override onDestroy(): void {
    this.#silence();
    tellRed(RedPointType.privateChat);
  }

  /** In a channel, or where there is something new. With a partner, the conversation with him opens. */
  initView(channel?: number, partner?: { showInfo?: PlayerShow }): void {
    this.faces.initFaceTag();
    this.updateChannel(channel ?? this.#usualChannel(), partner);
    if (this.curChannel === 0) this.updateChannel(NEWS);
    if (this.curChannel !== SINGLE) void this.talks.flushPriveChatView();
    this.#showRedPackets();
  }

  #usualChannel(): number {
    if (this.speech.shareMode && hasGuild()) return FAMILY;
    if (this.speech.shareMode) return this.speech.canShareIn(TEAM) ? TEAM : WORLD;
    const { sysFuncOpen } = sysData;
    const { type = 0 } = playerData.chatInfoFirst ?? {};
    if (type && playerData.chatData.isOpenChannel(type) && (type !== FAMILY || hasGuild())) return type;
    if (sysFuncOpen.IsOpenFunction(Functions.WORLD_CHAT)) return WORLD;
    return sysFuncOpen.IsOpenFunction(Functions.CROSS_CHAT) ? CROSS : NEWS;
  }

  // Channels

  createChannelBtn(): void {
    this.channelContent.showRows(channelEntries(), ChannelButton, (button, entry) => {
      const isRed = entry.channel === SINGLE && playerData.chatData.checkPriveChatRedPoint();
      const isCurrent = entry.channel === this.curChannel;
      button.init(entry, isCurrent, isRed, () => this.updateChannel(entry.channel));
    });
  }

  /** The button of the open channel comes into sight. */
  #centreChannel(): void {
    const index = channelEntries().findIndex(({ channel }) => channel === this.curChannel);
    const { content, node } = this.channels;
    const button = content.children[index];
    if (!button) return;
    const y = index * (button.height + BUTTON_GAP) - (node.height - button.height) / 2;
    this.channels.scrollToOffset({ x: 0, y: Math.max(0, y) }, 0.1);
  }

  updateChannel(channel: number, partner?: { showInfo?: PlayerShow }, force = false): void {
    const { sysFuncOpen } = sysData;
    if (channel === this.curChannel && !partner && !force) return;
    if (channel === FAMILY && !hasGuild()) {
      this.viewManage.showTips('加入公会才可查看公会频道');
      return;
    }
    if (channel === CROSS && !sysFuncOpen.IsOpenFunction(Functions.CROSS_CHAT)) {
      this.viewManage.showTips(sysFuncOpen.getFuncOpenCfg(Functions.CROSS_CHAT)?.openTips ?? '');
      return;
    }
    const previous = this.curChannel;
    this.curChannel = channel;
    this.#refreshed = Promise.resolve([]);
    this.messages.clear();
    this.createChannelBtn();
    this.#centreChannel();
    this.talks.singleType = PrivateChatMode.DEFAULT;
    this.updateSingleStatue();
    this.showEmpty(false);
    if (channel === SINGLE) {
      this.beginLoad();
      playerData.chatData.setLastProveChatTime();
      void this.talks.showTalks();
      if (partner) this.talks.onClickFriendChat(partner);
      return;
    }
    const isLatest = this.beginLoad();
    gameApi.chatApi.getChatRecord(channel, 0, ({ code, data }) => {
      if (!isLatest()) return;
      if (code === MsgCode.OK) void this.#show(data.records ?? [], isLatest);
      else this.#refused(data?.errorCode, previous);
    });
  }

  #refused(errorCode: number | undefined, previous: number): void {
    CCLog('获取聊天数据错误:', errorCode);
    if (errorCode !== ErrorCodes.not_in_guild) return;
    this.viewManage.showTips('还未加入公会');
    this.updateChannel(previous || NEWS, undefined, true);
  }

  /** Whoever changes tabs quickly has several loads on their way, of which only the latest counts. */
  beginLoad(): () => boolean {
    const load = ++this.#loads;
    return () => this.valid && load === this.#loads;
  }

  async #show(records: ChatRecord[], isLatest: () => boolean): Promise<void> {
    const channel = this.curChannel;
    const shown = await this.#refreshPackets(ChatData.filterChatMsg(records));
    if (!isLatest()) return;
    this.messages.updateChatInfoList(shown.sort((a, b) => (a.dtMill ?? 0) - (b.dtMill ?? 0)));
    this.showEmpty(this.messages.isEmpty, isReadOnly(channel) ? '还没有消息' : '还没有人说话');
  }

  #reload = (): void => {
    // Some may be unknown only because the connection was lost.
    this.fights = new SharedFights();
    const partner = this.talks.singleFriendInfo;
    const isTalking = this.talks.singleType === PrivateChatMode.FRIEND_CHAT && partner;
    if (isTalking) this.talks.onClickFriendChat(partner);
    else if (this.curChannel) this.updateChannel(this.curChannel, undefined, true);
  };

  #teamChanged = (): void => {
    if (this.curChannel === 0) return;
    if (isTeamChannel(this.curChannel) && !playerData.chatData.isOpenChannel(this.curChannel))
      this.updateChannel(this.#usualChannel());
    else this.createChannelBtn();
  };

  showEmpty(isEmpty: boolean, text = ''): void {
    this.empty.active = isEmpty;
    this.emptyText.text = text;
  }

  // What arrives

  /** Also while a fight or another screen hides the chat: the player comes back to it. */
  async onChatUpdate(record: ChatRecord): Promise<void> {
    const { type = 0, fromId } = record;
    // The player's own words stand there since he has sent them.
    const isOwn = fromId === playerData.getPlayerId();
    if (this.curChannel === 0 || isOwn || ChatData.filterChatMsg([record]).length === 0) return;
    if (type === SINGLE) {
      const isFromPartner = this.curChannel === SINGLE && fromId === this.partnerId;
      if (isFromPartner) this.talks.confirmRead();
      else await this.talks.flushPriveChatView();
      if (!isFromPartner) return;
    }
    if (type !== this.curChannel) return;
    const [shown] = await this.#refreshPackets([record]);
    if (!this.valid || type !== this.curChannel || !shown) return;
    this.append(shown);
  }

  /** Something new at the end of what is shown. */
  append(record: ChatRecord): void {
    this.showEmpty(false);
    this.messages.append(record);
  }

  /** Cards of red packets tell how the packets stand now. Nothing overtakes what is still being looked up. */
  #refreshPackets(records: ChatRecord[]): Promise<ChatRecord[]> {
    const refreshed = withPackets(records);
    this.#refreshed = this.#refreshed.then(() => refreshed);
    return this.#refreshed;
  }

  updateRedPoint = ({ type }: RedPointNotice): void => {
    if (type === RedPointType.privateChat) this.createChannelBtn();
    if (type === RedPointType.redpacket) this.#showRedPackets();
  };

  #showRedPackets(): void {
    void playerData.chatData.checkRedPacketRedTitle().then(isRed => {
      if (this.valid) showRedPoint(this.redPacketTitle, isRed);
    });
  }

  // Private conversations

  /** The bar over the list, and what the player can write with. */
  updateSingleStatue(): void {
    this.#silence();
    this.#isHidden = false;
    const { singleType, title } = this.talks;
    const isPrivate = this.curChannel === SINGLE;
    const isTalking = singleType === PrivateChatMode.FRIEND_CHAT;
    this.singleTopNode.active = isPrivate;
    this.singleTitleLab.text = title;
    this.friendBtn.text = singleType === PrivateChatMode.DEFAULT ? '好友' : '返回';
    this.scrollViewSingle.node.active = isPrivate && !isTalking;
    this.scrollViewChat.node.active = !isPrivate || isTalking;
    this.onRightDownStatue();
    if (isTalking) this.showEmpty(false);
  }

  onRightDownStatue(): void {
    const { CHAT, SPEAK, NO_CHAT } = ChatInputMode;
    const { rightDownType: mode } = this;
    this.tipNode.active = mode === NO_CHAT;
    this.tipText.text = `${this.curChannel === SYSTEM ? '系统' : '新闻'}频道不能发言，请切换至其他频道`;
    this.chatNode.active = mode === CHAT || mode === SPEAK;
    this.typing.active = this.speakImg.active = mode !== SPEAK;
    this.speakBtn.active = this.keyImg.active = mode === SPEAK;
    this.faces.node.active = false;
  }

  // Voice messages

  async #offerVoice(): Promise<void> {
    const isOffered = await host.recorder?.isOffered();
    if (this.valid && isOffered) this.speakKeyImg.active = true;
  }

  /** The first time, the player is asked for his microphone. */
  async #switchInput(): Promise<void> {
    const speaks = !this.#speaks;
    if (speaks) {
      const { ok } = await host.recorder!.allow();
      if (!this.valid) return;
      if (!ok) {
        this.speakKeyImg.active = false;
        this.viewManage.showTips('无法使用麦克风');
        return;
      }
    }
    this.#speaks = speaks;
    this.onRightDownStatue();
  }

  /** What is said in a channel or a conversation is neither heard nor recorded beyond it. */
  #silence(): void {
    this.voices.stop();
    this.#holdToTalk.cancel();
  }

  #turnPrivateList(): void {
    if (this.talks.singleType === PrivateChatMode.DEFAULT) void this.talks.showFriends();
    else void this.talks.showTalks();
  }

  // Buttons

  readonly #buttons: Readonly<Record<string, () => unknown>> = {
    1: () => this.#toggleHeight(),
    2: () => this.#open(DRD.viewObject.redPacketView),
    3: () => this.#open(DRD.viewObject.chatSet),
    4: () => this.close(),
    5: () => this.#switchInput(),
    6: () => this.speech.send(),
    7: () => this.#turnPrivateList(),
    8: () => this.#hideInput(),
    9: () => (this.faces.node.active ? this.#hideFaces() : this.faces.open()),
    10: () => this.#hideFaces(),
  };

  onClickBtn(_event: unknown, id: string): unknown {
    return this.#buttons[id]?.();
  }

  /** Until he opens a channel or a conversation. */
  #hideInput(): void {
    this.updateSingleStatue();
    this.#isHidden = true;
    this.onRightDownStatue();
  }

  #hideFaces(): void {
    this.faces.node.active = false;
  }

  #toggleHeight(): void {
    this.#isTall = !this.#isTall;
    this.#stretch();
  }

  /** As high as wanted, as far as the screen is. */
  #stretch(): void {
    const room = this.node.height;
    const top = Math.max(ABOVE, room - (this.#isTall ? TALL : LOW));
    Object.assign(this.content.getComponent(Widget)!, { top, bottom: 0 });
    this.arrow.angle = this.#isTall ? DOWN : -DOWN;
  }

  #open(path: 'view/redPacketView' | 'view/chatSet'): void {
    this.viewManage.open(path, (view: ViewObject & { init?(): void }) => view.init?.());
  }
}

async function withPackets(records: ChatRecord[]): Promise<ChatRecord[]> {
  const isPacket = ({ content }: ChatRecord) => cardOf(content)?.type === ChatMsgType.RED_PACKET;
  if (!records.some(isPacket)) return records;
  const packets = await gameApi.chatApi.onReqRedPacketData();
  // Without an answer nobody knows that they are gone.
  if (!packets) return records;
  return records.map(record => withPacket(record, packets));
}

function withPacket(record: ChatRecord, packets: readonly RedPacketRecord[]): ChatRecord {
  const card = cardOf(record.content);
  if (card?.type !== ChatMsgType.RED_PACKET || !card.redPacketData) return record;
  const listed = packets.find(({ id }) => id === card.redPacketData?.id);
  const news = listed ? { invalidDt: listed.invalidDt } : { status: GONE };
  const redPacketData = { ...card.redPacketData, ...news };
  return { ...record, content: cardText(ChatMsgType.RED_PACKET, { redPacketData }) };
}
