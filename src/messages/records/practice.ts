import { int32, integer, list, map, string, uint32, type Values } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

/** A halo that practises at a point, from 1 on, of a player's room (`master`) or of a common floor (`rid`). */
export const PraticePointVo = new MessageType('PraticePointVo', {
  pos: uint32(1),
  mid: uint32(2),
  // Whose halo it is.
  pid: uint32(3),
  name: string(4),
  head: string(5),
  headF: uint32(6),
  roleType: uint32(7),
  skins: map(8),
  fight: integer(9),
  gname: string(10),
  // Who guards it; 0 for nobody.
  helpuid: uint32(11),
  hname: string(12),
  hhead: string(13),
  hheadF: uint32(14),
  hroleType: uint32(15),
  hfight: integer(16),
  master: uint32(17),
  // 1: the master has been paid, and guards it.
  mopen: uint32(18),
  rid: uint32(19),
  curHp: uint32(20),
  totalHp: uint32(21),
  // Since when.
  time: uint32(22),
});
export type PraticePointVo = RecordOf<typeof PraticePointVo>;

/** A decoration that a player has; free ones stand in an area (`pos`, from 1 on), so far from its middle. */
export const PracticeDecoration = new MessageType('PracticeDecoration', {
  id: uint32(1),
  star: uint32(2),
  pos: uint32(3),
  x: int32(4),
  y: int32(5),
});
export type PracticeDecoration = RecordOf<typeof PracticeDecoration>;

/** A room as those in it see it: that of a player (`uid`), or a common floor (`rid`). */
export const PracticeRoom = new MessageType('PracticeRoom', {
  uid: uint32(1),
  rid: uint32(2),
  name: string(3),
  lv: uint32(4),
  roleType: uint32(5),
  skins: map(6),
  points: list(7, PraticePointVo),
  // In a room of others only what stands there.
  deco: list(8, PracticeDecoration),
  // One for each fixed place.
  ndeco: list(9, uint32),
  // Percent on the three yields.
  buff: list(10, uint32),
  // The halo that the master shows; 0 for none.
  mount: uint32(11),
  // Percent that the master asks of this player; 0 for nothing.
  rate: uint32(12),
  // Until when the player may not practise here again.
  cooldown: uint32(13),
});
export type PracticeRoom = RecordOf<typeof PracticeRoom>;

/** What the player himself has, wherever he is. */
export const PracticeSelf = {
  myMount: list(1, PraticePointVo),
  // Layers of weakness that come with robberies, and when the next one goes.
  debuff: uint32(2),
  debufftime: uint32(3),
  // From when on he may rob again.
  nextplunder: uint32(4),
  // Whose rooms he keeps in his list.
  collect: list(5, uint32),
};
export type PracticeSelf = Values<typeof PracticeSelf>;

/** A room in a list. */
export const PracticeEntry = new MessageType('PracticeEntry', {
  id: uint32(1),
  rid: uint32(2),
  name: string(3),
  lv: uint32(4),
  head: string(5),
  headF: uint32(6),
  roleType: uint32(7),
  // Halos that practise there.
  num: uint32(8),
  buff: list(9, uint32),
  cooldown: uint32(10),
});
export type PracticeEntry = RecordOf<typeof PracticeEntry>;

/** Something that has happened to the player's halos or in his room, by its `PracticeEvent`. */
export const PracticeNews = new MessageType('PracticeNews', {
  event: uint32(1),
  name: string(2),
  mid: uint32(3),
  num: uint32(4),
  time: uint32(5),
  // Of a fight that can be seen again.
  dtMill: uint32(6),
});
export type PracticeNews = RecordOf<typeof PracticeNews>;
