import { gameApi, replyOf } from '#startup/game-api';
import { decoded, getLocalStorage, getSecond, setLocalStorage } from '#state/utils';
import { isOwnDeed, type ManorLogEntry } from '../events';

/** Where the device keeps when the player has read his log. */
const READ = 'manor_request_record_time';

/** The newest first; nothing when the server does not answer. */
export async function fetchLog(): Promise<ManorLogEntry[] | undefined> {
  const reply = replyOf(await gameApi.homeManorApi.getManorRecord());
  return reply && (reply.record ?? []).map(text => decoded<ManorLogEntry>(text, {} as ManorLogEntry));
}

/** Somebody has done something there since. */
export async function checkNewRecord(): Promise<boolean> {
  const [newest] = (await fetchLog()) ?? [];
  if (!newest || isOwnDeed(newest.event)) return false;
  return newest.time > Number(getLocalStorage(READ) || 0);
}

export const markLogRead = (): void => setLocalStorage(READ, String(getSecond()));
