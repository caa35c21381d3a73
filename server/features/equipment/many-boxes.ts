import type { Context } from '#server/feature';
import { type Feature, refuse, serve } from '#server/feature';
import { held } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { dayNumber } from '#startup/game-calendar';
import { ItemIdStatic } from '#state/public-def/items';
import { boxOf, keepBest, openBoxes } from './index';

interface LuckyBags {
  /** Days since 1970, on which so many came. */
  day: number;
  count: number;
  /** When the last one came, in server seconds. */
  since: number;
  /** Of the last one. What it offers is settled when it comes: the player is told so before he opens any. */
  opened: number;
  tier?: readonly [least: number, bags: number, boxesPerBag: number] | undefined;
}

declare module '#server/players' {
  interface Player {
    /** Seconds away before this visit, as long as no boxes were opened for them. */
    awaySeconds: number;
    luckyBags: LuckyBags;
  }
}

const { ItemIdBox } = ItemIdStatic;
/** Seconds: whoever is back sooner has only lost his connection, and is still on the same visit. */
const ABSENCE = 60;
/** One box in so many seconds is opened while the player is away, up to the most. */
const AWAY_PACE = 10;
const AWAY_MOST = 500;

/** `type` of a request that opens a lucky bag. */
const LUCKY_BAG = 2;

function openMany(player: Player, amount: number, context: Context) {
  const { equips, newAmount, rewards } = openBoxes(player, amount, context);
  const best = keepBest(player, equips);
  return { amount, newAmount, equips: best.kept, rewards: [...rewards, ...best.rewards] };
}

function tierFor(player: Player): LuckyBags['tier'] {
  const boxes = held(player, ItemIdBox);
  return boxOf(player).consume.findLast(([least]) => boxes >= least);
}

function openLuckyBag(player: Player, context: Context) {
  const { luckyBags } = player;
  const tier = luckyBags.tier ?? tierFor(player);
  if (luckyBags.since === 0 || !tier || luckyBags.opened >= tier[1]) refuse('no bag is there');
  const reply = openMany(player, tier[2], context);
  luckyBags.tier = tier;
  luckyBags.opened++;
  return reply;
}

const countToday = ({ luckyBags }: Player, now: number): number =>
  luckyBags.day === dayNumber(now) ? luckyBags.count : 0;

/** Boxes that open many at a time: those of the time away, and lucky bags. */
export default {
  begin(player, { now }) {
    player.luckyBags ??= { day: 0, count: 0, since: 0, opened: 0 };
    player.awaySeconds ??= 0;
    const away = player.leftTime ? now - Math.floor(player.leftTime / 1000) : 0;
    if (away >= ABSENCE) player.awaySeconds = away;
  },
  services: [
    serve('connector.equipHandler.boxMultiInfo', ({ awaySeconds }) => ({ offlineSec: awaySeconds })),
    serve('connector.equipHandler.openBoxMulti', (player, { type }, context) => {
      if (type === LUCKY_BAG) return openLuckyBag(player, context);
      const due = Math.min(Math.floor(player.awaySeconds / AWAY_PACE), AWAY_MOST);
      const reply = openMany(player, Math.min(held(player, ItemIdBox), due), context);
      player.awaySeconds = 0;
      return reply;
    }),
    serve('connector.equipHandler.boxLuckReset', (player, _, { now }) => {
      const { luckyTime, luckyinterval, luckyMax } = tables.equipConfigRef;
      const { luckyNum } = boxOf(player);
      const { since } = player.luckyBags;
      const before = countToday(player, now);
      if (luckyNum < 0 || held(player, ItemIdBox) < luckyNum) refuse('too few boxes');
      if (before >= luckyMax) refuse('no more today');
      if (now - since < luckyTime + (before > 0 ? luckyinterval : 0)) refuse('too soon');
      player.luckyBags = {
        day: dayNumber(now),
        count: before + 1,
        since: now,
        opened: 0,
        tier: tierFor(player),
      };
      return { luckDtSt: now, luckOnline: 0, luckCount: before + 1 };
    }),
  ],
} satisfies Feature;
