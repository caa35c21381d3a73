import { SysCopy } from '#features/copies/sys-copy';
import type { RankEntry } from '#messages/records/player-show';
import { serverDay } from '#server/areas';
import { mostDamage } from '#server/copies/damage';
import { type Context, type Feature, refuse, serve, type World } from '#server/feature';
import { giveAll } from '#server/items';
import { sendMail } from '#server/people/mail';
import { isTownsman, peopleAbout } from '#server/people/townsfolk';
import { type Player, showOf } from '#server/players';
import { shared } from '#server/shared';
import { tables } from '#server/tables';
import { timer } from '#server/timers';
import { dayNumber, dayStart } from '#startup/game-calendar';
import { CopyType } from '#state/public-def/copies';

declare module '#server/players' {
  interface Player {
    /** His fights in the abyss on one day. */
    abyss: { day: number; best: number; total: number; tries: number; boxes: number[] };
  }
}

const copies = new SysCopy(tables);
const { Ttime = 0 } = copies.getCopyRefById(CopyType.CopyTypeBoss)!;

const TRIES = 5;
const MAIL = 5001;

function todayOf(player: Player, { now }: World): Player['abyss'] {
  const day = dayNumber(now);
  if (player.abyss?.day !== day) player.abyss = { day, best: 0, total: 0, tries: 0, boxes: [] };
  return player.abyss;
}

/** All who have fought on a day, by their best fight. */
const rankingOf = ({ players }: World, serverId: number, day: number): Player[] =>
  players
    .ofArea(serverId)
    .filter(({ abyss }) => abyss?.day === day && abyss.best > 0)
    .sort((a, b) => b.abyss.best - a.abyss.best);

interface Day {
  serverId: number;
  day: number;
}

const awaited = shared('prizes of the abyss', () => ({ day: 0 }));

/** At midnight, before anybody begins anew. */
const prizes = timer('prizes of the abyss', (world, { serverId, day }: Day) => {
  for (const [i, player] of rankingOf(world, serverId, day).entries()) {
    if (isTownsman(player)) continue;
    const bands = copies.getRankRewardByOpenServer(serverDay(player, world));
    const band = bands.find(({ section: [first, last] }) => first <= i + 1 && i + 1 <= last);
    if (band) sendMail(player, MAIL, [String(i + 1)], band.reward);
  }
});

function awaitPrizes({ serverId }: Player, context: Context): void {
  const state = awaited(context, { serverId });
  const day = dayNumber(context.now);
  if (state.day === day) return;
  state.day = day;
  context.after(dayStart(day + 1) - context.now, prizes, { serverId, day });
}

function fight(player: Player, damage: number, context: Context): void {
  const today = todayOf(player, context);
  today.tries++;
  today.total += damage;
  today.best = Math.max(today.best, damage);
}

/** How often the boss falls to so much damage. */
function fallsOf(damage: number): number {
  let left = damage;
  return copies.abyssBossRef.filter(({ monsterHp }) => {
    left -= monsterHp;
    return left >= 0;
  }).length;
}

const entryOf = (player: Player): RankEntry => ({ ...showOf(player), value: player.abyss.best });

const ranked = (player: Player, context: Context) =>
  rankingOf(context, player.serverId, dayNumber(context.now));

/** The boss of the abyss, and who of an area hits it hardest on each day. */
export default {
  services: [
    serve('area.areaCopyHandler.bossCopyShowInfo', (player, _, context) => {
      const { best, total, tries, boxes } = todayOf(player, context);
      const ranking = ranked(player, context);
      return {
        selfDamage: best,
        selfRank: ranking.indexOf(player) + 1,
        totalDamage: total,
        firstInfo: ranking[0] && showOf(ranking[0]),
        enterTimes: tries,
        bosGets: [...boxes],
      };
    }),
    serve('area.areaCopyHandler.bossCopyToplist', (player, _, context) => ({
      list: ranked(player, context).slice(0, 3).map(entryOf),
    })),
    serve('area.areaCopyHandler.bossCopyDamageList', (player, { startPos, endPos }, context) => {
      const ranking = ranked(player, context);
      return {
        list: ranking.slice(startPos, endPos + 1).map(entryOf),
        selfRank: ranking.indexOf(player) + 1,
      };
    }),
    serve('area.areaCopyHandler.bossCopyRankDamage', (player, { damage }, context) => {
      const above = ranked(player, context).filter(
        other => other !== player && other.abyss.best >= Number(damage),
      );
      return { nextRank: above.length, nextDamage: above.at(-1)?.abyss.best ?? 0 };
    }),
    serve('area.areaCopyHandler.bossCopyFightEnd', (player, body, context) => {
      const damage = Number(body.damage);
      const { best, tries } = todayOf(player, context);
      if (tries >= TRIES) refuse('no fight left today');
      // Once more what he has dealt before is a sweep.
      if (damage < 1 || (damage > best && damage > mostDamage(player, Ttime)))
        refuse(`nobody deals ${damage}`);
      awaitPrizes(player, context);
      fight(player, damage, context);
      // Others do the same meanwhile, so that there is somebody to compete with.
      const rival = context.random.pick(peopleAbout(context, player));
      if (rival) fight(rival, Math.ceil(damage * (0.6 + context.random.next() * 0.8)), context);
      const { AbyssFight, FirstChallenge } = copies.copyParamRef;
      const times = 1 + fallsOf(damage);
      const rewards = AbyssFight.map(([itemId, amount]) => [itemId, amount * times] as const);
      return {
        rewards: giveAll(player, [...rewards, ...(tries === 0 ? FirstChallenge : [])]),
        newRank: ranked(player, context).indexOf(player) + 1,
      };
    }),
    serve('area.areaCopyHandler.bossCopyGetBox', (player, { pos }, context) => {
      const { total, boxes } = todayOf(player, context);
      const box = copies.getRewardByOpenServer(serverDay(player, context))[pos - 1] ?? refuse('no such box');
      if (boxes.includes(pos) || total < box.damage) refuse('nothing to be taken');
      boxes.push(pos);
      return { rewards: giveAll(player, box.reward) };
    }),
  ],
} satisfies Feature;
