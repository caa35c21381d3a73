import { list, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

export const MountLevel = new MessageType('MountLevel', {
  id: uint32(1),
  iLv: uint32(2),
});
export type MountLevel = RecordOf<typeof MountLevel>;

/** Another player's halo. */
export const MountShow = new MessageType('MountShow', {
  adv_info: list(1, MountLevel),
  n_lv: uint32(2),
  use_id_skill: uint32(3),
  skill_lv: uint32(4),
});
export type MountShow = RecordOf<typeof MountShow>;
