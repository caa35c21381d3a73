/*
 * Maps each kind of shareable card to the shape of its data and to the `SysChat` call that sends
 * it. `SharedKind` comes from the keys of `ShareData`, so a kind added there also needs a sender
 * in `shares` and a caption in share-rules.ts. The sender returns a string, which speech.ts shows
 * as the player's own line unless it is empty.
 */
import type { HolyEquip } from '#messages/records/holy-equip';
import type { CardBody, CardData } from '#state/chat-cards';
import { ChatMsgType } from '#state/public-def/chat';
import type { SysChat } from './sys-chat';

const {
  BATTLE,
  ASK_HELP,
  COPY_INVITE,
  SOLUTION,
  HOLY_EQUIP,
  GUILD_ASSIST,
  FISHING,
  FISHING_SHARE,
  TEAM_CHALLENGE,
  GUILD_INVATE,
  SOUL_SPRITE,
} = ChatMsgType;

/** What other features hand over for the player to share. */
export interface ShareData {
  [BATTLE]: CardData<typeof BATTLE>;
  [ASK_HELP]: CardData<typeof ASK_HELP>;
  [COPY_INVITE]: { data: CardData<typeof COPY_INVITE> };
  /** `data` holds ids; `soluType` is 1 for a group of skills, 2 for a line-up of pets. */
  [SOLUTION]: { data: readonly number[]; name: string; soluType: number };
  [HOLY_EQUIP]: HolyEquip;
  [GUILD_ASSIST]: { data: CardData<typeof GUILD_ASSIST> };
  [FISHING]: { data: NonNullable<CardBody<typeof FISHING>['fishingData']> };
  [FISHING_SHARE]: { data: CardData<typeof FISHING_SHARE> };
  [TEAM_CHALLENGE]: CardBody<typeof TEAM_CHALLENGE>;
  [GUILD_INVATE]: CardData<typeof GUILD_INVATE>;
  [SOUL_SPRITE]: CardData<typeof SOUL_SPRITE>;
}
export type SharedKind = keyof ShareData;

/**
 * Speech.ts calls these through a cast to unknown arguments, so the compiler will not notice there
 * if the order of parameters changes.
 */
type Send<Kind extends SharedKind> = (
  chat: SysChat,
  data: ShareData[Kind],
  channel: number,
  target: number,
  shared?: () => void,
) => string;

/** How each of them is sent. */
export const shares: { readonly [Kind in SharedKind]: Send<Kind> } = {
  [BATTLE]: (chat, { dtMill = 0, targetId = 0, expireTime = 0, battleType = 0 }, channel, target) =>
    chat.shareFightChat(dtMill, targetId, expireTime, battleType, channel, target),
  // Whatever is left after `helpType` and `expireTime` travels on as `mount`, including fields
  // added to the card later.
  [ASK_HELP]: (chat, { helpType = 0, expireTime = 0, ...mount }, channel, target) =>
    chat.shareAskForHelp(helpType, expireTime, channel, target, mount),
  // `shared` is passed on here and for `FISHING`; the other senders leave it out, so a success
  // callback given with their cards goes unused.
  [COPY_INVITE]: (chat, { data }, channel, target, shared) =>
    chat.sendCopyTeamInviteMsg(channel, target, data, shared),
  // The ids are readonly in `ShareData`, so the call gets an array of its own.
  [SOLUTION]: (chat, { data, name, soluType }, channel, target) =>
    chat.sendSolutionMsg([...data], name, soluType, channel, target),
  [HOLY_EQUIP]: (chat, data, channel, target) => chat.sendHolyEquipMsd(data, channel, target),
  [GUILD_ASSIST]: (chat, { data }, channel, target) => chat.sendGuildAssistMsg(channel, target, data),
  [FISHING]: (chat, { data }, channel, target, shared) =>
    chat.sendFishingInviteMsg(channel, target, data, shared),
  [FISHING_SHARE]: (chat, { data }, channel, target) => chat.sendFishingShareMsg(channel, target, data),
  [TEAM_CHALLENGE]: (chat, data, channel, target) => chat.sendTeamChallengeInviteMsg(channel, target, data),
  [GUILD_INVATE]: (chat, data, channel, target) => chat.sendGuildInviteMsg(channel, target, data),
  [SOUL_SPRITE]: (chat, data, channel, target) => chat.sendSoulSpriteMsg(channel, target, data),
};
