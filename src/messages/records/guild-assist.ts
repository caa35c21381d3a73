import { record, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';
import { PlayerShow } from './player-show';

/** Somebody has taken so much off the price of the day's pack. */
export const BargainHelp = new MessageType('BargainHelp', {
  name: string(1),
  // The player.
  helpId: uint32(2),
  cut: uint32(3),
});
export type BargainHelp = RecordOf<typeof BargainHelp>;

/** A member of whose hero others can have a copy. */
export const HelperTarget = new MessageType('HelperTarget', {
  showInfo: record(1, PlayerShow),
  // The highest level of the team copy that he has passed.
  value: uint32(2),
  // Times that he was invited today.
  inviteCount: uint32(3),
});
export type HelperTarget = RecordOf<typeof HelperTarget>;
