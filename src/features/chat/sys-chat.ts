/*
 * Holds the lookup tables of the chat and posts cards, the messages in which features share
 * something, to a channel. The lookups read row lists taken once from the configuration and change
 * nothing. A card leaves in one of two ways: either a feature names channel and target, and a
 * method wraps the data with cardText and hands it to the module's send, or the chat view is
 * opened with the card pending and the player sends it from there. The time stamps set on the way
 * lie in playerData.chatData, outside this class.
 */
import type { HolyEquip } from '#messages/records/holy-equip';
import { gameApi, MsgCode } from '#startup/game-api';
import { type CardData, cardText } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { type BuyShareType, ChannelType, ChatMsgType } from '#state/public-def/chat';
import type { Configuration } from '#state/tables/configuration';
import { getSecond } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { isTeamChannel, teamKindOf } from './channels';
import type { ChannelRow, FaceRow, FaceType, SystemTipRow } from './rows';
import type { ShareData, SharedKind } from './shares';

/**
 * Adds only the type of sysData.sysChat; no instance is made here.
 */
declare module '#state/sys-data' {
  interface SysData {
    sysChat: SysChat;
  }
}

/** Seconds between two calls for new members of the guild. */
const GUILD_PAUSE = 60;

type Shared = (() => void) | undefined;

/** The tables of the chat, and the cards that features post into it. */
export class SysChat {
  readonly chatChannelRefs: readonly ChannelRow[];
  readonly expressionStoreRefs: readonly FaceRow[];
  readonly chatSensitiveRefs: readonly object[];
  readonly chatSystemRefs: readonly SystemTipRow[];
  /** Order of the buttons. */
  readonly channelWeight: Readonly<Partial<Record<number, number>>> = {
    [ChannelType.CROSS]: 0,
    [ChannelType.SINGLE]: 10,
    [ChannelType.FAMILY]: 20,
    [ChannelType.NEWS]: 30,
    [ChannelType.TEAM]: 40,
    [ChannelType.SYSTEM]: 50,
  };
  /** By the kind of team, from 1 up. */
  readonly inTeamChannelName = ['钓鱼队伍', '副本队伍', '极限挑战队伍', '打牌队伍', '极限挑战队伍'] as const;

  constructor(tables: Configuration) {
    this.chatChannelRefs = tables.messageRef;
    this.expressionStoreRefs = tables.expressionStoreRef;
    this.chatSensitiveRefs = tables.chatChannelRefs ?? [];
    this.chatSystemRefs = tables.systemChannelRef;
  }

  /**
   * Team channels are looked up by kind and the others by row id. Kinds start at 1, so kind 2
   * reads index 1, '副本队伍'. A kind beyond the names falls back to '队伍', an id without a row to
   * '系统'.
   */
  getChannelName(channel: number): string {
    if (isTeamChannel(channel)) return this.inTeamChannelName[teamKindOf(channel) - 1] ?? '队伍';
    return this.chatChannelRefs.find(({ id }) => id === channel)?.name ?? '系统';
  }

  getFaceRefs(type: number): FaceRow[] {
    return this.expressionStoreRefs.filter(face => face.type === type);
  }

  getFaceType(faceId: number): FaceType | undefined {
    return this.#face(faceId)?.type;
  }

  /**
   * An unknown id gives an empty string here, but undefined in getFaceType.
   */
  getFaceUrl(faceId: number): string {
    return this.#face(faceId)?.picture ?? '';
  }

  #face(faceId: number): FaceRow | undefined {
    return this.expressionStoreRefs.find(({ id }) => id === faceId);
  }

  /** Counts in half-width letters, as wide as the text is. */
  limitText(text: string, maxLength: number, hasEllipsis: boolean): string {
    let length = 0;
    // Spreading splits by code point, so a surrogate pair is one letter of width 2 and is not cut
    // in half.
    const letters = [...text];
    // Finds the first letter that no longer fits. With a limit of 5, '钓鱼ab' adds up to 2, 4, 5 and
    // 6, so end is 3 and '钓鱼a' remains.
    const end = letters.findIndex(letter => {
      length += letter.charCodeAt(0) > 0xff ? 2 : 1;
      return length > maxLength;
    });
    // -1 means that everything fitted, and the text comes back as it was. The dots are put on top
    // of the limit, so a shortened text can be up to 3 wider than maxLength.
    return end < 0 ? text : letters.slice(0, end).join('') + (hasEllipsis ? '...' : '');
  }

  /** The player chooses who gets the card. `shared` runs once the server has it. */
  openShareModeChatView<Kind extends SharedKind>(
    kind: Kind,
    data: ShareData[Kind],
    channel?: number,
    shared?: () => void,
  ): void {
    // The view is at hand only inside this callback, so a caller learns of the sending through
    // `shared` and not from the return. The card is handed over before initView opens the channel.
    viewManage.shortLoad(DRD.viewObject.chatView, view => {
      view.show();
      view.speech.share({ shareMsgType: kind, shareData: data, shareSuccessCallback: shared });
      view.initView(channel);
    });
  }

  // Each sends a card and answers its text, or nothing when none was sent. `target` is 0 but in private chat.

  shareFightChat(
    dtMill: number,
    targetId: number,
    expireTime: number,
    battleType: number,
    channel: number,
    target: number,
  ): string {
    const data = { dtMill, targetId, expireTime, battleType };
    return send(channel, target, cardText(ChatMsgType.BATTLE, { data }));
  }

  /** `mount` names the one on the practice ground, where the help is wanted there. */
  shareAskForHelp(
    helpType: number,
    expireTime: number,
    channel: number,
    target: number,
    mount: { mountId?: number; mountUid?: number } = {},
  ): string {
    // Without a mount the spread adds no keys, so the card then carries neither mountId nor
    // mountUid.
    const data = { helpType, expireTime, ...mount };
    return send(channel, target, cardText(ChatMsgType.ASK_HELP, { data }));
  }

  sendCopyTeamInviteMsg(
    channel: number,
    target: number,
    data: CardData<typeof ChatMsgType.COPY_INVITE>,
    shared?: Shared,
  ): string {
    return send(channel, target, cardText(ChatMsgType.COPY_INVITE, { data }), shared);
  }

  sendSolutionMsg(ids: number[], name: string, soluType: number, channel: number, target: number): string {
    return send(channel, target, cardText(ChatMsgType.SOLUTION, { data: { ids, name, soluType } }));
  }

  sendHolyEquipMsd(data: HolyEquip, channel: number, target: number): string {
    return send(channel, target, cardText(ChatMsgType.HOLY_EQUIP, { data }));
  }

  sendGuildAssistMsg(
    channel: number,
    target: number,
    data: CardData<typeof ChatMsgType.GUILD_ASSIST>,
  ): string {
    return send(channel, target, cardText(ChatMsgType.GUILD_ASSIST, { data }));
  }

  sendFishingInviteMsg(
    channel: number,
    target: number,
    fishingData: ShareData[typeof ChatMsgType.FISHING]['data'],
    shared?: Shared,
  ): string {
    // This body lies under fishingData and not under data as in most cards, so whoever reads the
    // card must use the same key.
    return send(channel, target, cardText(ChatMsgType.FISHING, { fishingData }), shared);
  }

  sendFishingShareMsg(
    channel: number,
    target: number,
    data: CardData<typeof ChatMsgType.FISHING_SHARE>,
  ): string {
    return send(channel, target, cardText(ChatMsgType.FISHING_SHARE, { data }));
  }

  sendTeamChallengeInviteMsg(
    channel: number,
    target: number,
    card: ShareData[typeof ChatMsgType.TEAM_CHALLENGE],
  ): string {
    return send(channel, target, cardText(ChatMsgType.TEAM_CHALLENGE, card));
  }

  sendGuildInviteMsg(
    channel: number,
    target: number,
    data: CardData<typeof ChatMsgType.GUILD_INVATE>,
  ): string {
    const { chatData } = playerData;
    // After an invitation at second 1000, one at 1059 gets the tip and an empty string, while one
    // at 1060 goes out.
    if (getSecond() - chatData.lastGuildInvateDt < GUILD_PAUSE) {
      viewManage.showTips('招募过于频繁，请稍后再试');
      return '';
    }
    // Stamped before the server answers, so a refused invitation starts the pause as well.
    chatData.lastGuildInvateDt = getSecond();
    return send(channel, target, cardText(ChatMsgType.GUILD_INVATE, { data }));
  }

  sendSoulSpriteMsg(channel: number, target: number, data: CardData<typeof ChatMsgType.SOUL_SPRITE>): string {
    return send(channel, target, cardText(ChatMsgType.SOUL_SPRITE, { data }));
  }

  /** Everybody hears of the purchase among the news; the server adds who it was. */
  sendBuyMsg(buyData: { type: BuyShareType; id: number; extData?: number }): string {
    return send(ChannelType.NEWS, 0, cardText(ChatMsgType.BUY, { buyData }));
  }
}

/**
 * The common last step of the methods that post directly. It returns the card at once without
 * waiting for the answer, so a returned text does not prove that the server took it; only `shared`
 * tells that.
 */
function send(channel: number, target: number, card: string, shared?: () => void): string {
  playerData.chatData.lastShareChatDt = getSecond();
  gameApi.chatApi.chat(channel, card, target, '', ({ code }) => {
    if (code === MsgCode.OK) shared?.();
  });
  return card;
}
