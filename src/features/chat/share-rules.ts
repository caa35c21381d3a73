/*
 * Decides whether a card may go to a channel and supplies the caption for its kind. `shareFault`
 * tests its rules in order and returns the message of the first one broken, so undefined means
 * that none objected.
 */
import { ChannelType, ChatBattleType, ChatMsgType } from '#state/public-def/chat';
import { CommonTeamType } from '#state/public-def/cross-server';
import { isTeamChannel } from './channels';
import type { ShareData, SharedKind } from './shares';

/**
 * With the default `Kind` the compiler does not tie the data to the message type, so whoever
 * builds a share must keep the two matching.
 */
export interface Share<Kind extends SharedKind = SharedKind> {
  shareMsgType: Kind;
  shareData: ShareData[Kind];
  shareSuccessCallback?: (() => void) | undefined;
}

const acrossServers: readonly number[] = [
  ChatMsgType.BATTLE,
  ChatMsgType.GUILD_INVATE,
  ChatMsgType.SOUL_SPRITE,
  ChatMsgType.FISHING_SHARE,
];
const ofTeams: readonly number[] = [ChatMsgType.COPY_INVITE, ChatMsgType.FISHING, ChatMsgType.TEAM_CHALLENGE];
const ofChallenges: readonly number[] = [ChannelType.TEAM_CHALLENGE, ChannelType.FAMILY];
const watchable: readonly unknown[] = [ChatBattleType.CROSS_ARENA, ChatBattleType.LEARN];

const msgShareText: Readonly<Record<SharedKind, string>> = {
  [ChatMsgType.BATTLE]: '战斗分享',
  [ChatMsgType.ASK_HELP]: '请求帮助',
  [ChatMsgType.COPY_INVITE]: '副本邀请',
  [ChatMsgType.SOLUTION]: '方案',
  [ChatMsgType.HOLY_EQUIP]: '神装分享',
  [ChatMsgType.GUILD_ASSIST]: '公会砍价邀请',
  [ChatMsgType.FISHING]: '钓鱼邀请',
  [ChatMsgType.TEAM_CHALLENGE]: '组队挑战邀请',
  [ChatMsgType.GUILD_INVATE]: '公会邀请',
  [ChatMsgType.SOUL_SPRITE]: '魂灵分享',
  [ChatMsgType.FISHING_SHARE]: '钓鱼分享',
};

export const captionOf = (kind: SharedKind): string => msgShareText[kind];

/** Why a card cannot go to a channel; nothing when it can. */
export function shareFault(
  { shareMsgType: kind, shareData: data }: Share,
  channel: number,
): string | undefined {
  const isCrossChallenge =
    kind === ChatMsgType.TEAM_CHALLENGE &&
    (data as ShareData[typeof ChatMsgType.TEAM_CHALLENGE]).teamType === CommonTeamType.CrossTeamChallenge;
  // Comes before the team rule: a `CrossTeamChallenge` card aimed at `TEAM` is refused here,
  // though `ofTeams` lists its kind.
  if (isCrossChallenge && !ofChallenges.includes(channel))
    return '分享失败，无法分享到极限挑战、公会以外频道';
  // Data without a `type` yields false, which `watchable` does not hold, so such a card passes
  // only if its kind is in `acrossServers`.
  if (
    channel === ChannelType.CROSS &&
    !acrossServers.includes(kind) &&
    !watchable.includes('type' in data && data.type)
  )
    return '分享失败，不能分享到跨服频道';
  if (channel === ChannelType.TEAM && !ofTeams.includes(kind)) return '分享失败，组队频道只能分享组队消息';
  return isTeamChannel(channel) ? '分享失败，队伍频道无法分享信息' : undefined;
}
