/*
 * Closes each season: it mails the awards, notes the final ranks, moves players between grades and
 * then sets the timer for the next close. `watchSeason` starts this chain, which goes on by
 * itself.
 */
import type { World } from '#server/feature';
import { rows } from '#server/features/arena/ladder';
import { sendMail } from '#server/people/mail';
import { rankIn } from '#server/people/rankings';
import { everywhere, shared } from '#server/shared';
import { timer } from '#server/timers';
import { weekNumber } from '#startup/game-calendar';
import { gradeOf } from './grades';
import { closeOf, isRanked } from './seasons';

/** Text of `mailRef`. */
const MAIL = 110_003;

const ended = timer('a season of the cross arena ends', (world: World, { season }: { season: number }) => {
  const players = world.players.list.filter(player => isRanked(player, season));
  // All ranks are taken before any grade changes. `gradeOf` picks players by their grade, so one
  // who had already moved would be missing among his rivals and distort their ranks.
  const ranks = players.map(player => rankIn(gradeOf(player, player.crossArena.grade, world).places, player));
  for (const [i, { crossArena }] of players.entries()) {
    const row = rows.crossDanGradingRef[crossArena.grade - 1]!;
    const rank = ranks[i]!;
    sendMail(players[i]!, MAIL, [row.name, String(rank)], row.award);
    Object.assign(crossArena, { lastRank: rank, lastScore: crossArena.points });
    if (rank <= row.upRank) crossArena.grade++;
    else if (rank >= row.downRank) crossArena.grade--;
  }
  awaitEnd(world);
});

function awaitEnd(world: World): void {
  const week = weekNumber(world.now);
  // At the moment of closing, `now` is no longer before the close, so the following week is chosen
  // and the same season does not end twice.
  const season = world.now < closeOf(week) ? week : week + 1;
  world.after(closeOf(season) - world.now, ended, { season });
}

/**
 * The shared state is empty; creating it is what sets the timer.
 */
const clock = shared('end of the season of the cross arena', world => {
  awaitEnd(world);
  return {};
});

/** Whoever comes first sets the clock. */
export const watchSeason = (world: World): unknown => clock(world, everywhere);
