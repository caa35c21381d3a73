import { ports } from './connection/ports';

/** What the server answers a refused request with. Features add the codes they act on. */
export const ErrorCodes = {
  fail: 500,
  db_query_error: 501,
  invalid_input: 502,
  session_not_login: 503,
  sign_error: 504,
  login_invalid: 505,
  server_not_init: 506,
  token_error: 507,
  user_not_find: 508,
  player_not_find: 509,
  session_repeat_login: 510,
} as const;

const lostLogin = new Set<number>([
  ErrorCodes.session_not_login,
  ErrorCodes.sign_error,
  ErrorCodes.login_invalid,
  ErrorCodes.server_not_init,
  ErrorCodes.token_error,
  ErrorCodes.user_not_find,
  ErrorCodes.player_not_find,
  ErrorCodes.session_repeat_login,
]);

/** Only a new login helps. */
export function isLostLogin(errorCode: number): boolean {
  return lostLogin.has(errorCode);
}

const tips = new Map([
  [563, '好友数量已达上限'],
  [564, '对方好友数量已达上限'],
]);

export class ErrorUtils {
  /** The few codes that every feature would explain in the same words. */
  static showErrorTips(errorCode: number): void {
    const tip = tips.get(errorCode);
    if (tip) ports.showTips(tip);
  }
}
