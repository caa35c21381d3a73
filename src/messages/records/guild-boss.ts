import { integer, list, map, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';
import { ShowEntry } from './player-show';

/** When the guild fights its boss, and whether the player is with it. Times in server seconds. */
export const ClashInfo = new MessageType('ClashInfo', {
  // Evenings on which he has taken part.
  playcount: uint32(1),
  // That the guild came to last time.
  level: uint32(2),
  // Members who have signed up.
  count: uint32(3),
  fightStart: uint32(4),
  fightEnd: uint32(5),
  // 1 once he has signed up for the next fight.
  apply: uint32(6),
});
export type ClashInfo = RecordOf<typeof ClashInfo>;

/** A member as he goes into the fight. */
export const ClashFighter = new MessageType('ClashFighter', {
  uid: uint32(1),
  name: string(2),
  hp: integer(3),
  def: integer(4),
  // Seconds that he comes later.
  sec: uint32(5),
  // Damage in each second.
  sceHurt: integer(6),
  roleType: uint32(7),
  skins: map(8),
  skills: list(9, ShowEntry),
});
export type ClashFighter = RecordOf<typeof ClashFighter>;

export const ClashHurt = new MessageType('ClashHurt', {
  uid: uint32(1),
  name: string(2),
  hurt: integer(3),
});
export type ClashHurt = RecordOf<typeof ClashHurt>;

/** Boxes that a member has brought the others. */
export const BoxEvent = new MessageType('BoxEvent', {
  name: string(1),
  hurt: integer(2),
  // 1: usual boxes, 2: great ones.
  type: uint32(3),
  num: uint32(4),
});
export type BoxEvent = RecordOf<typeof BoxEvent>;
