import { int32, integer, list, map, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';
import { ShowEntry } from './player-show';

/** Buff id, then its values. */
export const FighterBuff = new MessageType('FighterBuff', { value: list(1, integer) });

/** Sprite id, level and slot, which is below 0 for those that fight. */
export const FighterSoul = new MessageType('FighterSoul', {
  id: uint32(1),
  value: uint32(2),
  valueEx: int32(3),
});

export const FighterRecord = new MessageType('FighterRecord', {
  // Of the player, or of the monster when role_type is 0.
  id: uint32(1),
  name: string(2),
  level: uint32(3),
  head: uint32(4),
  role_type: uint32(5),
  skins: map(6),
  fightScore: string(7),
  // By the ids of attributes.
  attrs: map(8, integer),
  // Level and star are value and valueEx.
  skills: list(9, ShowEntry),
  buffs: list(10, FighterBuff),
  // The same as JSON text, used when buffs is absent.
  sBuffs: string(11),
  soulSpirits: list(12, FighterSoul),
  // Pets; type 1 fights, the others support it.
  companions: list(13, ShowEntry),
  // Above 0: the server's winner, who recovers when its health has fallen to this.
  lifePerc: uint32(14),
  // Health at the start, as a share of 100,000.
  lifePercBef: uint32(15),
});
export type FighterRecord = RecordOf<typeof FighterRecord>;

/** What the server tells of a fight between two sides. */
export const FightRecord = new MessageType('FightRecord', {
  // Camp A: the challenger.
  leftFights: list(1, FighterRecord),
  rightFights: list(2, FighterRecord),
  // With the first left fighter's id the key of the record, and its seed.
  dtMill: uint32(3),
  // 0 left, 1 right.
  winSide: uint32(4),
});
export type FightRecord = RecordOf<typeof FightRecord>;
