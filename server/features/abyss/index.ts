/*
 * Players fight a boss for damage a few times a day and are ranked within their area by their best
 * fight, among residents whose damage is calculated and never stored. A player's record belongs to
 * one day, and `todayOf` replaces it when a later day has come, so the services take his figures
 * from there. An accepted fight first sees to it that the prize timer for midnight is set, then
 * changes the record, and then pays. Boxes go by the day's total instead of the best fight.
 */
import { SysCopy } from '#features/copies/sys-copy';
import type { RankEntry } from '#messages/records/player-show';
import { serverDay } from '#server/areas';
import { mostDamage } from '#server/copies/damage';
import { type Context, type Feature, refuse, serve, type World } from '#server/feature';
import { giveAll } from '#server/items';
import { sendMail } from '#server/people/mail';
import { type Place, ranked, rankIn, timesOf } from '#server/people/rankings';
import type { Resident } from '#server/people/residents';
import { openingLevel } from '#server/people/usual-progress';
import { type Player, showOf } from '#server/players';
import { luckOf } from '#server/random';
import { shared } from '#server/shared';
import { tables } from '#server/tables';
import { timer } from '#server/timers';
import { dayNumber, dayStart } from '#startup/game-calendar';
import { CopyType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';

declare module '#server/players' {
  interface Player {
    /** His fights in the abyss on one day. */
    abyss: { day: number; best: number; total: number; tries: number; boxes: number[] };
  }
}

const copies = new SysCopy(tables);
/**
 * The seconds of a fight, which limit what a client may claim. Without a value they are 0, so
 * `mostDamage` is 0 too and nothing above the day's best gets through.
 */
const { Ttime = 0 } = copies.getCopyRefById(CopyType.CopyTypeBoss)!;

const TRIES = 5;
const MAIL = 5001;

/**
 * Nothing is reset at midnight: a record of another day is replaced at the first call on the new
 * one. The answer is the stored object itself, so changes to it last.
 */
function todayOf(player: Player, { now }: World): Player['abyss'] {
  const day = dayNumber(now);
  if (player.abyss?.day !== day) player.abyss = { day, best: 0, total: 0, tries: 0, boxes: [] };
  return player.abyss;
}

/** How often the keenest residents could fight in a day; most of them fight once. */
const KEENEST = 20;
const firstLevel = openingLevel(Functions.ABYSS);

/** In a fight somebody deals about as much damage as his fight score. */
function hurtOf({ id, level, fightScore }: Resident, day: number, now: number): number {
  // Seconds of that day gone by so far, at most the whole day. The prize timer asks after the day
  // has ended, and so gets all of it.
  const passed = Math.min(now, dayStart(day + 1)) - dayStart(day);
  if (level < firstLevel || timesOf(id, `abyss ${day}`, KEENEST, passed) === 0) return 0;
  // Between 0.7 and 1.3 times the fight score: 10,000 gives 7,000 to 13,000.
  return Math.ceil(fightScore * (0.7 + 0.6 * luckOf('abyss', day, id).next()));
}

/** All who have fought on a day, by their best fight. */
const rankingOf = (world: World, serverId: number, day: number): Place[] =>
  ranked(
    world,
    [serverId],
    ({ abyss }) => (abyss?.day === day ? abyss.best : 0),
    resident => hurtOf(resident, day, world.now),
  );

/**
 * Goes along with the timer, because `now` belongs to the next day by the time it runs.
 */
interface Day {
  serverId: number;
  day: number;
}

/**
 * One state for each `serverId`, with the last day for which a timer has been set; 0 is none yet.
 */
const awaited = shared('prizes of the abyss', () => ({ day: 0 }));

/** At midnight, before anybody begins anew. */
const prizes = timer('prizes of the abyss', (world, { serverId, day }: Day) => {
  for (const [i, { id }] of rankingOf(world, serverId, day).entries()) {
    const player = world.players.list.find(each => each.id === id);
    // Whoever is not in the list gets no mail but keeps his place: if a resident is second, the
    // player after him is still third.
    if (!player) continue;
    const bands = copies.getRankRewardByOpenServer(serverDay(player, world));
    // Both ends of a section belong to it: index 3 is rank 4, which fits a section from 4 to 10. A
    // rank outside all sections brings no mail.
    const band = bands.find(({ section: [first, last] }) => first <= i + 1 && i + 1 <= last);
    if (band) sendMail(player, MAIL, [String(i + 1)], band.reward);
  }
});

function awaitPrizes({ serverId }: Player, context: Context): void {
  const state = awaited(context, { serverId });
  const day = dayNumber(context.now);
  // Only the first fight of a day in an area sets the timer; a second timer would mail the prizes
  // twice.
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
  // Each row takes its hit points from what the earlier ones have left, so their order counts.
  // With rows of 100, 200 and 300, a damage of 350 leaves 250, then 50, then less than 0: two
  // falls.
  let left = damage;
  return copies.abyssBossRef.filter(({ monsterHp }) => {
    left -= monsterHp;
    return left >= 0;
  }).length;
}

const entryOf = ({ players }: World, { id, value }: Place): RankEntry => ({
  ...showOf(players.find(id)!),
  value,
});

const todaysRanking = (player: Player, context: Context): Place[] =>
  rankingOf(context, player.serverId, dayNumber(context.now));

/** The boss of the abyss, and who of an area hits it hardest on each day. */
export default {
  needs: Functions.ABYSS,
  otherNeeds: {
    'area.areaCopyHandler.bossCopyShowInfo': null,
  },
  services: [
    serve('area.areaCopyHandler.bossCopyShowInfo', (player, _, context) => {
      const { best, total, tries, boxes } = todayOf(player, context);
      const ranking = todaysRanking(player, context);
      return {
        selfDamage: best,
        selfRank: rankIn(ranking, player),
        totalDamage: total,
        firstInfo: ranking[0] && entryOf(context, ranking[0]),
        enterTimes: tries,
        bosGets: [...boxes],
      };
    }),
    serve('area.areaCopyHandler.bossCopyToplist', (player, _, context) => ({
      list: todaysRanking(player, context)
        .slice(0, 3)
        .map(place => entryOf(context, place)),
    })),
    serve('area.areaCopyHandler.bossCopyDamageList', (player, { startPos, endPos }, context) => {
      // Positions count from 0 and `endPos` is included: 0 to 9 gives ten entries. The player's
      // own rank comes from the whole ranking, not from this part.
      const ranking = todaysRanking(player, context);
      return {
        list: ranking.slice(startPos, endPos + 1).map(place => entryOf(context, place)),
        selfRank: rankIn(ranking, player),
      };
    }),
    serve('area.areaCopyHandler.bossCopyRankDamage', (player, { damage }, context) => {
      // Those whom this damage does not pass, without the player himself. Of 900, 700 and 500, a
      // damage of 600 leaves 900 and 700; the last of them is the next to beat, so the answer is 2
      // and 700. With nobody above, both are 0.
      const above = todaysRanking(player, context).filter(
        ({ id, value }) => id !== player.id && value >= Number(damage),
      );
      return { nextRank: above.length, nextDamage: above.at(-1)?.value ?? 0 };
    }),
    serve('area.areaCopyHandler.bossCopyFightEnd', (player, body, context) => {
      const damage = Number(body.damage);
      // Taken before `fight` counts this one: `tries` is 0 in the first fight of the day, which
      // brings `FirstChallenge` as well.
      const { best, tries } = todayOf(player, context);
      if (tries >= TRIES) refuse('no fight left today');
      // Once more what he has dealt before is a sweep.
      if (damage < 1 || (damage > best && damage > mostDamage(player, Ttime)))
        refuse(`nobody deals ${damage}`);
      awaitPrizes(player, context);
      fight(player, damage, context);
      const { AbyssFight, FirstChallenge } = copies.copyParamRef;
      // One share for the fight itself and one for each fall: two falls bring three times the
      // amounts of `AbyssFight`.
      const times = 1 + fallsOf(damage);
      const rewards = AbyssFight.map(([itemId, amount]) => [itemId, amount * times] as const);
      return {
        rewards: giveAll(player, [...rewards, ...(tries === 0 ? FirstChallenge : [])]),
        newRank: rankIn(todaysRanking(player, context), player),
      };
    }),
    serve('area.areaCopyHandler.bossCopyGetBox', (player, { pos }, context) => {
      const { total, boxes } = todayOf(player, context);
      // `pos` counts from 1; a 0, as when the client has sent none, finds no box and is refused.
      const box = copies.getRewardByOpenServer(serverDay(player, context))[pos - 1] ?? refuse('no such box');
      if (boxes.includes(pos) || total < box.damage) refuse('nothing to be taken');
      boxes.push(pos);
      return { rewards: giveAll(player, box.reward) };
    }),
  ],
} satisfies Feature;
