import { type Run, rankingOf, serviceOf } from '../activities';
import { sendMail } from '../people/mail';
import { shared } from '../shared';
import { tables } from '../tables';
import { timer } from '../timers';

interface Ranking {
  actId: number;
  openTime: number;
  serverId: number;
}

const MAIL = 44_001;

/** The last run of each activity whose end is awaited. */
const awaited = shared('rankings of activities', () => ({ openTimes: {} as Record<number, number> }));

const prizes = timer('prizes of an activity', (world, ranking: Ranking) => {
  const row = tables.ActivityCommon?.find(({ id }) => id === ranking.actId);
  const service = row && serviceOf(world, row);
  if (!service) return;
  for (const { id, rank } of rankingOf(world, ranking)) {
    const player = world.players.list.find(each => each.id === id);
    const prize = service.prizeFor?.(row.clientData?.[0] ?? 0, rank);
    if (player && prize) sendMail(player, MAIL, [row.name, String(rank)], prize);
  }
});

/** Whoever has a place in the ranking when the activity ends gets its prize by mail. To be called when somebody scores. */
export function awaitPrizes({ player, context, times: { actId, openTime, endTime } }: Run): void {
  const { openTimes } = awaited(context, player);
  if (openTimes[actId] === openTime) return;
  openTimes[actId] = openTime;
  context.after(endTime - context.now, prizes, { actId, openTime, serverId: player.serverId });
}
