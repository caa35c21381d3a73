/*
 * Keeps the player's chat state and decides which messages and channels he gets. Messages go
 * through `isForPlayer`, which first drops refused team invitations and then judges a few kinds of
 * card by guild post or server. Ordinary channels open by the `conditions` table, team channels by
 * membership. `openChannelList` is a snapshot: it is right only after `getOpenChannel` has run, so
 * callers refresh it before reading.
 */
import type { ChatRecord, PrivateChatEntry } from '#messages/records/chat';
import type { RedPacketRecord } from '#messages/records/red-packet';
import { gameApi, MsgCode } from '#startup/game-api';
import { cardOf } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { CommonTeamType } from '#state/public-def/cross-server';
import { Functions } from '#state/public-def/functions';
import { __GuildPosType } from '#state/public-def/guild';
import { PlayerDetailExtendKey } from '#state/public-def/players';
import { entranceOf } from '#state/slots/entrances';
import { sysData } from '#state/sys-data';
import { getLocalStorage, getSecond, isSameServer, setLocalStorage } from '#state/utils';
import { isTeamChannel, teamKindOf } from './channels';
import type { ChatSystemService } from './chat-system-service';
import { isShownAtHome } from './home-channels';

declare module '#state/player-data' {
  interface PlayerData {
    chatData: ChatData;
  }
}

/**
 * Gives back a function, so that the unlock is looked up at every check and not once at load.
 */
const isOpen = (id: number) => () => sysData.sysFuncOpen.IsOpenFunction(id);

/** Channels that the player has to reach. */
const conditions: Readonly<Partial<Record<number, () => boolean>>> = {
  [ChannelType.WORLD]: isOpen(Functions.WORLD_CHAT),
  [ChannelType.CROSS]: isOpen(Functions.CROSS_CHAT),
  [ChannelType.SINGLE]: isOpen(Functions.PRIVATE_CHAT),
  [ChannelType.TEAM]: isOpen(Functions.TEAM_CHAT),
  // An entrance that does not say whether it is shown keeps the channel closed.
  [ChannelType.TEAM_CHALLENGE]: () => entranceOf(Functions.CROSS_TEAM_CHALLENGE).isShown?.(false) ?? false,
};

/** Of the mail table: how the guild's war goes, for its leaders alone. */
const LEADERS_NOTICE = 1609;

/** Statuses of red packets that the player can do something with. */
const WAITING: readonly number[] = [1, 3];

/**
 * The player's id is part of the key, so several players on one device keep separate times. It is
 * read at each use.
 */
const visitKey = () => `priveChatTime_${playerData.getPlayerId()}`;

export class ChatData {
  static readonly teamMsgTypeList: readonly number[] = [
    ChatMsgType.COPY_INVITE,
    ChatMsgType.FISHING,
    ChatMsgType.TEAM_CHALLENGE,
  ];

  /** The messages that may be shown to the player. */
  static filterChatMsg(records: ChatRecord[]): ChatRecord[];
  /**
   * A missing list stays missing instead of becoming an empty one.
   */
  static filterChatMsg(records: ChatRecord[] | undefined): ChatRecord[] | undefined;
  static filterChatMsg(records: ChatRecord[] | undefined): ChatRecord[] | undefined {
    return records?.filter(isForPlayer);
  }

  priveChatInfoList: PrivateChatEntry[] = [];
  openChannelList: number[] = [];
  /** Server seconds. */
  lastShareChatDt = 0;
  lastGuildInvateDt = 0;
  chatSystemService: ChatSystemService | null = null;

  /**
   * A failed request leaves the old list in place; a good reply without a list empties it.
   */
  async requstPriveChatData(): Promise<void> {
    const { code, data } = await gameApi.chatApi.getPrivateChat();
    if (code === MsgCode.OK) this.priveChatInfoList = data.list ?? [];
  }

  /** Whether somebody has written to the player and was not read. */
  checkPriveChatRedPoint(): boolean {
    // Only the last message is looked at: three unread ones that end in a refused invitation raise
    // no red point.
    return this.priveChatInfoList.some(
      ({ unReadAmount = 0, lastChat }) => unReadAmount > 0 && !(lastChat && isRefusedInvitation(lastChat)),
    );
  }

  getLastPriveChatTime(): number {
    // A missing or unreadable entry gives `NaN`, and so 0.
    return Number.parseInt(getLocalStorage(visitKey()), 10) || 0;
  }

  setLastProveChatTime(): void {
    setLocalStorage(visitKey(), String(getSecond()));
  }

  async checkRedPacketRedTitle(): Promise<boolean> {
    const packets = await gameApi.chatApi.onReqRedPacketData();
    // Without an answer `findByType` finds nothing, and the result is false.
    return WAITING.some(status => this.findByType(packets, status).length > 0);
  }

  findByType(packets: readonly RedPacketRecord[] | undefined, status: number): RedPacketRecord[] {
    return packets?.filter(packet => packet.status === status) ?? [];
  }

  getOpenChannel(): void {
    // A channel without a condition is open to everybody.
    this.openChannelList = Object.values(ChannelType).filter(channel => conditions[channel]?.() ?? true);
  }

  /** Some messages the player may not see, or does not want to. */
  isForPlayer(record: ChatRecord): boolean {
    return isForPlayer(record);
  }

  /** The player can leave channels out of what the home screen shows. */
  isShownAtHome(channel: number): boolean {
    return isShownAtHome(channel);
  }

  isOpenChannel(channel: number): boolean {
    // Refreshes the shared list as well, even when a team channel is asked for.
    this.getOpenChannel();
    if (isTeamChannel(channel)) return playerData.teamData.isInTeam(teamKindOf(channel));
    // `IN_TEAM` has no condition and would pass by the list, so it is shut out by name. Real team
    // channels lie above it and are settled before.
    return channel !== ChannelType.IN_TEAM && this.openChannelList.includes(channel);
  }
}

/** An invitation to a team, by somebody who cannot know that the player wants none. */
export function isRefusedInvitation({ content, toId }: ChatRecord): boolean {
  // No entry counts as 0, which refuses nothing.
  const refuses = Number(playerData.role.detailExtend?.[PlayerDetailExtendKey.teamReject] ?? 0) > 0;
  const kind = cardOf(content)?.type ?? 0;
  // The address is compared as well, so invitations that the player sends to others stay visible
  // to him.
  return refuses && toId === playerData.getPlayerId() && ChatData.teamMsgTypeList.includes(kind);
}

function isForPlayer(record: ChatRecord): boolean {
  if (isRefusedInvitation(record)) return false;
  const card = cardOf(record.content);
  // A message without a sender's server is compared as server 0.
  const isNear = isSameServer(record.showInfo?.serverId ?? 0);
  switch (card?.type) {
    case ChatMsgType.GVG_NOTICE: {
      const post = playerData.guild.getSelfPos?.();
      const isLeader = post === __GuildPosType.hz || post === __GuildPosType.fhz;
      // Leaders see every notice, the others all but 1609. Before a post is known the player
      // counts as no leader.
      return isLeader || card.gvgData?.msgId !== LEADERS_NOTICE;
    }
    case ChatMsgType.TEAM_CHALLENGE:
      // Only the `TeamChallenge` type is bound to the server; cards of other team types, or of
      // none, pass from anywhere.
      return isNear || card.teamData?.teamType !== CommonTeamType.TeamChallenge;
    case ChatMsgType.GUILD_INVATE:
      return isNear;
    default:
      return true;
  }
}
