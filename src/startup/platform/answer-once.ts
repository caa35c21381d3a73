import { guarded } from '#engine/errors';
import { limit } from '../connection/timers';
import { HttpCode } from '../web-server/enums';

/** Milliseconds that a host or a page may take for what needs nobody's decision. */
export const PATIENCE = 30_000;
/** The same where the player is asked, pays or watches. */
export const PLAYER_TIME = 600_000;

export const NO_ANSWER = { code: HttpCode.Not_Found, msg: '链接超时' };

/** Hands on the first answer alone, or `silence` when none has come in time. */
export function answerOnce<T>(
  callback: (answer: T) => void,
  silence: NoInfer<T>,
  milliseconds: number,
): (answer: T) => void {
  let isOpen = true;
  const answer = (value: T) => {
    if (!isOpen) return;
    isOpen = false;
    stop();
    guarded('platform answer', callback, value);
  };
  const stop = limit(milliseconds, () => answer(silence));
  return answer;
}
