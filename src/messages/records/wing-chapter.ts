import { list, map, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

const NodeEvent = new MessageType('NodeEvent', { eId: uint32(1) });

export const ChapterNode = new MessageType('ChapterNode', { node: uint32(1), event: list(2, NodeEvent) });
export type ChapterNode = RecordOf<typeof ChapterNode>;

/** Pets on their way: `key` is "node+event+end", the end in server seconds, `value` their ids as JSON text. */
const Dispatch = new MessageType('Dispatch', { key: string(1), value: string(2) });

const entry = {
  id: uint32(1),
  mapId: uint32(2),
  passNode: list(3, uint32),
  // 1 once the reward for all nodes has been taken.
  passReward: uint32(4),
  timeEvent: list(5, Dispatch),
  // Level on which the weekly monsters are based.
  bossLevel: uint32(6),
};

export const ChapterEntry = new MessageType('ChapterEntry', entry);
export type ChapterEntry = RecordOf<typeof ChapterEntry>;

export const ChapterDetail = new MessageType('ChapterDetail', {
  ...entry,
  // 1 once the chapter's great task is done.
  pass: uint32(7),
  // How often each event was done.
  passEvent: map(9),
  // All nodes that have events.
  eventNode: list(10, uint32),
  // Buffs won here, which help in fights.
  buff: list(11, uint32),
  nodes: list(12, ChapterNode),
});
export type ChapterDetail = RecordOf<typeof ChapterDetail>;

export const ChapterLogEntry = new MessageType('ChapterLogEntry', {
  eId: uint32(1),
  time: uint32(2),
  // JSON text: `idx` of the text that was shown, `reward`, `buffId`.
  content: string(3),
});
export type ChapterLogEntry = RecordOf<typeof ChapterLogEntry>;
