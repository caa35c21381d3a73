import { integer, list, map, string, uint32, type Values } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';
import { PlayerShow } from './player-show';

/** Somebody who carries `num` of the produce of a kind of crop away. He can be chased until `endtime`. */
export const ManorThief = new MessageType('ManorThief', {
  id: uint32(1),
  name: string(2),
  lv: uint32(3),
  fight: integer(4),
  head: string(5),
  headF: uint32(6),
  roleType: uint32(7),
  num: uint32(8),
  type: uint32(9),
  endtime: uint32(10),
});
export type ManorThief = RecordOf<typeof ManorThief>;

/**
 * A plot and what grows there: a `type` of 0 is an empty one, and `time` is when the crop is ripe. The fields from
 * `reapuid` on tell of a thief who is at work there.
 */
export const ManorCell = new MessageType('ManorCell', {
  id: uint32(1),
  type: uint32(2),
  num: uint32(3),
  // The second produce by its item.
  newOut: map(4),
  time: uint32(5),
  // Thefts from this crop so far.
  reapcount: uint32(6),
  reapuid: uint32(7),
  reapendtime: uint32(8),
  roleType: uint32(9),
  skins: map(10),
});
export type ManorCell = RecordOf<typeof ManorCell>;

/** `time` is the end of the work on its next level, or 0. */
export const ManorBuild = new MessageType('ManorBuild', { id: uint32(1), lv: uint32(2), time: uint32(3) });
export type ManorBuild = RecordOf<typeof ManorBuild>;

/** A manor as its owner or a guest sees it. */
export const ManorInfo = {
  lv: uint32(1),
  exp: uint32(2),
  // All plots, in their order.
  cell: list(3, ManorCell),
  builds: list(4, ManorBuild),
  // Thieves who have got away with something.
  runList: list(5, ManorThief),
  // The owner; absent in the own manor.
  uid: uint32(6),
  // 1: the owner has the manor's card.
  hasprivilege: uint32(7),
  // Since when the next free manure ripens.
  flushtime: uint32(8),
  // Of the theft that the player himself commits elsewhere; 0 for none.
  reaptime: uint32(9),
  endtime: uint32(10),
};
export type ManorInfo = Values<typeof ManorInfo>;

/** Somebody whose manor can be visited. */
export const ManorNeighbour = new MessageType('ManorNeighbour', {
  ...PlayerShow.fields,
  manorLv: uint32(30),
  // Plots from which the player could take something.
  ripe: uint32(31),
});
export type ManorNeighbour = RecordOf<typeof ManorNeighbour>;
