import { ErrorCodes } from '#startup/error-utils';

/** Why somebody cannot become a friend; by the server's error code. */
export const fullTips: Readonly<Record<number, string>> = {
  [ErrorCodes.friends_full]: '好友已满，无法添加好友',
  [ErrorCodes.other_friends_full]: '对方好友数已满，无法添加好',
};
