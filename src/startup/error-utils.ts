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
  operate_too_fast: 520,
  /** Of seeds or manure, for all plots together. */
  manor_item_not_enough: 537,
  bag_item_not_enough: 540,
  friends_full: 563,
  other_friends_full: 564,
  friend_applied: 565,
  /** The other player wants to hear nothing from this one. */
  blocked: 571,
  not_in_guild: 626,
  guild_name_taken: 628,
  guild_is_dissolve: 631,
  guild_applied: 632,
  guild_full: 633,
  /** Who has left a guild waits before he joins another. */
  guild_left_lately: 634,
  red_packet_gone: 670,
  guild_help_asked: 671,
  common_team_not_exist: 701,
  common_team_exist_apply: 702,
  common_team_member_max: 703,
  common_team_in_team: 704,
  cross_team_copy_level_not_enough: 705,
  activity_start_fight: 711,
  activity_level_not_open: 712,
  activity_not_team: 713,
  activity_not_count: 714,
  /** Who has bargained for one guild today can't buy in another. */
  guild_bargained_elsewhere: 775,
  /** He fights for the championship of his career. */
  career_in_contest: 782,
  /** No room for another soul sprite. */
  soul_bag_full: 976,
  red_packets_enough: 1029,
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

const unexplained = new Set<number>([ErrorCodes.fail, ErrorCodes.db_query_error, ErrorCodes.invalid_input]);

/** Any other code tells the caller something that it may act on. */
export function isUnexplained(errorCode: number): boolean {
  return unexplained.has(errorCode);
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

/** Tells why the server refused: by the caller's text for the code, else in general words. */
export function showErrorTips(
  errorCode: number | undefined,
  fallback = '操作失败，请稍后再试',
  texts: Readonly<Record<number, string>> = {},
): void {
  // The request layer has told these.
  if (errorCode && tips.has(errorCode)) return;
  ports.showTips(texts[errorCode ?? 0] ?? fallback);
}
