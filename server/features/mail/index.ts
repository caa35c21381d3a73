/*
 * Keeps a player's box of mails: it fills a new box, hands out the list, and reads, collects and
 * deletes mails. Mails stand in `player.mails` from oldest to newest, and the list is turned round
 * for the client. Rewards go through `collect`, whether the player asks for them or the box
 * overflows. The first entry of a day also starts a timer that sends a present from somebody of
 * the town.
 */
import { isDone, isUnread, readStatus } from '#features/mail/status';
import { type Feature, numbersIn, refuse, serve } from '#server/feature';
import { collect, sendMail, shownMail, tellWaiting } from '#server/people/mail';
import { isTownsman, peopleAbout } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { timer } from '#server/timers';
import { dayNumber } from '#startup/game-calendar';

declare module '#server/players' {
  interface Player {
    /** The day on which somebody of the town last sent him something. */
    presentDay?: number;
  }
}

const Text = { welcome: 1, advice: 2, present: 3 } as const;

/** What lies in a box; older mails go, and their rewards are handed over. */
const MOST = 100;

/** Seconds between the first login of a day and the present that somebody of the town sends. */
const PRESENT_DELAY = 90;

/**
 * The timer carries only an id, so the player is looked up when it fires; without him or a sender
 * nothing is sent.
 */
const present = timer('present by mail', (world, { to }: { to: number }) => {
  const player = world.players.find(to);
  const [sender] = player ? peopleAbout(world, player) : [];
  if (player && sender) sendMail(player, Text.present, [player.info.name ?? '', sender.info.name ?? '']);
});

const mailsOf = (player: Player) => player.mails ?? [];

export default {
  begin(player) {
    // A box that exists, even an empty one, shows that the first mails were sent.
    if (player.mails || isTownsman(player)) return;
    player.mails = [];
    // Sent before the welcome, so that the welcome stands on top of the reversed list.
    sendMail(player, Text.advice);
    sendMail(player, Text.welcome);
  },
  entered(player, context) {
    tellWaiting(player);
    const today = dayNumber(context.now);
    if (player.presentDay === today) return;
    // Noted when the timer is set, not when the mail arrives, so that entering again within the
    // delay starts no second one.
    player.presentDay = today;
    context.after(PRESENT_DELAY, present, { to: player.id });
  },
  services: [
    serve('area.mailHandler.getMailList', player => {
      // With 103 mails the first 3 are cut out; with 100 or fewer the count is 0 and nothing goes.
      const old = mailsOf(player).splice(0, Math.max(mailsOf(player).length - MOST, 0));
      const rewards = collect(player, old);
      if (old.length > 0) tellWaiting(player);
      return { list: mailsOf(player).toReversed().map(shownMail), rewards };
    }),
    serve('area.mailHandler.readMail', (player, { mailId }) => {
      const mail = mailsOf(player).find(({ id }) => id === mailId) ?? refuse('no such mail');
      mail.status = readStatus(mail.status);
      return {};
    }),
    serve('area.mailHandler.getMailReward', (player, { idList }) => {
      // As a set, an id that is named twice still selects its mail once.
      const ids = new Set(numbersIn(idList));
      const rewards = collect(
        player,
        mailsOf(player).filter(({ id }) => ids.has(id)),
      );
      if (rewards.length === 0) refuse('nothing to collect');
      tellWaiting(player);
      return { rewards };
    }),
    serve('area.mailHandler.delMail', player => {
      // Mails that are not done stay, so unclaimed rewards survive the clearing.
      player.mails = mailsOf(player).filter(({ status }) => !isDone(status));
      return {};
    }),
    serve('area.mailHandler.onKeyRead', player => {
      // Picked before any status changes, since the reply names just those that were unread.
      const unread = mailsOf(player).filter(({ status }) => isUnread(status));
      for (const mail of unread) mail.status = readStatus(mail.status);
      return { readIds: unread.map(({ id }) => id) };
    }),
  ],
} satisfies Feature;
