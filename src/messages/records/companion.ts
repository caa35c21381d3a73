/*
 * Message types for companions: `CompanionInfo` gathers levels, marks and schemes, and reads
 * `CompanionLevel` and `SchemeEntry` while the module loads, so both must stand above it.
 */
import { list, map, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

export const CompanionLevel = new MessageType('CompanionLevel', {
  id: uint32(1),
  iLv: uint32(2),
});
export type CompanionLevel = RecordOf<typeof CompanionLevel>;

/** Position 1 fights, the others assist. */
export const SchemeEntry = new MessageType('SchemeEntry', {
  iPos: uint32(1),
  id: uint32(2),
  iSId: uint32(3),
});
export type SchemeEntry = RecordOf<typeof SchemeEntry>;

/**
 * Scheme names travel in a map of their own, since a `SchemeEntry` has no field for one.
 */
export const CompanionInfo = new MessageType('CompanionInfo', {
  iCurScheme: uint32(1),
  infos1: list(2, CompanionLevel),
  // Companions that still carry the mark of a new one.
  rpList: list(3, uint32),
  schemes: list(4, SchemeEntry),
  schemeNames: map(5, string),
});
export type CompanionInfo = RecordOf<typeof CompanionInfo>;
