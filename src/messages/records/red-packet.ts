/*
 * A red packet and the shares taken from it; RedPacketGet stands first because `gets` needs it as
 * a value.
 */
import { integer, list, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

export const RedPacketGet = new MessageType('RedPacketGet', {
  playerId: uint32(1),
  name: string(2),
  head: string(3),
  broder: uint32(4),
  roleType: uint32(5),
  amount: integer(6),
});
export type RedPacketGet = RecordOf<typeof RedPacketGet>;

/**
 * This `playerId` belongs to the packet itself; each entry in `gets` has its own.
 */
export const RedPacketRecord = new MessageType('RedPacketRecord', {
  id: uint32(1),
  cfgId: uint32(2),
  playerId: uint32(3),
  status: uint32(4),
  // Server seconds from which it can no longer be opened.
  invalidDt: uint32(5),
  total: uint32(6),
  gets: list(7, RedPacketGet),
});
export type RedPacketRecord = RecordOf<typeof RedPacketRecord>;
