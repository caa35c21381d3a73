/*
 * Records for two separate trees: talents with the one under study, and a statue whose schemes are
 * made of prayer lines. Inner types stand before outer ones, since `list` takes them as values
 * while the module loads.
 */
import { integer, list, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

export const HomeTalent = new MessageType('HomeTalent', {
  id: uint32(1),
  lv: uint32(2),
});
export type HomeTalent = RecordOf<typeof HomeTalent>;

/** cur_tid is under study until finish_time, in server seconds. */
export const HomeTalentInfo = new MessageType('HomeTalentInfo', {
  cur_tid: uint32(1),
  finish_time: uint32(2),
  talent: list(3, HomeTalent),
});
export type HomeTalentInfo = RecordOf<typeof HomeTalentInfo>;

export const PrayerLine = new MessageType('PrayerLine', {
  index: uint32(1),
  attrId: uint32(2),
  attrVal: integer(3),
  qulity: uint32(4),
  lock: uint32(5),
});
export type PrayerLine = RecordOf<typeof PrayerLine>;

/**
 * StatueInfo uses this type for both of its lists, so a field added here shows up in settled and
 * undecided prayers alike.
 */
export const PrayerScheme = new MessageType('PrayerScheme', {
  id: uint32(1),
  detail: list(2, PrayerLine),
  type: uint32(3),
});
export type PrayerScheme = RecordOf<typeof PrayerScheme>;

/** newSchemeInfo holds prayers that the player has yet to keep or drop. */
export const StatueInfo = new MessageType('StatueInfo', {
  lv: uint32(1),
  exp: uint32(2),
  schemeInfo: list(3, PrayerScheme),
  newSchemeInfo: list(4, PrayerScheme),
});
export type StatueInfo = RecordOf<typeof StatueInfo>;
