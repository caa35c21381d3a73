import type { ChatRecord, PrivateChatEntry } from '#messages/records/chat';
import { ErrorCodes } from '#startup/error-utils';
import { withoutSound } from '#state/chat-voice';
import { ChannelType } from '#state/public-def/chat';
import { contextOf } from '../context';
import { refuse, type World } from '../feature';
import { type Player, showOf } from '../players';
import { everywhere, shared } from '../shared';

/** A private conversation, as one of the two has it. */
export interface Talk {
  partner: number;
  said: ChatRecord[];
  /** How many lines of the partner he has not read. */
  unread: number;
}

declare module '../players' {
  interface Player {
    talks?: Talk[];
    /** Players from whom he wants to hear nothing. */
    blocked?: number[];
    guildId?: number;
  }
}

/** Lines that are kept of each channel, and conversations of each player. */
const LINES = 100;
const TALKS = 50;
/** Recordings that are kept of each channel: a client fetches all of its lines at once. */
const RECORDINGS = 5;

/** `roll` 1 also runs across the home screen: a new guild does, and the champions of the tournament. */
type More = Pick<ChatRecord, 'roll' | 'voice'>;

/** By the channel; those of guilds have one for each. */
const rooms = shared('chat', () => ({}) as Record<string, ChatRecord[]>);

const acrossServers: readonly number[] = [ChannelType.CROSS, ChannelType.TEAM_CHALLENGE];

interface Place {
  serverId: number;
  guildId?: number;
}

function roomOf(world: World, channel: number, place: Place): ChatRecord[] {
  const room = rooms(world, acrossServers.includes(channel) ? everywhere : place);
  const key = channel === ChannelType.FAMILY ? `${channel} ${place.guildId}` : String(channel);
  room[key] ??= [];
  return room[key];
}

function hearersOf({ players }: World, channel: number, { serverId, guildId }: Place): Player[] {
  if (acrossServers.includes(channel)) return players.list;
  const area = players.ofArea(serverId);
  return channel === ChannelType.FAMILY ? area.filter(player => player.guildId === guildId) : area;
}

/** Oldest first, without those whom he does not want to hear. */
export function saidIn(world: World, channel: number, player: Player): readonly ChatRecord[] {
  if (channel === ChannelType.FAMILY && !player.guildId) refuse('in no guild', ErrorCodes.not_in_guild);
  return roomOf(world, channel, player).filter(({ fromId = 0 }) => !player.blocked?.includes(fromId));
}

/** Still says that somebody has spoken. */
export const silent = (record: ChatRecord): ChatRecord =>
  record.voice ? { ...record, voice: withoutSound(record.voice) } : record;

/** Of what was spoken before the last few recordings, only the length stays. */
export function withLastRecordings(lines: readonly ChatRecord[]): ChatRecord[] {
  const spoken = lines.filter(({ voice }) => voice).slice(-RECORDINGS);
  return lines.map(line => (spoken.includes(line) ? line : silent(line)));
}

/** Something said by a player, or by the server itself, to all who read the channel. */
export function sayIn(
  world: World,
  channel: number,
  place: Place,
  content: string,
  speaker?: Player,
  more: More = {},
): void {
  const record: ChatRecord = { ...recordOf(world, channel, content, speaker), ...more };
  const room = roomOf(world, channel, place);
  room.splice(0, room.length, ...withLastRecordings([...room, record].slice(-LINES)));
  for (const player of hearersOf(world, channel, place)) {
    if (!speaker || !isBlocked(player, speaker)) contextOf(player).push('onChat', record);
  }
}

function recordOf(world: World, type: number, content: string, speaker?: Player): ChatRecord {
  const line = { type, content, dtMill: world.now };
  if (!speaker) return line;
  const serverName = world.areas.find(({ serverId }) => serverId === speaker.serverId)?.name;
  return { ...line, fromId: speaker.id, showInfo: { ...showOf(speaker), serverName } };
}

export const isBlocked = (player: Player, speaker: Player): boolean => !!player.blocked?.includes(speaker.id);

// Private conversations

export function talkWith(player: Player, partner: number): Talk | undefined {
  return player.talks?.find(talk => talk.partner === partner);
}

export function tell(world: World, speaker: Player, player: Player, content: string, more: More = {}): void {
  const record = { ...recordOf(world, ChannelType.SINGLE, content, speaker), ...more, toId: player.id };
  keep(speaker, player.id, record);
  keep(player, speaker.id, record).unread++;
  for (const each of [speaker, player]) contextOf(each).push('onChat', record);
}

/** The conversation with the last line stands first. */
function keep(player: Player, partner: number, record: ChatRecord): Talk {
  const talk = talkWith(player, partner) ?? { partner, said: [], unread: 0 };
  talk.said = withLastRecordings([...talk.said, record].slice(-LINES));
  const others = (player.talks ?? []).filter(each => each !== talk);
  player.talks = [talk, ...others].slice(0, TALKS);
  return talk;
}

export function talksOf({ players }: World, { talks = [] }: Player): PrivateChatEntry[] {
  return talks.map(({ partner, said, unread }) => ({
    targetInfo: showOf(players.find(partner)!),
    lastChat: said.slice(-1).map(silent)[0],
    unReadAmount: unread,
  }));
}
