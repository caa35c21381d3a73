import { int32, integer, list, map, string, uint32 } from '#messages/fields';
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

/** One of the player's halos that practise, wherever that is. */
export const PraticeMountVo = new MessageType('PraticeMountVo', {
  mid: uint32(1),
  // Whose room it is: on common floors the player himself, and `room` is the floor.
  pid: uint32(2),
  room: uint32(3),
  // Who guards it; 0 for nobody.
  helpuid: uint32(4),
  // Since when.
  time: uint32(5),
  curHp: uint32(6),
  totalHp: uint32(7),
  // Percent.
  hp: uint32(8),
  head: string(9),
  headF: uint32(10),
  roleType: uint32(11),
});
export type PraticeMountVo = RecordOf<typeof PraticeMountVo>;

const room = {
  myRoom: list(1, PraticePointVo),
  // In a room of others only what stands there. Of the fixed places, 1 for `pos` is the one in use.
  deco: list(2, PracticeDecoration),
  // Pictures of the four fixed places.
  ndeco: list(3, string),
  // Percent on the three yields.
  buff: list(4, uint32),
  // The halo that the master shows; 0 for none.
  mount: uint32(5),
};

/** A common floor, or what has changed in any room since somebody has begun to practise there. */
export const PracticeRoom = new MessageType('PracticeRoom', room);
export type PracticeRoom = RecordOf<typeof PracticeRoom>;

const robber = {
  failtime: uint32(21),
  fighttime: uint32(22),
  // Layers of weakness, and when the next one goes.
  debuff: uint32(23),
  debufftime: uint32(24),
  // From when on he may rob again.
  nextplunder: uint32(25),
};

/** What his robberies have done to the player. */
export const PracticeRobber = new MessageType('PracticeRobber', robber);

/** The player's room, and what his halos do, wherever they are. */
export const OwnPractice = new MessageType('OwnPractice', {
  ...room,
  ...robber,
  myMount: list(31, PraticeMountVo),
  // When he last left rooms of others, by their masters, and common floors.
  playrecord: map(32),
  commrecord: map(33),
  // Seconds that each halo has practised today.
  mountRecord: map(34),
  // Whose rooms he keeps in his list.
  collect: list(35, uint32),
});
export type OwnPractice = RecordOf<typeof OwnPractice>;

/** The room of somebody else. */
export const OtherPractice = new MessageType('OtherPractice', {
  ...room,
  uid: uint32(21),
  name: string(22),
  lv: uint32(23),
  fight: integer(24),
  head: string(25),
  headF: uint32(26),
  roleType: uint32(27),
  skins: map(28),
  guildId: uint32(29),
  // 1: the master asks money of visitors; by `limit` of all, his guild, his friends, or friends of his guild.
  open: uint32(30),
  limit: uint32(31),
  // Percent.
  rate: uint32(32),
});
export type OtherPractice = RecordOf<typeof OtherPractice>;

/** A room in a list. */
export const PracticeEntry = new MessageType('PracticeEntry', {
  id: uint32(1),
  rid: uint32(2),
  name: string(3),
  lv: uint32(4),
  head: string(5),
  headF: uint32(6),
  // Halos that practise there: in the room of a player, and on a common floor.
  num: uint32(7),
  mountnum: uint32(8),
  buff: list(9, uint32),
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
