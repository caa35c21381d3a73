import { hasRewards, MailStatus } from '#features/mail/status';
import type { ItemChange } from '#messages/records/item-change';
import type { Mail } from '#messages/records/mail';
import { RedPointType } from '#state/public-def/red-points';
import { contextOf } from '../context';
import { type Cost, giveAll } from '../items';
import type { Player } from '../players';
import { tables } from '../tables';

export interface StoredMail {
  id: number;
  status: MailStatus;
  cfg_id: number;
  strlist: string[];
  rewards: readonly Cost[];
  /** Server seconds. */
  dt: number;
}

declare module '../players' {
  interface Player {
    /** Oldest first. */
    mails?: StoredMail[];
    /** How many mails were ever sent to him; numbers them. */
    mailCount?: number;
  }
}

/**
 * A mail with a text of `mailRef`, also to a player who is away. The texts fill its places; the rewards come on top of
 * those that the row itself has. `at` is when it was written: some is settled only once somebody looks, perhaps days later.
 */
export function sendMail(
  player: Player,
  refId: number,
  strlist: string[] = [],
  rewards: readonly Cost[] = [],
  at = contextOf(player).now,
): void {
  const all = [...(tables.mailRef.find(row => row.refId === refId)?.rewards ?? []), ...rewards];
  player.mailCount = (player.mailCount ?? 0) + 1;
  player.mails ??= [];
  player.mails.push({
    id: player.mailCount,
    cfg_id: refId,
    strlist,
    rewards: all,
    dt: at,
    status: all.length > 0 ? MailStatus.unReadUnGet : MailStatus.unRead,
  });
  tellWaiting(player);
}

/** Mails that have rewards left. */
export const waitingMails = ({ mails = [] }: Player): number =>
  mails.filter(({ status }) => hasRewards(status)).length;

export function tellWaiting(player: Player): void {
  contextOf(player).push('onRedPoint', { type: RedPointType.mail, value: waitingMails(player) });
}

/** Takes the rewards out of those mails that still have some. */
export function collect(player: Player, mails: readonly StoredMail[]): ItemChange[] {
  const full = mails.filter(({ status }) => hasRewards(status));
  for (const mail of full) mail.status = MailStatus.readHasGet;
  return giveAll(
    player,
    full.flatMap(({ rewards }) => rewards),
  );
}

export function shownMail({ rewards, ...mail }: StoredMail): Mail {
  const [showItemId, showItemAmount] = rewards[0] ?? [];
  return {
    ...mail,
    title: tables.mailRef.find(({ refId }) => refId === mail.cfg_id)?.title,
    rewards: rewards.map(([itemId, amount]) => ({ itemId, amount })),
    showItemId,
    showItemAmount,
  };
}
