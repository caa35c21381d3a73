import { integer, list, map, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

/** A piece of equipment; id 0 stands for a drop that the server has already sold. */
export const EquipRecord = new MessageType('EquipRecord', {
  id: uint32(1),
  equip_id: uint32(2),
  quality: uint32(3),
  level: uint32(4),
  // 0 waits for the player's decision, 1 is worn.
  slot: uint32(5),
  skin_sort: uint32(6),
  attr: map(7, integer),
});
export type EquipRecord = RecordOf<typeof EquipRecord>;

/** Strengthening, retraining and gems of one equipment part. */
export const EquipUpgrade = new MessageType('EquipUpgrade', {
  type: uint32(1),
  lv: uint32(2),
  // Indexes into the rare-entry table; rareRefresh waits for the player to keep or replace.
  rare: list(3, uint32),
  rareRefresh: list(4, uint32),
  // Item id by socket, 0 for an empty one.
  gems: list(5, uint32),
});
export type EquipUpgrade = RecordOf<typeof EquipUpgrade>;
