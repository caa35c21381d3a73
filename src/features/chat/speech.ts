import type { EditBox } from '#engine/ui/edit-box';
import { CCWarn } from '#startup/cc-log';
import { ErrorCodes } from '#startup/error-utils';
import { gameApi, MsgCode } from '#startup/game-api';
import { faceText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { ChannelType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { checkedText } from '#ui/common/chat/checked-text';
import { viewManage } from '#ui/views/view-manage';
import { isTeamChannel, teamKindOf } from './channels';
import { ownLine } from './own-line';
import type { ChatView } from './screen/chat-view';
import { captionOf, type Share, shareFault } from './share-rules';
import { shares } from './shares';

/** Seconds between two messages, and between two in the same channel. */
const PAUSE = 1;
const CHANNEL_PAUSE = 3;

const HINT = '请输入聊天内容';

/** What the player himself says in the open channel: texts, faces, his voice, and cards that he was asked to share. */
export class Speech {
  #share: Share | null = null;
  /** Server seconds at which he last said something, by channel; 0 for any. */
  readonly #lastChannelChatDtMap = new Map<number, number>();

  constructor(
    private readonly view: ChatView,
    private readonly editBox: EditBox,
  ) {
    editBox.node.on('text-entered', () => this.send());
  }

  get shareMode(): boolean {
    return this.#share !== null;
  }

  /** Whether what he shares may go to the channel. */
  canShareIn(channel: number): boolean {
    return this.#share !== null && !shareFault(this.#share, channel);
  }

  /** From now on the button sends this card, until it has. */
  share(share: Share | null): void {
    this.#share = share;
    this.editBox.placeholder = share ? `分享【${captionOf(share.shareMsgType)}】到当前频道` : HINT;
  }

  mayNotSpeakYet(): boolean {
    const since = (time = 0) => getSecond() - time;
    const last = Math.max(this.#lastChannelChatDtMap.get(0) ?? 0, playerData.chatData.lastShareChatDt);
    const isTooSoon =
      since(last) < PAUSE || since(this.#lastChannelChatDtMap.get(this.view.curChannel)) < CHANNEL_PAUSE;
    if (isTooSoon) viewManage.showTips('发言CD中');
    return isTooSoon;
  }

  #noteSaid(): void {
    for (const channel of [0, this.view.curChannel]) this.#lastChannelChatDtMap.set(channel, getSecond());
  }

  async send(): Promise<void> {
    if (this.mayNotSpeakYet()) return;
    if (this.#share) {
      this.#onSendShareChat(this.#share);
      return;
    }
    const { text } = this.editBox;
    const { curChannel: channel, partnerId } = this.view;
    if (text.trim() === '') {
      viewManage.showTips(HINT);
      return;
    }
    this.#noteSaid();
    const checked = await checkedText(text);
    // Nobody but those for whom it was written may read it.
    if (!this.view.valid || channel !== this.view.curChannel || partnerId !== this.view.partnerId) return;
    this.editBox.text = '';
    void this.say(checked);
  }

  /** False while it is too soon. */
  sendFace(face: number): boolean {
    if (this.mayNotSpeakYet()) return false;
    this.#noteSaid();
    void this.say(faceText(face));
    return true;
  }

  sendVoice(voice: string): void {
    this.#noteSaid();
    void this.say('', voice);
  }

  /** Either a text or a voice. */
  async say(content: string, voice = ''): Promise<void> {
    if (content.trim() === '' && !voice) {
      viewManage.showTips(HINT);
      return;
    }
    const { curChannel: type, partnerId } = this.view;
    if (!this.#show(content, voice)) return;
    if (isTeamChannel(type)) {
      void playerData.teamData.sendTeamBroadcast(teamKindOf(type), content, voice);
      return;
    }
    const { code, data, msg } = await gameApi.chatApi.chat(type, content, partnerId, voice);
    if (code === MsgCode.OK) return;
    if (data?.errorCode === ErrorCodes.blocked) viewManage.showTips('你已被拉黑');
    CCWarn('发送聊天错误:', msg);
  }

  /** The player sees his own words at once. False where there is nobody to hear them. */
  #show(content: string, voice = ''): boolean {
    const { curChannel: type, partnerId: toId } = this.view;
    if (type === ChannelType.SINGLE && toId === 0) return false;
    this.view.append(ownLine(type, content, voice, toId));
    return true;
  }

  #onSendShareChat(share: Share): void {
    const { curChannel: channel, partnerId } = this.view;
    const fault = shareFault(share, channel);
    if (fault) viewManage.showTips(fault);
    if (fault || (channel === ChannelType.SINGLE && partnerId === 0)) return;
    this.editBox.text = '';
    const send = shares[share.shareMsgType] as (...given: unknown[]) => string;
    const card = send(sysData.sysChat, share.shareData, channel, partnerId, share.shareSuccessCallback);
    if (card) this.#show(card);
    this.share(null);
  }
}
