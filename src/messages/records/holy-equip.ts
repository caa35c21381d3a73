import { integer, list, map, uint32, uint64 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

export const HolyEquip = new MessageType('HolyEquip', {
  id: uint64(1),
  equip_id: uint32(2),
  pos: uint32(3),
  refine_lv: uint32(4),
  attr: map(5, integer),
  lock_status: uint32(6),
});
export type HolyEquip = RecordOf<typeof HolyEquip>;

/** By position; equipDetail holds the key of the worn piece. */
export const HolyEquipInfo = new MessageType('HolyEquipInfo', {
  equipDetail: map(1, uint64),
  lvDetail: map(2),
  expDetail: map(3),
  totalScore: integer(4),
  // Quality to 2 (decomposed by itself) or 1.
  recoverSet: map(5),
});
export type HolyEquipInfo = RecordOf<typeof HolyEquipInfo>;

/** Another player's worn pieces. */
export const HolyEquipShow = new MessageType('HolyEquipShow', {
  equipDetail: list(1, HolyEquip),
  lvDetail: map(2),
  lvEffect: map(3, integer),
});
export type HolyEquipShow = RecordOf<typeof HolyEquipShow>;
