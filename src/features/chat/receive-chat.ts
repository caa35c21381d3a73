/*
 * Stores each arriving message as the latest one before announcing it, so that listeners to
 * ChatUpdate already find it in playerData.
 */
import type { ChatRecord } from '#messages/records/chat';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';

/** Whatever is said anywhere passes here. */
export function receiveChat(record: ChatRecord): void {
  playerData.chatInfoFirst = record;
  overallEventTarget.emit('ChatUpdate', record);
}
