import { integer, list, map, uint32, uint64 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

export const Wing = new MessageType('Wing', {
  id: uint64(1),
  equip_id: uint32(2),
  level: uint32(3),
  main_id: uint32(4),
  main_val: integer(5),
  sub_attr: map(6, integer),
  lock_status: uint32(7),
  state: uint32(8),
  pos: uint32(9),
});
export type Wing = RecordOf<typeof Wing>;

export const WingSchemeRecord = new MessageType('WingSchemeRecord', {
  id: uint32(1),
  suitIdList: list(2, uint32),
  // The worn pieces, for others.
  detail: list(3, Wing),
});
export type WingSchemeRecord = RecordOf<typeof WingSchemeRecord>;

/** Keys of the pieces that the player wears in a scheme, by position. */
export const WornWings = new MessageType('WornWings', { id: uint32(1), worn: map(2, uint64) });

export const WingInfo = new MessageType('WingInfo', {
  // Look worn and look whose skill is used; 0 for none.
  skin: uint32(1),
  wingSkillId: uint32(2),
  skill_lv: uint32(3),
  // By quality, by item id, by look id.
  fuseCount: map(4),
  collection: map(5),
  wingAdvDetail: map(6),
  schemeList: list(7, WingSchemeRecord),
});
export type WingInfo = RecordOf<typeof WingInfo>;
