/*
 * Answers what players ask about the bosses and keeps the `wildBoss` record of each player up to
 * date. He has to enter a boss first: `here` then finds his place for each blow, fight, revival or
 * look at the log, and refuses him if he has none. The blows themselves are settled in `blows`,
 * comings and goings of residents in `townsfolk`, and payment of claims in `rewards`. What a
 * fallen boss owes him waits in `claims`, so he can collect it after he has left or gone to
 * another boss.
 */
import { BossFault } from '#features/wild-boss/faults';
import type { WildBossEntry, WildBossLogEntry } from '#messages/records/wild-boss';
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { giveAll, held, pay } from '#server/items';
import { strengthOf } from '#server/people/strength';
import { type Player, showOf } from '#server/players';
import { meets } from '#server/tasks';
import { dayNumber } from '#startup/game-calendar';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { SubscribeType } from '#state/public-def/subscriptions';
import { duel, strike } from './blows';
import {
  type Boss,
  bossFor,
  type Deed,
  enter,
  entryOf,
  type Fighter,
  isDown,
  isVisited,
  ownerOf,
  placeOf,
  ranking,
  rowOf,
  rules,
  sys,
  tell,
} from './bosses';
import { again, missing, reward } from './rewards';
import { crowdAt, gather, goOut, watch } from './townsfolk';

const { Day0_wildBossFirst } = CycleOperType;
const { ItemIdWildBossFirst } = ItemIdStatic;

/** Seconds that the clocks of client and server may differ. */
const MARGIN = 2;

/**
 * Made on first use. Callers get the stored object itself, so what they write to `follows`, `left`
 * or `claims` lasts.
 */
const recordOf = (player: Player): NonNullable<Player['wildBoss']> =>
  (player.wildBoss ??= { follows: {}, left: {}, claims: [], day: 0 });

/** Where he fights; refuses who is at no boss, or whose boss has fallen. */
function here(player: Player, context: Context): { boss: Boss; own: Fighter } {
  // Tells who lost his place through the fall from who never had one. `goIn` clears the mark.
  const { hasFallen } = recordOf(player);
  return placeOf(context, player) ?? refuse('at no boss', hasFallen ? BossFault.fallen : undefined);
}

const roomOf = (context: Context, boss: Boss) => ({
  players: ranking(boss).map(fighter => entryOf(context, fighter)),
  bossLife: boss.life,
  bossLifeTot: rowOf(boss).life,
});

/**
 * Nobody is entered before the last refusal, so a refused request leaves no fighter behind. Who is
 * already inside gets his answer before the checks of layer, fall, waiting time and room, which
 * might turn him away.
 */
function goIn(player: Player, id: number, context: Context) {
  const row = sys.getWildBossConfigById(id) ?? refuse('no such boss', BossFault.unknown);
  const place = placeOf(context, player);
  if (place && place.boss.id !== id) refuse('at another boss', BossFault.inside);
  const boss = bossFor(context, player, id);
  // Who asks again has not heard the answer, or comes back on another connection.
  if (place) return roomOf(context, boss);
  if (!row.open.every(condition => meets(player, condition))) refuse('the layer is closed');
  if (boss.backAt) refuse('it has fallen', BossFault.fallen);
  // Without an earlier visit this is 0, long past. If he left at 1000 and the wait is 30, he is
  // refused until 1028.
  const left = recordOf(player).left[id] ?? 0;
  if (context.now < left + rules.wildBossMapTime - MARGIN) refuse('he has left it just now');
  // A boss without players has no list of fighters to count. `gather` brings at most this same
  // number from `crowdAt`, so there is still a place for him afterwards.
  const count = isVisited(boss) ? boss.fighters.length : crowdAt(context, boss);
  if (count >= row.upperLimit) refuse('no room', BossFault.full);
  // Residents come first, because `gather` divides the damage done so far among them alone; the
  // player starts with none.
  if (!isVisited(boss)) gather(context, boss);
  enter(context, boss, player.id);
  const record = recordOf(player);
  // The last answer can no longer be repeated from here on. Claims stay, as they may still be
  // unpaid.
  delete record.won;
  delete record.hasFallen;
  watch(context, boss);
  return roomOf(context, boss);
}

function entryFor(player: Player, id: number, context: Context): WildBossEntry {
  const boss = bossFor(context, player, id);
  // The key alone shows that he follows a boss: its value is 0 while the boss stands.
  const { follows, left } = recordOf(player);
  return {
    id,
    isSub: id in follows ? 1 : 0,
    reviveTime: boss.backAt,
    count: isVisited(boss) ? boss.fighters.length : crowdAt(context, boss),
    leftTime: left[id],
  };
}

/** Blows of everybody, and fights of the player alone. */
function logEntry(player: Player, deed: Deed, context: Context): WildBossLogEntry | undefined {
  const { by, on, lost, own, hasFallen, dt } = deed;
  const isOwn = by === player.id;
  // Blows at the boss have no `on` and are shown to everybody, fights just to the two in them.
  if (on && !isOwn && on !== player.id) return undefined;
  // If ann attacks bob, she reads his name with type 1, and he reads hers with type 2.
  const other = on && isOwn ? on : by;
  return {
    showInfo: { ...showOf(context.players.find(other)!), fightScore: String(strengthOf(context, other)) },
    type: on ? (isOwn ? 1 : 2) : 0,
    lifePerc: lost,
    lifePerc2: own,
    result: hasFallen ? 1 : 0,
    dt,
  };
}

/** Bosses that roam several areas, where players and residents take them from each other. */
export default {
  needs: Functions.WILD_BOSSES,
  // Also before the bosses are open to him: on the day on which they open, he can be rewarded at once.
  begin(player, { now }) {
    // Counts are filled up once a day and not added up: with 1 left of 3, he gets 2.
    const record = recordOf(player);
    if (record.day === dayNumber(now)) return;
    record.day = dayNumber(now);
    giveAll(player, missing(player));
  },
  // Players see who is on the way before they can fight.
  otherNeeds: { 'cross.wildBossHandler.getList': null },
  services: [
    serve('cross.wildBossHandler.getList', (player, { layer }, context) => {
      const rows = sys.wildBossConfigList.filter(row => layer.includes(row.layer));
      return { list: rows.map(({ id }) => entryFor(player, id, context)) };
    }),
    serve('cross.wildBossHandler.enter', (player, { id }, context) => goIn(player, id, context)),
    serve('cross.wildBossHandler.fightBoss', (player, _, context) => {
      const { boss, own } = here(player, context);
      if (isDown(own, context.now)) refuse('he lies on the ground', BossFault.down);
      // A pause that ends at 100 lets a blow through from 98 on, for clients whose clock is ahead.
      if (own.fightBossCD > context.now + MARGIN) refuse('too soon', BossFault.cooling);
      strike(context, boss, own);
      return {};
    }),
    serve('cross.wildBossHandler.fightPlayer', (player, { targetId }, context) => {
      const { boss, own } = here(player, context);
      const owner = ownerOf(boss);
      if (isDown(own, context.now)) refuse('he lies on the ground');
      if (own.busyUntil > context.now) refuse('he fights already');
      // The boss may have changed hands since the client last heard. The fight is then refused
      // instead of hitting the new owner.
      if (!owner || owner === own || owner.id !== targetId) refuse('only the owner can be attacked');
      if (owner.busyUntil > context.now) refuse('somebody else fights him', BossFault.fighting);
      if (isDown(owner, context.now)) refuse('he lies on the ground', BossFault.down);
      if (owner.fightEnd > context.now) refuse('he has just got up', BossFault.safe);
      return { record: duel(context, boss, own, owner) };
    }),
    serve('cross.wildBossHandler.revive', (player, _, context) => {
      const { boss, own } = here(player, context);
      if (!isDown(own, context.now)) refuse('he stands');
      const [item, step] = rules.wildBossExpend;
      // Each revival costs one step more: with a step of 20 it is 20, then 40, then 60. The count
      // goes up after the price is worked out.
      const consumeItems = pay(player, [item, step * (own.reviveTimes + 1)]);
      own.reviveTimes++;
      own.reviveEnd = context.now;
      tell(context, boss, 'onWildBossUpdate', { list: [entryOf(context, own)] });
      return { consumeItems };
    }),
    serve('cross.wildBossHandler.quit', (player, _, context) => {
      // Quitting twice does no harm: without a place, the time at which he left is not set anew.
      const place = placeOf(context, player);
      if (place) goOut(context, place.boss, player.id);
      return {};
    }),
    serve('cross.wildBossHandler.getLog', (player, _, context) => ({
      list: here(player, context).boss.log.flatMap(deed => logEntry(player, deed, context) ?? []),
    })),
    serve('connector.copyHandler.wildBossGetReward', (player, _, context) => {
      const record = recordOf(player);
      // New claims go before the repeated answer. With neither, `reward` refuses.
      if (record.claims.length === 0 && record.won) return again(player, record.won);
      record.won = reward(player, record.claims, context);
      record.claims = [];
      return record.won;
    }),
    serve('connector.copyHandler.wildBossAdItem', player => {
      const watched = player.cycles[Day0_wildBossFirst] ?? 0;
      // A setting of 0 also falls back to 2.
      if (watched >= (rules.wildBossAd || 2)) refuse('no videos are left today');
      if (held(player, ItemIdWildBossFirst) > 0) refuse('there is one left');
      player.cycles[Day0_wildBossFirst] = watched + 1;
      return { rewards: giveAll(player, [[ItemIdWildBossFirst, 1]]) };
    }),
    serve('area.areaCopyHandler.wildBossSubscribe', (player, { id, isCancel }, context) => {
      if (!sys.getWildBossConfigById(id)) refuse('no such boss');
      // Keeps the present state as already told, so that `asked` reports just what changes later.
      const { follows } = recordOf(player);
      if (isCancel) delete follows[id];
      else follows[id] = bossFor(context, player, id).backAt;
      return {};
    }),
  ],
  // Bosses that he follows have fallen, or are back.
  asked(player, context) {
    if (!player.wildBoss) return;
    const { follows } = player.wildBoss;
    for (const [key, told] of Object.entries(follows)) {
      const { id, backAt } = bossFor(context, player, Number(key));
      // Compares with what he heard last. A boss that fell and came back between two looks goes
      // unmentioned.
      if (backAt === told) continue;
      follows[id] = backAt;
      context.push('onSubscribe', { type: SubscribeType.wildBoss, id, time: backAt });
    }
  },
} satisfies Feature;
