import { list, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

export const SoulStone = new MessageType('SoulStone', {
  refId: uint32(1),
  refLv: uint32(2),
  refNum: uint32(3),
});
export type SoulStone = RecordOf<typeof SoulStone>;

export const SoulSlot = new MessageType('SoulSlot', {
  slotId: uint32(1),
  slotUseLv: uint32(2),
});
export type SoulSlot = RecordOf<typeof SoulSlot>;

/** How many stones of a level there are after a merge. */
export const MergedSoulStone = new MessageType('MergedSoulStone', {
  lv: uint32(1),
  cnt: uint32(2),
});

export const GodEquipLevel = new MessageType('GodEquipLevel', {
  id: uint32(1),
  lv: uint32(2),
});
export type GodEquipLevel = RecordOf<typeof GodEquipLevel>;

export const GodEquipInfo = new MessageType('GodEquipInfo', {
  // The look shown and the piece whose buff is in use; 0 for none.
  c_id: uint32(1),
  c_buff: uint32(2),
  n_lv: uint32(3),
  skill_lv: uint32(4),
  g_list: list(5, GodEquipLevel),
  refs_list: list(6, SoulStone),
  refs_slot_list: list(7, SoulSlot),
});
export type GodEquipInfo = RecordOf<typeof GodEquipInfo>;
