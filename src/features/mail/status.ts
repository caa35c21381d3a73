export const MailStatus = {
  /** Without rewards, as is the next. */
  unRead: 1,
  hadRead: 2,
  unReadUnGet: 5,
  readUnGet: 6,
  readHasGet: 10,
} as const;
export type MailStatus = (typeof MailStatus)[keyof typeof MailStatus];

const { unRead, hadRead, unReadUnGet, readUnGet, readHasGet } = MailStatus;

/** Rewards wait in it: only these mails are worth a red point. */
export const hasRewards = (status: number | undefined): boolean =>
  status === unReadUnGet || status === readUnGet;

export const isUnread = (status: number | undefined): boolean => status === unRead || status === unReadUnGet;

/** Nothing is left in it. */
export const isDone = (status: number | undefined): boolean => status === hadRead || status === readHasGet;

export const readStatus = (status: number | undefined): MailStatus =>
  hasRewards(status) ? readUnGet : status === readHasGet ? readHasGet : hadRead;

/** Smallest first in the mailbox. */
export function sortKey(status: number | undefined): number {
  const order: (number | undefined)[] = [unReadUnGet, unRead, readUnGet];
  return order.includes(status) ? order.indexOf(status) : order.length;
}
