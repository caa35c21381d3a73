import { list, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

export const MountLevel = new MessageType('MountLevel', {
  id: uint32(1),
  iLv: uint32(2),
});
export type MountLevel = RecordOf<typeof MountLevel>;

/** How far a look has been enhanced. */
export const MountStrength = new MessageType('MountStrength', {
  id: uint32(1),
  iLv: uint32(2),
  iExp: uint32(3),
});
export type MountStrength = RecordOf<typeof MountStrength>;

/** All that a player has of halos; a reply has the same fields. */
export const mountInfo = {
  n_lv: uint32(1),
  // Towards the next level.
  n_exp: uint32(2),
  // The look shown, and the one whose skill is used; 0 for none.
  use_m_id: uint32(3),
  use_id_skill: uint32(4),
  // The lines of refining.
  lh_1_lv: uint32(5),
  lh_2_lv: uint32(6),
  lh_3_lv: uint32(7),
  adv_info: list(8, MountLevel),
  enhanced_info: list(9, MountStrength),
  skill_lv: uint32(10),
};
export const HaloRecord = new MessageType('HaloRecord', mountInfo);
export type HaloRecord = RecordOf<typeof HaloRecord>;

/** Another player's halo. */
export const MountShow = new MessageType('MountShow', {
  adv_info: list(1, MountLevel),
  n_lv: uint32(2),
  use_id_skill: uint32(3),
  skill_lv: uint32(4),
});
export type MountShow = RecordOf<typeof MountShow>;
