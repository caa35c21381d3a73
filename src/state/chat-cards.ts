import { type Fields, integer, type Kind, list, record, string, uint32, type Values } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';
import { FishInfo } from '#messages/records/fish';
import { HolyEquip } from '#messages/records/holy-equip';
import { PlayerShow } from '#messages/records/player-show';
import { RedPacketRecord } from '#messages/records/red-packet';
import { ChatMsgType } from './public-def/chat';

// What a chat message can be besides a text. It comes from other players, who may have written anything into it: read it
// only with the functions of this file. Cards travel as JSON; the numbers of their fields play no part.

const SharedFight = new MessageType('SharedFight', {
  dtMill: uint32(1),
  targetId: uint32(2),
  expireTime: uint32(3),
  battleType: uint32(4),
});
const CallForHelp = new MessageType('CallForHelp', {
  // 1 at a mount of the practice ground, 2 at the sender's manor.
  helpType: uint32(1),
  expireTime: uint32(2),
  mountId: uint32(3),
  mountUid: uint32(4),
});
const CopyInvitation = new MessageType('CopyInvitation', {
  // Of the copy, a `FubenType`.
  type: uint32(1),
  lv: uint32(2),
  teamId: uint32(3),
  num: uint32(4),
  maxNum: uint32(5),
  expireTime: uint32(6),
});
const SharedSolution = new MessageType('SharedSolution', {
  ids: list(1, uint32),
  name: string(2),
  // 1 a group of skills, 2 a line-up of pets.
  soluType: uint32(3),
});
const Purchase = new MessageType('Purchase', {
  ...PlayerShow.fields,
  // A `BuyShareType`, and the id of what was bought.
  type: uint32(31),
  id: uint32(32),
  extData: uint32(33),
});
const SharedPacket = new MessageType('SharedPacket', { ...PlayerShow.fields, ...RedPacketRecord.fields });
const Bargain = new MessageType('Bargain', { expireTime: uint32(1) });
const Champion = new MessageType('Champion', {
  id: uint32(1),
  head: string(2),
  career: uint32(3),
  name: string(4),
  power: integer(5),
  server: string(6),
});
/** A text of the mail table with what stands in its places. */
const MailText = new MessageType('MailText', { msgId: uint32(1), strlist: list(2, string) });
const FishingInvitation = new MessageType('FishingInvitation', {
  teamId: uint32(1),
  num: uint32(2),
  expireTime: uint32(3),
});
const ChallengeTeam = new MessageType('ChallengeTeam', {
  serverId: uint32(1),
  teamType: uint32(2),
  leaderId: uint32(3),
  teamId: uint32(4),
  approval: uint32(5),
});
const GuildInvitation = new MessageType('GuildInvitation', { guildName: string(1), guildId: uint32(2) });
const SharedSprite = new MessageType('SharedSprite', { soulId: uint32(1), level: uint32(2) });
const PacketRain = new MessageType('PacketRain', { activityId: uint32(1) });
const SharedFish = new MessageType('SharedFish', { fishInfo: record(1, FishInfo) });

/** What stands in each kind of card beside its `type`. */
const bodies = {
  [ChatMsgType.BATTLE]: new MessageType('', { data: record(1, SharedFight) }),
  [ChatMsgType.ASK_HELP]: new MessageType('', { data: record(1, CallForHelp) }),
  [ChatMsgType.RED_PACKET]: new MessageType('', { redPacketData: record(1, SharedPacket) }),
  [ChatMsgType.COPY_INVITE]: new MessageType('', { data: record(1, CopyInvitation) }),
  [ChatMsgType.FAMILY_BOSS]: new MessageType('', {}),
  [ChatMsgType.SOLUTION]: new MessageType('', { data: record(1, SharedSolution) }),
  [ChatMsgType.BUY]: new MessageType('', { buyData: record(1, Purchase) }),
  [ChatMsgType.HOLY_EQUIP]: new MessageType('', { data: record(1, HolyEquip) }),
  [ChatMsgType.GUILD_ASSIST]: new MessageType('', { data: record(1, Bargain) }),
  [ChatMsgType.AREA_OCC_PVP]: new MessageType('', { data: list(1, Champion) }),
  [ChatMsgType.GVG_NOTICE]: new MessageType('', { gvgData: record(1, MailText) }),
  [ChatMsgType.CROSS_OCC_PVP]: new MessageType('', { data: list(1, Champion) }),
  [ChatMsgType.FISHING]: new MessageType('', { fishingData: record(1, FishingInvitation) }),
  [ChatMsgType.TEAM_CHALLENGE]: new MessageType('', {
    diff: uint32(1),
    teamData: record(2, ChallengeTeam),
    actId: uint32(3),
    expireTime: uint32(4),
    teamMember: uint32(5),
    teamType: uint32(6),
  }),
  [ChatMsgType.GUILD_INVATE]: new MessageType('', { data: record(1, GuildInvitation) }),
  [ChatMsgType.NORMAL_MAIL]: new MessageType('', { data: record(1, MailText) }),
  [ChatMsgType.GUILD_WAR]: new MessageType('', { data: string(1) }),
  [ChatMsgType.SOUL_SPRITE]: new MessageType('', { data: record(1, SharedSprite) }),
  [ChatMsgType.HONGBAO_ACT]: new MessageType('', { data: record(1, PacketRain) }),
  [ChatMsgType.FISHING_SHARE]: new MessageType('', { data: record(1, SharedFish) }),
} satisfies Record<ChatMsgType, MessageType>;

export type CardBody<Kind extends ChatMsgType> = RecordOf<(typeof bodies)[Kind]>;
export type CardOf<Kind extends ChatMsgType> = { type: Kind } & CardBody<Kind>;
export type ChatCard = { [Kind in ChatMsgType]: CardOf<Kind> }[ChatMsgType];

/** The payload of the kinds that keep it under `data`. */
export type CardData<Kind extends ChatMsgType> =
  CardBody<Kind> extends { data?: infer Data } ? NonNullable<Data> : never;

/** Stands for a card of an unknown kind, or one that holds what its kind cannot hold. It is never shown. */
const FORGED = { type: 0 } as const;

/** Control characters, marks that turn the direction of what follows, and halves of characters. */
const TRICKS = /[\p{Cc}\p{Cs}\u061c\u200e\u200f\u202a-\u202e\u2066-\u2069]+/gu;

/** A text by another player, in one line and without tricks. */
export const plainText = (text: string): string => text.replace(TRICKS, ' ');

/** The card that a message carries, or nothing for a text, a face or a voice. Any field of it may be absent. */
export function cardOf(content = ''): ChatCard | typeof FORGED | undefined {
  if (!content.startsWith('{')) return undefined;
  let card: { type?: unknown };
  try {
    card = JSON.parse(content, (_, value) => (typeof value === 'string' ? plainText(value) : value));
  } catch {
    return undefined;
  }
  if (typeof card.type !== 'number') return undefined;
  const kind: MessageType | undefined = bodies[card.type as ChatMsgType];
  const body = kind && readAs(kind, card);
  return body ? ({ ...body, type: card.type } as ChatCard) : FORGED;
}

/** What JSON of other players holds of a record, or nothing where any of it cannot belong there. */
export function readAs<F extends Fields>(type: MessageType<F>, json: unknown): Values<F> | undefined {
  const record = alike(type, json);
  return type.verify(record) === null
    ? (type.toObject(type.fromObject(record as object)) as Values<F>)
    : undefined;
}

/** Others may have written a whole number as digits, or a number in place of a text, such as that of a head. */
function alike(kind: Kind<unknown>, value: unknown): unknown {
  if (kind instanceof MessageType) {
    const fields: Fields = kind.fields;
    return changed(value, (part, name) => {
      const field = Object.hasOwn(fields, name) ? fields[name]! : undefined;
      if (field?.shape === 'list' || field?.shape === 'map')
        return changed(part, each => alike(field.kind, each));
      return field ? alike(field.kind, part) : part;
    });
  }
  if (typeof value === 'string' && kind.blank() === 0 && /^\d+$/.test(value)) return Number(value);
  return typeof value === 'number' && kind.blank() === '' ? String(value) : value;
}

/** All parts of a list or record; whatever else it is stays as it is. */
function changed(whole: unknown, change: (part: unknown, name: string) => unknown): unknown {
  if (Array.isArray(whole)) return whole.map(change as (part: unknown) => unknown);
  if (typeof whole !== 'object' || whole === null) return whole;
  return Object.fromEntries(Object.entries(whole).map(([name, part]) => [name, change(part, name)]));
}

export function cardText<Kind extends ChatMsgType>(type: Kind, body: CardBody<Kind>): string {
  return JSON.stringify({ ...body, type });
}

/** The number of the face that a message shows in place of a text. */
export function faceOf(content = ''): number | undefined {
  const [, id] = /^@(\d{4})@$/.exec(content) ?? [];
  return id === undefined ? undefined : Number(id);
}

export const faceText = (id: number): string => `@${String(id).padStart(4, '0')}@`;
